/*
 * Shows the live camera in a video element and takes still pictures from it. A start claims the
 * one preview field before it asks the browser for the camera; capturing and stopping then work on
 * what that field holds. A failed start and a stop both end in release, which turns the tracks off
 * and frees the field for the next start.
 */
import type { CameraPreviewOptions, CameraPreviewPlugin } from './camera-preview';

interface Preview {
  video: HTMLVideoElement;
  stream?: MediaStream;
}

export class CameraPreviewWeb implements CameraPreviewPlugin {
  private preview?: Preview;

  async start({ parent, position }: CameraPreviewOptions): Promise<void> {
    if (this.preview) throw new Error('The camera is in use');
    const preview: Preview = { video: document.createElement('video') };
    // Set before the first await: a second start fails at once, and a stop during the permission
    // question clears it, which the check further down notices.
    this.preview = preview;
    try {
      preview.stream = await navigator.mediaDevices.getUserMedia({
        audio: false,
        video: {
          facingMode: { ideal: position === 'rear' ? 'environment' : 'user' },
          width: { ideal: 1920 },
          height: { ideal: 1080 },
        },
      });
      const { video, stream } = preview;
      video.id = 'video';
      video.muted = true;
      video.playsInline = true;
      video.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; object-fit: cover';
      video.srcObject = stream;
      const holder = document.getElementById(parent);
      // Stopped while the browser was still asking for the permission, or left.
      if (this.preview !== preview || !holder) throw new Error('The camera is no longer wanted');
      holder.append(video);
      await video.play();
    } catch (error) {
      // Names its own preview, as the field may by now hold that of a newer start, which has to go
      // on.
      this.release(preview);
      throw error;
    }
  }

  async capture({ quality }: { quality: number }): Promise<{ value: string }> {
    const { video, stream } = this.preview ?? {};
    // Once another app or a call has taken the camera, the picture is black.
    if (!video?.videoWidth || !stream?.active) throw new Error('The camera shows no picture');
    const canvas = document.createElement('canvas');
    canvas.width = video.videoWidth;
    canvas.height = video.videoHeight;
    canvas.getContext('2d')!.drawImage(video, 0, 0);
    // A quality of 80 becomes 0.8, and the part after the comma is the base64 text without the
    // data URL's header.
    return { value: canvas.toDataURL('image/jpeg', quality / 100).split(',')[1] };
  }

  async stop(): Promise<void> {
    if (!this.preview) throw new Error('The camera is not running');
    this.release(this.preview);
  }

  private release(preview: Preview): void {
    preview.stream?.getTracks().forEach((track) => track.stop());
    preview.video.remove();
    if (this.preview === preview) this.preview = undefined;
  }
}
