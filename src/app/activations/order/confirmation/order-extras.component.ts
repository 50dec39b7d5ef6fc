/*
 * Draws the optional blocks below the customer's data, each only when its pack or document entry
 * is there. It holds no state of its own: the wallet's tick and the wish to edit the pack go up to
 * the parent as events, and the tick comes back as an input. Only the contract is handled here, by
 * opening its address in the browser.
 */
import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { WelcomePackSummary } from '@journey/activation-order';
import { EnableComponent } from '@kit/enable/enable.component';
import { IconComponent } from '@kit/icon/icon.component';
import { PackSummaryComponent } from './pack-summary.component';

/** What an order's confirmation shows below the customer: the pack, the contract to read and the wallet's opt-in. */
@Component({
  selector: 'kv-order-extras',
  imports: [EnableComponent, FormsModule, IconComponent, IonCheckbox, PackSummaryComponent],
  template: `
    @if (pack) {
      <kv-pack-summary [pack]="pack" [forms]="forms" (kvEdit)="kvEdit.emit()" />
    }
    @if (forms.contractPospaid; as contract) {
      @if (contract.show) {
        <button type="button" class="kv-row kv-card" (click)="openPospaidContract(contract)">
          @if (contract.icon?.url) {
            <kv-icon [src]="contract.icon?.url" />
          }
          <span class="kv-grow">{{ contract.label }}</span>
          <kv-icon src="assets/icons/short-arrow-forward.svg" />
        </button>
      }
    }
    @if (forms.chkKuvoMoney?.show) {
      <kv-enable [access]="forms.chkKuvoMoney?.access">
        <ng-template>
          <ion-checkbox
            labelPlacement="end"
            justify="start"
            [ngModel]="wantsWallet"
            (ngModelChange)="wantsWalletChange.emit($event)"
          >
            {{ forms.chkKuvoMoney?.label }}
          </ion-checkbox>
        </ng-template>
      </kv-enable>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-checkbox {
      min-height: var(--kv-touch);
    }
    ion-checkbox::part(label) {
      white-space: normal;
    }
  `,
})
export class OrderExtrasComponent {
  /**
   * An intersection with the summary's own type, so the same object can be passed on to it. The
   * two added entries are optional, and a document without them simply shows no contract or
   * wallet.
   */
  @Input({ required: true }) forms!: PackSummaryComponent['forms'] &
    Partial<Record<'contractPospaid' | 'chkKuvoMoney', FormObject>>;
  @Input() pack?: WelcomePackSummary;
  /**
   * Together with wantsWalletChange it forms a pair for two-way binding. Angular finds the event
   * by the input's name plus 'Change', so rename both or neither.
   */
  @Input({ required: true }) wantsWallet!: boolean;
  @Output() readonly wantsWalletChange = new EventEmitter<boolean>();
  /** The retailer wants another pack. */
  @Output() readonly kvEdit = new EventEmitter<void>();

  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly utilsService = inject(UtilsService);

  protected async openPospaidContract(contract: FormObject): Promise<void> {
    // Not awaited, so tracking does not hold up the contract. The current properties are spread
    // last and would replace the flag if they had one of that name.
    void this.analyticsService.track('Link Clicked', {
      flag: 'Ver contrato',
      ...this.analyticsService.currentPropertiesActivation(),
    });
    // The address is looked up in the entry's parameters. Without one the click has been tracked,
    // but no window opens.
    const url = this.utilsService.findParameters(contract, 'url');
    // As a web app the contract gets a new tab, which leaves the activation running in its own;
    // elsewhere the name is '_self'.
    if (url) await this.browserService.open({ url, windowName: environment.pwa ? '_blank' : '_self' });
  }
}
