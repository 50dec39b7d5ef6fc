/*
 * Offers the top-ups of the catalogue and a field for any other amount, and sends both to the same
 * confirmation. The configuration supplies the validators and the input mask, while the products
 * load on their own, so the field works without them. A typed amount is first made into a product
 * that looks like one from the catalogue; an invalid one raises a flag and a toast, which the next
 * attempt clears.
 */
import { AfterViewInit, Component, ElementRef, Input, OnInit, inject, viewChild } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { SharedService } from '@core/feedback/shared.service';
import { maskAmount } from '@core/format/amount-input';
import { Loading } from '@core/loading';
import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { FitComponent } from '@kit/fit/fit.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TagComponent } from '@kit/tag/tag.component';
import { CatalogPickService } from './catalog-pick.service';
import { CatalogProduct, promotionTag } from './catalog-product';
import { CatalogRechargesConfig } from './catalog.service';
import { RechargesService } from './recharges.service';

/** The top-ups of the catalogue, and any other amount. */
@Component({
  selector: 'kv-recharges',
  imports: [
    AutomationInputComponent,
    FitComponent,
    IonButton,
    LoadFailedComponent,
    ReactiveFormsModule,
    SkeletonComponent,
    TagComponent,
  ],
  templateUrl: './recharges.component.html',
  styleUrl: './recharges.component.scss',
})
export class RechargesComponent implements OnInit, AfterViewInit {
  @Input() config?: CatalogRechargesConfig;
  /** Only placeholders, and nothing is read. */
  @Input() skeleton = false;

  protected readonly catalogue = new Loading(() => this.rechargesService.getRecharges());
  /** The retailer wanted to go on with an amount that cannot be sold. */
  protected wrong = false;
  /**
   * Being nonNullable, the value is typed as a string and can go straight to createItemData.
   */
  protected readonly amount = new FormControl('', { nonNullable: true });
  protected readonly promotionTag = promotionTag;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly catalogPickService = inject(CatalogPickService);
  private readonly rechargesService = inject(RechargesService);
  private readonly sharedService = inject(SharedService);
  /**
   * Undefined as long as the template has no such input, which is why both uses check for it.
   */
  private readonly amountInput = viewChild<ElementRef<HTMLInputElement>>('amountInput');
  /**
   * Kept so that the toast can be taken away before it goes by itself.
   */
  private amountToast?: HTMLIonToastElement;

  ngOnInit(): void {
    if (this.skeleton || !this.config) return;
    // The pattern falls back to digits only when the document has none. Bounds come as numbers or
    // NaN from the view.
    const { min, max, regexPattern } = this.config.formatting;
    // A bound that is not a number checks nothing.
    this.amount.setValidators([
      Validators.required,
      Validators.min(min),
      Validators.max(max),
      Validators.pattern(regexPattern || '^[0-9]*$'),
    ]);
    // Setting validators does not run them. Without this the empty control would still count as
    // valid from its creation, and confirm would go on with no amount.
    this.amount.updateValueAndValidity();
    void this.loadProducts();
  }

  /**
   * The input element exists only once the view is built, so the mask cannot be set up in
   * ngOnInit. Decimals are 0 unless the document allows them for typed amounts, whatever number of
   * decimals it gives for prices.
   */
  ngAfterViewInit(): void {
    const input = this.amountInput()?.nativeElement;
    if (!input || !this.config) return;
    const { forms, formatting } = this.config;
    maskAmount(input, {
      prefix: forms.displayCurrency?.label,
      decimals: formatting.amountDecimals ? formatting.decimalsQuantity : 0,
      decimalSeparator: formatting.decimalsSeparator,
      thousandSeparator: formatting.thousandSeparator,
      decimalsOptional: formatting.digitsOptional,
    });
  }

  /**
   * The flag tells the confirmation whether the amount was typed; picks from the list leave it
   * false.
   */
  protected pick(item: CatalogProduct, manualInput = false): Promise<void> {
    return this.catalogPickService.openConfirmation(item, this.config?.formatting.instrumentationCurrency, manualInput);
  }

  /** A bound that is not a number is none. */
  protected get limits(): string {
    const { config } = this;
    if (!config) return '';
    const { min, max } = config.formatting;
    const shown = (amount: number) =>
      (config.forms.displayCurrency?.label ?? '') + this.rechargesService.formatCurrency(config, amount);
    // NaN is falsy and so drops out of the sentence. A minimum of 5 with no maximum gives the
    // "desde" text, both bounds give "entre", and neither leaves the bare request. A bound of 0 is
    // not mentioned either.
    if (min && max) return `Escribe un monto entre ${shown(min)} y ${shown(max)}.`;
    if (min) return `Escribe un monto desde ${shown(min)}.`;
    return max ? `Escribe un monto hasta ${shown(max)}.` : 'Escribe un monto.';
  }

  protected dismissToast(): void {
    this.wrong = false;
    void this.amountToast?.dismiss();
    this.amountToast = undefined;
  }

  /** Sells the typed amount. */
  protected async confirm(): Promise<void> {
    // Clears what an earlier attempt left, so that error toasts do not pile up and the mark goes
    // away once the amount is right.
    this.dismissToast();
    if (this.amount.valid && this.config) {
      await this.pick(this.rechargesService.createItemData(this.amount.value, this.config), true);
      return;
    }
    this.wrong = true;
    this.amountInput()?.nativeElement.focus();
    // Set before the toast is created, so that the shared service already has the catalogue's
    // journey by then.
    this.sharedService.journey = this.catalogPickService.journey;
    this.amountToast = await this.sharedService.createToast({
      message: 'El monto ingresado no es correcto.',
      type: 'error',
      showIcon: true,
    });
    await this.amountToast.present();
  }

  /** Where it fails, other amounts can still be sold. */
  protected async loadProducts(): Promise<void> {
    // Without products nothing is reported as viewed.
    const products = await this.catalogue.load();
    if (products && this.config) this.catalogPickService.reportList('top ups', products, this.config);
  }
}
