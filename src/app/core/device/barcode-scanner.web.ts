/*
 * Settles the camera permission in a browser, opening the camera briefly if that is what it takes
 * to ask.
 */
import type { BarcodeScannerPlugin } from './barcode-scanner';

export class BarcodeScannerWeb implements Pick<BarcodeScannerPlugin, 'checkPermission'> {
  async checkPermission({ force }: { force: boolean }): Promise<{ granted: boolean }> {
    // A browser that can't be queried for the camera counts as undecided.
    const permission = await navigator.permissions.query({ name: 'camera' as PermissionName }).catch(() => undefined);
    if (permission?.state === 'granted') return { granted: true };
    if (permission?.state === 'denied' || !force) return { granted: false };
    try {
      // Browsers ask when the camera is opened.
      const stream = await navigator.mediaDevices.getUserMedia({ video: true });
      // The stream served only to ask; left running, it would keep the camera on.
      stream.getTracks().forEach((track) => track.stop());
      return { granted: true };
    } catch {
      return { granted: false };
    }
  }
}
