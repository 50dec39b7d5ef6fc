import { Component, EventEmitter, Input, OnInit, Output, inject } from '@angular/core';

import { EnableService } from '@core/access/enable.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BalanceComponent } from '@session/balance/balance.component';
import { ActivationsService } from './activations.service';

/** The store's balance in place of the title, for those who may see it. The way back is there from the start. */
@Component({
  selector: 'kv-balance-header',
  imports: [BalanceComponent, TitleHeaderComponent],
  template: `
    @if (showsBalance) {
      <kv-balance [background]="false" [showBackButton]="true" (backOnPress)="kvBack.emit()" />
    } @else {
      <kv-title-header [titleHeader]="heading" [showBackButton]="true" (backOnPress)="kvBack.emit()" />
    }
  `,
  styles: ':host { display: contents; }',
})
export class BalanceHeaderComponent implements OnInit {
  @Input() heading?: string;
  @Output() readonly kvBack = new EventEmitter<void>();

  protected showsBalance = false;

  private readonly activationsService = inject(ActivationsService);
  private readonly enableService = inject(EnableService);

  async ngOnInit(): Promise<void> {
    try {
      const { balance } = await this.activationsService.getMenu();
      this.showsBalance = await this.enableService.getEnabled({
        roles: balance?.roles,
        connections: balance?.connections,
      });
    } catch {
      // The title serves.
    }
  }
}
