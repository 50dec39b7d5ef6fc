import { registerPlugin } from '@capacitor/core';
import { script } from '../scripts';

export interface CameraPreviewOptions {
  /** Id of the element that holds the picture in a browser. */
  parent: string;
  position: 'rear' | 'front';
  /** Draws behind the web view, which the page lets through. */
  toBack: boolean;
  lockAndroidOrientation: boolean;
  height?: number;
  width?: number;
  x?: number;
  y?: number;
}

/** The live camera. In a browser it is a video element with the id "video". */
export interface CameraPreviewPlugin {
  start(options: CameraPreviewOptions): Promise<void>;
  /** The quality goes from 0 to 100; the value is base64 text without a header. */
  capture(options: { quality: number }): Promise<{ value: string }>;
  /** Fails when no camera was started. */
  stop(): Promise<void>;
}

export const CameraPreview = registerPlugin<CameraPreviewPlugin>('CameraPreview', {
  web: () => script(import('./camera-preview.web')).then((module) => new module.CameraPreviewWeb()),
});
