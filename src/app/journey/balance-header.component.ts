import { Component, EventEmitter, Input, OnInit, Output, inject } from '@angular/core';

import { EnableService } from '@core/access/enable.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BalanceOnlyComponent } from '@session/balance/balance-only.component';
import { ActivationsService } from './activations.service';

/**
 * The store's balance in place of a step's title, for those whom the activations menu admits. It has nothing to tap
 * but the way back: whatever else leads away would end the activation.
 */
@Component({
  selector: 'kv-balance-header',
  imports: [BalanceOnlyComponent, TitleHeaderComponent],
  template: `
    @if (showsBalance) {
      <kv-balance-only [background]="false" [showBackButton]="true" (backOnPress)="kvBack.emit()" />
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
      const { access, connections, roles } = (await this.activationsService.getMenu()).balance ?? {};
      this.showsBalance = await this.enableService.getEnabled({ access, connections, roles });
    } catch {
      // The title serves.
    }
  }
}
