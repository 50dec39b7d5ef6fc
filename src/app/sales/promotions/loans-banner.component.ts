/*
 * Turns the loan state that LoanCreditBannerService holds into the words and colour of a banner.
 * Start-up reads the title and icon from the config, reports the view and ends the loading state a
 * moment later. The text and colour are worked out anew at each read, so they follow the flags of
 * the service, which also handles the tap.
 */
import { Component, Input, OnDestroy, OnInit, inject } from '@angular/core';

import { LoanCreditBannerService } from '@cash-in/methods/loan-credit-banner.service';
import { ConfiguredIcon, FormObject } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { BadgeComponent } from '@kit/badge/badge.component';
import { IconComponent } from '@kit/icon/icon.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

const SETTLING_MS = 200;

/** What the store may borrow, or has to pay. */
@Component({
  selector: 'kv-loans-banner',
  imports: [BadgeComponent, IconComponent, SkeletonComponent],
  templateUrl: './loans-banner.component.html',
  styleUrls: ['./text-banner.scss', './loans-banner.component.scss'],
})
export class LoansBannerComponent implements OnInit, OnDestroy {
  @Input({ required: true }) config!: MappedModule;

  protected loading = true;
  protected title?: FormObject;
  protected icon?: ConfiguredIcon;

  private readonly loanCreditBannerService = inject(LoanCreditBannerService);
  private readonly utilsService = inject(UtilsService);
  private settling?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    // Read once at the start: a config that is set later reaches the credit text, but not the
    // title and icon.
    const { loan_banner_title, loan_banner_image } = this.config.forms;
    this.title = loan_banner_title;
    this.icon = loan_banner_image?.icon;
    this.onValidateLoadMixpanelTrack();
    this.settling = setTimeout(() => (this.loading = false), SETTLING_MS);
  }

  ngOnDestroy(): void {
    // Leaving within the 200 ms would otherwise let the timer still fire on a banner that is gone.
    clearTimeout(this.settling);
  }

  protected openFlow(): void {
    void this.loanCreditBannerService.onRedirectFlow();
  }

  /** What is due comes before what is offered, and what is overdue before both. */
  protected get content(): { color: string; credit: string; status?: string } {
    // With defeated and expires both set, defeated wins and gives the danger colour; with neither,
    // the available text and the primary colour stay.
    const { expires, defeated, amountBanner } = this.loanCreditBannerService;
    let [name, color] = ['loan_banner_available', 'primary'];
    if (defeated) [name, color] = ['loan_banner_defeated', 'danger'];
    else if (expires) [name, color] = ['loan_banner_expires', 'warning'];
    const text = (key: string) => this.utilsService.findCharacteristics(this.config.forms[name], key);
    // The amount comes from a function because replace gives a plain string's dollar signs a
    // meaning: "$$50" would come out as "$50". A missing amount leaves its place blank.
    const credit = (text('name_credit') ?? '').replace('{{amount}}', () => amountBanner ?? '');
    return { color, credit, status: text('status') };
  }

  /** The view names an available credit first, whatever the banner shows. */
  private onValidateLoadMixpanelTrack(): void {
    const { available, expires } = this.loanCreditBannerService;
    // This name counts only when no credit is available; available and expires together report
    // Credit_available.
    const due = expires ? 'Credit_pending' : 'Credit_overdue';
    this.loanCreditBannerService.mixpanelTrack('Promotion Viewed', available ? 'Credit_available' : due);
  }
}
