import { Injectable, NgZone, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { BarcodeScanner } from '@core/device/barcode-scanner';
import { findScannerCamera } from '@core/device/cameras';
import { environment } from '@core/environment/environment';
import { loadImage } from '@core/images/image-files';
import { script } from '@core/scripts';
import { CameraModal } from '@kit/camera/camera-modal';
import { InPageReader } from './in-page-reader';
import { QrScanComponent } from './qr-scan.component';

/** Reads one QR code, from the camera or from a picture. */
@Injectable({ providedIn: 'root' })
export class QrScanService {
  /** The running scan, or the last one. */
  scan?: CameraModal<string>;

  readonly getDeviceId = findScannerCamera;

  private readonly modalController = inject(ModalController);
  private readonly zone = inject(NgZone);
  private reader?: InPageReader;

  /** Resolves with the code's text, or with nothing when the user leaves without one. */
  async openScan(description?: string): Promise<string | undefined> {
    this.scan = new CameraModal<string>(this.modalController, 'qrcode-scanner', async () => {
      if (environment.native) await BarcodeScanner.stopScan();
      else this.reader?.stop();
    });
    const text = await this.scan.open({
      component: QrScanComponent,
      componentProps: { description },
      showBackdrop: false,
    });
    return text || undefined;
  }

  /** Fails when the camera can't be opened. */
  async start(element: HTMLElement): Promise<void> {
    const { scan } = this;
    if (environment.native) {
      const { hasContent, content } = await BarcodeScanner.startScan({ targetedFormats: ['QR_CODE'] });
      if (hasContent) await this.stop(content, scan);
      return;
    }
    const reader = new InPageReader(element, this.zone, { framesPerSecond: 10, qrOnly: true });
    this.reader = reader;
    await reader.start(await this.getDeviceId(), (text) => void this.stop(text, scan));
  }

  /** Closes the scanner; `openScan` resolves with the data. A screen names its own scan: a new one may have begun. */
  async stop(data?: string, scan = this.scan): Promise<void> {
    if (!scan || scan.ended) return;
    await scan.end();
    await scan.dismiss(data);
  }

  checkPermission(): Promise<{ granted?: boolean }> {
    return BarcodeScanner.checkPermission({ force: true });
  }

  /** Nothing when the picture holds no readable QR code; rejects when the text is no picture. */
  async scanFromBase64(dataUrl: string): Promise<{ data: string } | undefined> {
    const image = await loadImage(dataUrl);
    const canvas = document.createElement('canvas');
    canvas.width = image.naturalWidth;
    canvas.height = image.naturalHeight;
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    const { CodeReader } = await script(import('@core/images/read-code'));
    const data = new CodeReader({ qrOnly: true, thorough: true }).read(
      context.getImageData(0, 0, canvas.width, canvas.height),
    );
    return data ? { data } : undefined;
  }
}
