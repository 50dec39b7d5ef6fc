import { Injectable, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { BarcodeScanner } from '@core/device/barcode-scanner';
import { environment } from '@core/environment/environment';
import { CameraModal } from '@kit/camera/camera-modal';
import { BarcodeScannerPage } from './barcode-scanner.page';

/** Reads one barcode of any format, such as a SIM's or a device's. */
@Injectable({ providedIn: 'root' })
export class BarcodeScannerService {
  /** The running scan, or the last one. */
  scan?: CameraModal<string>;

  private readonly modalController = inject(ModalController);

  /** Resolves with the code's text, or with nothing when the retailer leaves without one. */
  open(
    labelText: string | undefined,
    labelShow: boolean | undefined,
    cancelText: string | undefined,
    cancelShow: boolean | undefined,
    retakeCount: number,
    captureElement: string,
  ): Promise<string | undefined> {
    this.scan = new CameraModal<string>(this.modalController, 'barcode-scanner', async () => {
      if (environment.native && !environment.pwa) await BarcodeScanner.stopScan();
    });
    return this.scan.open({
      component: BarcodeScannerPage,
      componentProps: { labelText, labelShow, cancelText, cancelShow, retakeCount, captureElement },
    });
  }

  /** On devices alone. */
  async start(): Promise<void> {
    if (!environment.native) return;
    const { scan } = this;
    // Without the permission the scanner stays dark, and the retailer leaves with the cancel button.
    await BarcodeScanner.checkPermission({ force: true }).catch(() => undefined);
    if (scan?.ended) return;
    const { hasContent, content } = await BarcodeScanner.startScan();
    if (hasContent) await this.stop(content, scan);
  }

  /** Closes the scanner; `open` resolves with the data. A screen names its own scan: a new one may have begun. */
  async stop(data?: string, scan = this.scan): Promise<void> {
    if (!scan || scan.ended) return;
    await scan.end();
    await scan.dismiss(data);
  }
}
