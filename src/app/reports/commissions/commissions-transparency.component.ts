/*
 * Draws the card of one phase: subtitle, total, a line each for chips and phones, and a caption.
 * It loads nothing itself; the whole card comes in as data, and the getters derive the lines and
 * prices from it whenever the template is checked.
 */
import { Component, Input } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { priceText } from '@kit/result/amounts';
import { CommissionPhaseCard } from './phase-cards';

/** What one phase of the programme pays, and when. */
@Component({
  selector: 'kv-commissions-transparency',
  template: `
    @if (data.subtitle.show) {
      <h3 class="subtitle-2-bold">{{ data.subtitle.value }}</h3>
    }
    @if (price(data.comision.total_amount); as total) {
      <p class="kv-price total">{{ total }}</p>
    }
    @for (line of lines; track $index) {
      <p class="line">
        <span>{{ line.count }} {{ line.label }}</span>
        <b>{{ line.amount && plus + line.amount }}</b>
      </p>
    }
    @if (data.caption) {
      <p class="caption">{{ data.caption }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-2);
    }
    :host(.success) {
      border-top: 6px solid var(--ion-color-success);
    }
    .total {
      font-size: 26px;
    }
    :host(.success) .total {
      color: var(--ion-color-success);
    }
    .line {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: 0 var(--kv-space-3);
    }
    b {
      font-variant-numeric: tabular-nums;
      font-weight: 650;
    }
  `,
  host: { class: 'kv-card', '[class.success]': 'data.success' },
})
export class CommissionsTransparencyComponent {
  @Input({ required: true }) data!: CommissionPhaseCard;

  /** What was counted; a kind of which no number has come has no line. */
  protected get lines() {
    const { comision, labelData } = this.data;
    // The test is against undefined, so a count of 0 keeps its line and only a missing one loses
    // it. With total_sims at 0 and no total_phones, the chips line stands alone.
    return [
      { count: comision.total_sims?.value, label: labelData.labelChips, amount: this.price(comision.sims_amount) },
      { count: comision.total_phones?.value, label: labelData.labelPhone, amount: this.price(comision.phones_amount) },
    ].filter(({ count }) => count !== undefined);
  }

  /**
   * The template puts this sign only before an amount that has text, so a line without a price
   * shows no lone sign.
   */
  protected get plus(): string {
    return this.data.plus?.value ?? '';
  }

  /**
   * Serves the total and the lines alike, so they share one currency. The template leaves out the
   * total when the text is empty.
   */
  protected price(amount: WrappedValue<number> | undefined): string {
    return priceText(this.data.currency?.value, amount?.formattedValue);
  }
}
