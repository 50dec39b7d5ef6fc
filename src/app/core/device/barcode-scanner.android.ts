/*
 * Turns a scanner that reports codes through events into a single promise for one result.
 * `startScan` waits until either the listener finds content or `stopScan` reports that there is
 * none.
 */
import { BarcodeFormat, BarcodeScanner } from '@capacitor-mlkit/barcode-scanning';

import type { BarcodeScannerPlugin } from './barcode-scanner';

type ScanResult = Awaited<ReturnType<BarcodeScannerPlugin['startScan']>>;

/** The phone's reader goes on until it is told to stop; this one gives the first code. */
export class BarcodeScannerAndroid implements BarcodeScannerPlugin {
  /**
   * Settles the scan in progress. Calling it again afterwards does nothing, as a promise settles
   * once.
   */
  private end?: (result: ScanResult) => void;

  async checkPermission({ force }: { force: boolean }): Promise<{ granted: boolean }> {
    const { camera } = await (force ? BarcodeScanner.requestPermissions() : BarcodeScanner.checkPermissions());
    return { granted: camera === 'granted' };
  }

  async startScan({ targetedFormats }: { targetedFormats?: 'QR_CODE'[] } = {}): Promise<ScanResult> {
    const scanned = new Promise<ScanResult>((resolve) => (this.end = resolve));
    // Attached before the camera starts, so that no early code is missed.
    const listener = await BarcodeScanner.addListener('barcodesScanned', ({ barcodes }) => {
      const content = barcodes[0]?.rawValue ?? barcodes[0]?.displayValue;
      if (content) this.end?.({ hasContent: true, content });
    });
    try {
      await BarcodeScanner.startScan({ formats: targetedFormats && [BarcodeFormat.QrCode] });
      // The `await` keeps the listener attached until a result is there; without it, `finally`
      // would remove it at once.
      return await scanned;
    } finally {
      await listener.remove();
    }
  }

  async stopScan(): Promise<void> {
    this.end?.({ hasContent: false });
    await BarcodeScanner.stopScan();
  }
}
