/*
 * Shows the camera for one QR scan: it asks for the permission, reports the answer to analytics
 * and has the service read into its element. The service closes the scan when a code is found, and
 * a cancel closes it without data.
 */
import { AfterViewInit, Component, ElementRef, Input, inject, viewChild } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { onBack } from '@core/modals/on-back';
import { CameraFailureComponent } from '@kit/camera/controls/camera-failure.component';
import { IconComponent } from '@kit/icon/icon.component';
import { QrScanService } from './qr-scan.service';

@Component({
  selector: 'kv-qr-scan',
  imports: [CameraFailureComponent, IconComponent],
  templateUrl: './qr-scan.component.html',
  styleUrl: './qr-scan.component.scss',
})
export class QrScanComponent implements AfterViewInit {
  @Input() description?: string;

  readonly journey = 'activation';
  protected failed = false;

  private readonly reader = viewChild.required<ElementRef<HTMLElement>>('reader');
  private readonly qrScanService = inject(QrScanService);
  private readonly analyticsService = inject(AnalyticsService);
  /**
   * Held from creation, so that a late cancel can't close a newer scan.
   */
  private readonly scan = this.qrScanService.scan;

  constructor() {
    onBack(() => void this.onClickCancel());
  }

  ngAfterViewInit(): void {
    // Waits for the view, because the reader element is required for the start.
    void this.start();
  }

  async onClickCancel(): Promise<void> {
    await this.qrScanService.stop(undefined, this.scan);
  }

  private async start(): Promise<void> {
    this.report('Permission Required Notified');
    const permission = await this.qrScanService.checkPermission().catch(() => undefined);
    // A check that throws counts as denied too. The start is tried in either case, and its failure
    // shows the notice.
    this.report(permission?.granted ? 'Permission Granted' : 'Permission Denied');
    // The user may have left while the permission was being asked.
    if (this.scan?.ended) return;
    try {
      await this.qrScanService.start(this.reader().nativeElement);
    } catch {
      this.failed = true;
    }
  }

  private report(event: string): void {
    void this.analyticsService.track(event, { journey: this.journey, permission_action: 'camera' });
  }
}
