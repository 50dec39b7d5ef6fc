/*
 * The full scanner page, which ends its scan with a code or with nothing. In the PWA the
 * template's reader supplies the text through handleQrCode; otherwise the service starts the
 * device scanner and ends the scan itself. Both ways, like a cancel, finish in the service's stop.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { onBack } from '@core/modals/on-back';
import { IconComponent } from '@kit/icon/icon.component';
import { BarcodeScannerPwaComponent } from './barcode-scanner-pwa.component';
import { BarcodeScannerService } from './barcode-scanner.service';

@Component({
  selector: 'kv-barcode-scanner',
  imports: [BarcodeScannerPwaComponent, IconComponent],
  templateUrl: './barcode-scanner.page.html',
  styleUrls: ['../camera/controls/close-button.scss', './barcode-scanner.page.scss'],
})
export class BarcodeScannerPage implements OnInit {
  @Input() labelText?: string;
  @Input() labelShow?: boolean;
  @Input() cancelText?: string;
  @Input() cancelShow?: boolean;
  /** Reported with a cancel, like the next one. */
  @Input() retakeCount?: number;
  @Input() captureElement?: string;

  protected readonly isPwa = environment.pwa;

  private readonly barcodeScanner = inject(BarcodeScannerService);
  private readonly analyticsService = inject(AnalyticsService);
  /**
   * Fixed at creation: the service replaces its scan on the next open, and this page must not
   * close that one.
   */
  private readonly scan = this.barcodeScanner.scan;

  constructor() {
    onBack(() => void this.cancel());
  }

  ngOnInit(): void {
    // A scanner that doesn't start reads nothing; the page can be left.
    if (!this.isPwa) this.barcodeScanner.start().catch(() => undefined);
  }

  /** Comes for every frame that shows the code. */
  async handleQrCode(text: string): Promise<void> {
    // Repeated frames do no harm, as stop returns at once when the scan has ended.
    await this.barcodeScanner.stop(text, this.scan);
  }

  async cancel(): Promise<void> {
    // A cancel after a read code, or a second cancel, must not be tracked.
    if (this.scan?.ended) return;
    void this.analyticsService.track('Photo Capture Cancelled', {
      capture_element: this.captureElement,
      retake_count: this.retakeCount,
      verification_method: '',
      ...this.analyticsService.currentPropertiesActivation(),
    });
    await this.barcodeScanner.stop(undefined, this.scan);
  }
}
