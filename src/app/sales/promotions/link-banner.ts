import { Directive, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { WrappedValue } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { BrowserService } from '@core/device/browser.service';
import { SharedService } from '@core/feedback/shared.service';
import { DataAnswer } from '@core/http/response-envelope';
import { OneAtATime } from '@core/one-at-a-time';

/** A picture that leads to an outside page, whose address the backend makes anew for each tap. */
@Directive()
export abstract class LinkBanner implements OnInit {
  protected image?: string;

  protected abstract readonly alt: string;
  /** The form object that brings the picture. */
  protected abstract readonly imageObject: string;
  protected abstract readonly label: string;
  /** Counts every tap, also one that finds no page. */
  protected abstract readonly countsEveryTap: boolean;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly taps = new OneAtATime();

  protected abstract getConfig(): Promise<MappedModule>;
  protected abstract getUrl(): Promise<DataAnswer<{ url: WrappedValue }>>;

  async ngOnInit(): Promise<void> {
    try {
      const { forms } = await this.getConfig();
      this.image = this.utilsService.findCharacteristics(forms[this.imageObject], 'url');
    } catch {
      // The toast has said so.
      return;
    }
    this.report('Promotion Viewed');
  }

  protected openPage(): Promise<void> {
    return this.taps.run(() =>
      // A failed call has shown its own message.
      this.sharedService.whileLoading(() => this.showPage()).catch(() => undefined),
    );
  }

  private async showPage(): Promise<void> {
    if (this.countsEveryTap) this.report('Promotion Clicked');
    const answer = await this.getUrl();
    if (!this.countsEveryTap) this.report('Promotion Clicked');
    await this.browserService.openLink(answer.response.data.url.value);
  }

  private report(event: string): void {
    void this.analyticsService.track(event, {
      journey: 'sales',
      product_category: 'sales',
      product_label: this.label,
    });
  }
}
