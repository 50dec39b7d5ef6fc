import { registerPlugin } from '@capacitor/core';
import { script } from '../scripts';

/** The device's own scanner, which draws the camera behind the web view. */
export interface BarcodeScannerPlugin {
  /** With `force` the user is asked when the permission isn't settled yet. */
  checkPermission(options: { force: boolean }): Promise<{ granted?: boolean }>;
  /** Every format unless some are named. Comes back without content when the scan was stopped. */
  startScan(options?: { targetedFormats?: 'QR_CODE'[] }): Promise<{ hasContent: boolean; content?: string }>;
  stopScan(): Promise<void>;
}

/** In a browser it knows the permission alone; pages read codes there with a reader of their own. */
export const BarcodeScanner = registerPlugin<BarcodeScannerPlugin>('CodeScanner', {
  android: () => import('./barcode-scanner.android').then((module) => new module.BarcodeScannerAndroid()),
  web: () => script(import('./barcode-scanner.web')).then((module) => new module.BarcodeScannerWeb()),
});
