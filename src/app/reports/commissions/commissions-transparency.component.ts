import { Component, Input } from '@angular/core';

import { CommissionPhaseCard } from './phase-cards';

/** What one phase of the programme pays, and when. */
@Component({
  selector: 'kv-commissions-transparency',
  template: `
    @if (data.subtitle.show) {
      <h3 class="subtitle-2-bold">{{ data.subtitle.value }}</h3>
    }
    <p class="kv-price total">{{ currency }}{{ data.comision.total_amount?.formattedValue }}</p>
    <p class="line">
      <span>{{ data.comision.total_sims?.value }} {{ data.labelData.labelChips }}</span>
      <b>{{ plus }}{{ currency }}{{ data.comision.sims_amount?.formattedValue }}</b>
    </p>
    <p class="line">
      <span>{{ data.comision.total_phones?.value }} {{ data.labelData.labelPhone }}</span>
      <b>{{ plus }}{{ currency }}{{ data.comision.phones_amount?.formattedValue }}</b>
    </p>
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

  protected get currency(): string {
    return this.data.currency?.value ?? '';
  }

  protected get plus(): string {
    return this.data.plus?.value ?? '';
  }
}
