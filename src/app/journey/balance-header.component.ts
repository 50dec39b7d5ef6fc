import { Component, EventEmitter, Input, OnInit, Output, inject } from '@angular/core';

import { AccessRule } from '@core/access/access-rule';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { ActivationsService } from './activations.service';

/** The store's balance in place of a step's title, for those whom the activations menu admits. */
@Component({
  selector: 'kv-balance-header',
  imports: [BalanceOrTitleComponent],
  template: `
    <kv-balance-or-title showBackButton [balanceFor]="balance" [heading]="heading" (kvBack)="kvBack.emit()" />
  `,
  styles: ':host { display: contents; }',
})
export class BalanceHeaderComponent implements OnInit {
  @Input() heading?: string;
  @Output() readonly kvBack = new EventEmitter<void>();

  protected balance?: AccessRule;

  private readonly activationsService = inject(ActivationsService);

  async ngOnInit(): Promise<void> {
    try {
      this.balance = (await this.activationsService.getMenu()).balance ?? {};
    } catch {
      // The title serves.
    }
  }
}
