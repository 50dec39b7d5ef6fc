/*
 * Shows the result of an activation that is still to be paid in advance, as two step cards with a
 * way to the QR code. On init the page first sets its own words, then loads the configured
 * document, and from the document and the order's answer fills the card descriptions and the
 * detail rows. The toasts and the reports to analytics follow once the cards are filled. Until the
 * document is there, the template draws no cards, and the buttons fall back to fixed labels.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationOrderResult, activatedNumber, resultParameter } from '@journey/activation-order';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../journey-facts.service';
import { ArrivalToastService } from './arrival-toast.service';
import { CardStepComponent } from './card-step.component';
import { CardTexts } from './card-texts';
import { DigitalCashConfig, DigitalCashService } from './digital-cash.service';
import { ResultExitsService } from '@journey/result-exits.service';

/** The line is activated; the customer still has to pay in advance. */
@Component({
  selector: 'kv-digital-cash',
  imports: [CardStepComponent, ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [heading]="config.value?.title"
      [ownWords]="ownWords"
      [message]="config.value?.subTitleCard"
      [buttons]="buttons"
      [home]="goToHome"
    >
      @if (config.value; as config) {
        @if (config.titleCard?.show) {
          <h2 class="subtitle-1-bold">{{ config.titleCard?.label }}</h2>
        }
        <kv-card-step
          [step]="config.stepOne.step"
          [tittle]="config.stepOne.tittle"
          [description]="descriptions[0]"
          [success]="true"
          [moreInfo]="config.moreInfo"
          [lessInfoLabel]="config.lessInfoLabel"
          [details]="details"
          (moreInfoClick)="clickActionInfo()"
        />
        <kv-card-step
          [step]="config.stepTwo.step"
          [tittle]="config.stepTwo.tittle"
          [description]="descriptions[1]"
          [cardAction]="config.cardAction"
          (cardClick)="createQr()"
        />
        @if (config.aditonalDetailData?.label) {
          <p class="body">{{ config.aditonalDetailData?.label }}</p>
        }
      }
    </kv-result>
  `,
})
export class DigitalCashPage implements OnInit {
  /**
   * May be missing: CardTexts takes an undefined answer, and paths into it then give empty texts.
   */
  @Input() data?: ActivationOrderResult;

  /**
   * The service is a field declared further down, so it isn't set yet when this line runs. That
   * works because the function is only called by load(), after construction.
   */
  protected readonly config = new Loading(() => this.digitalCashService.getConfig());
  /**
   * Matched to the cards by position: 0 belongs to the first step and 1 to the second.
   */
  protected descriptions: string[] = [];
  protected ownWords: OwnWords = {};
  protected details: TicketRow[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly arrivalToastService = inject(ArrivalToastService);
  private readonly digitalCashService = inject(DigitalCashService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);
  private readonly resultExitsService = inject(ResultExitsService);

  /**
   * The order of the steps matters: the own words have to stand before the wait for the document,
   * since they are what the page can say without it.
   */
  async ngOnInit(): Promise<void> {
    this.ownWords = {
      heading: 'Línea activada, falta el pago',
      message: 'El cliente tiene que pagar por adelantado.',
      rows: [{ label: 'Número', value: activatedNumber(this.data)?.value, isMoney: true }],
    };
    // Without a document the method ends here, so the cards stay empty, no toast is shown and
    // nothing is reported.
    const config = await this.config.load();
    if (!config) return;
    this.fillCards(config);
    const toasts = config.dataObjects?.handle_show_toast_on_init;
    // Not awaited, so that a toast on the screen doesn't hold back the reports below.
    void this.arrivalToastService.showToastOnInit(config.showToastOnInit, toasts, this.data);
    void this.analyticsService.pageOrScreen('Activación exitosa');
    // The two product properties come after the spread and so win over any of the same name in it.
    this.journeyFactsService.report('Succeeded', {
      ...this.journeyFactsService.resultProperties(this.data, config.displayCurrency),
      product_variant: 'Advance payment',
      kuvo_product: resultParameter(this.data, 'kuvoReward')?.value,
    });
  }

  /**
   * An arrow function, because the template and the buttons pass it on as a value and it must keep
   * its "this".
   */
  protected readonly goToHome = () => this.resultExitsService.goToHome();

  /**
   * Worked out anew on each read, so the buttons follow the document as soon as it arrives.
   * Without it the QR code and the way home are offered. With it, a cardAction that is shown but
   * has an empty label still reads "MOSTRAR CÓDIGO QR", one that isn't shown drops the button, and
   * the way home stays in every case.
   */
  protected get buttons(): ResultButton[] {
    const home = { label: 'VOLVER A INICIO', run: this.goToHome };
    const payment = { label: 'MOSTRAR CÓDIGO QR', run: () => this.createQr() };
    if (!this.config.value) return [payment, home];
    const { cardAction, confirm } = this.config.value;
    return [
      // The customer stands here and has yet to pay.
      ...(cardAction?.show ? [{ ...payment, label: cardAction.label || payment.label }] : []),
      ...(confirm?.show
        ? [{ label: confirm.label, toReports: true, run: () => this.resultExitsService.goToReports() }]
        : []),
      home,
    ];
  }

  /**
   * Reached both from the second card and from the button. The page behind it is imported on the
   * first call, which keeps it out of the code loaded with this one.
   */
  protected createQr(): Promise<void> {
    return this.modalsService.openScreen('qr-digital-cash', () =>
      import('@account/users-roles/share-qr.page').then((module) => module.ShareQrPage),
    );
  }

  /**
   * Only records the click. The rows themselves are already with the card, through its details
   * input.
   */
  protected clickActionInfo(): void {
    void this.analyticsService.track('Link Clicked', {
      ...this.analyticsService.currentPropertiesActivation(),
      flag: 'Activation Details',
      product_variant: 'Advance payment',
    });
  }

  /**
   * A line that isn't shown gives an empty text instead of being left out; otherwise the second
   * description would move up to the first card. The details go through shownRows last, once each
   * object has its value.
   */
  private fillCards({ stepOne, stepTwo, details, dataObjects, displayCurrency }: DigitalCashConfig): void {
    const texts = new CardTexts(this.data, dataObjects, displayCurrency, this.journeyFactsService.dateFormats);
    this.descriptions = [stepOne.line, stepTwo.line].map((line) => (line?.show ? texts.descriptionValue(line) : ''));
    this.details = shownRows(details.map((object) => ({ object, value: texts.formObjectInfo(object) })));
  }
}
