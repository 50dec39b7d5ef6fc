import { NgZone } from '@angular/core';
import { script } from '@core/scripts';

export interface InPageReaderOptions {
  framesPerSecond: number;
  /** The middle of the picture, in pixels of the screen, in which codes are looked for; all of it when left out. */
  box?: { width: number; height: number };
  qrOnly?: boolean;
}

/** Shows a camera inside an element and reads codes from it until it is stopped. */
export class InPageReader {
  private readonly video = document.createElement('video');
  private readonly canvas = document.createElement('canvas');
  private timer?: ReturnType<typeof setTimeout>;
  private stopped = false;

  constructor(
    private readonly element: HTMLElement,
    private readonly zone: NgZone,
    private readonly options: InPageReaderOptions,
  ) {}

  /** Calls back for every frame that holds a code. Fails without a camera. */
  async start(cameraId: string | undefined, onCode: (text: string) => void): Promise<void> {
    if (!cameraId) throw new Error('There is no camera');
    const { CodeReader } = await script(import('@core/images/read-code'));
    if (this.stopped) return;
    const reader = new CodeReader(this.options);
    const { video } = this;
    const stream = await navigator.mediaDevices.getUserMedia({
      video: { deviceId: { exact: cameraId }, width: { ideal: 1920 }, height: { ideal: 1080 } },
    });
    video.srcObject = stream;
    // Closed while the browser was still opening the camera.
    if (this.stopped) return this.stop();
    video.muted = true;
    video.playsInline = true;
    video.style.cssText = 'display: block; width: 100%; height: 100%; object-fit: cover';
    this.element.append(video);
    await video.play();

    const readFrame = () => {
      if (this.stopped) return;
      const text = reader.read(this.frame());
      if (text) this.zone.run(() => onCode(text));
      this.timer = setTimeout(readFrame, 1000 / this.options.framesPerSecond);
    };
    this.zone.runOutsideAngular(readFrame);
  }

  stop(): void {
    this.stopped = true;
    clearTimeout(this.timer);
    (this.video.srcObject as MediaStream | null)?.getTracks().forEach((track) => track.stop());
    this.video.remove();
  }

  /** The pixels in which codes are looked for. The video covers its element, so its edges may lie outside. */
  private frame(): ImageData {
    const { video, canvas } = this;
    const { videoWidth, videoHeight, clientWidth, clientHeight } = video;
    const scale = Math.max(clientWidth / videoWidth, clientHeight / videoHeight) || 1;
    const { width = videoWidth * scale, height = videoHeight * scale } = this.options.box ?? {};
    canvas.width = Math.min(videoWidth, width / scale);
    canvas.height = Math.min(videoHeight, height / scale);
    const context = canvas.getContext('2d', { willReadFrequently: true })!;
    context.drawImage(video, (canvas.width - videoWidth) / 2, (canvas.height - videoHeight) / 2);
    return context.getImageData(0, 0, canvas.width, canvas.height);
  }
}
