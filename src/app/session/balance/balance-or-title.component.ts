import { Component, EventEmitter, Input, OnChanges, Output, booleanAttribute, inject } from '@angular/core';

import { AccessRule } from '@core/access/access-rule';
import { EnableService } from '@core/access/enable.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BalanceComponent } from './balance.component';

/**
 * A screen's header: the store's balance for those who may see it, the title for the others. The way back is there
 * from the start.
 *
 *     <kv-balance-or-title [balanceFor]="config.value && (config.value.balance ?? {})" [heading]="title" />
 */
@Component({
  selector: 'kv-balance-or-title',
  imports: [BalanceComponent, TitleHeaderComponent],
  template: `
    @if (showsBalance) {
      <kv-balance
        [background]="false"
        [showBackButton]="showBackButton"
        [showNotifications]="showNotifications"
        (backOnPress)="kvBack.emit()"
      />
    } @else {
      <kv-title-header [titleHeader]="heading" [showBackButton]="showBackButton" (backOnPress)="kvBack.emit()" />
    }
  `,
  styles: ':host { display: contents; }',
})
export class BalanceOrTitleComponent implements OnChanges {
  /** Whom to show the balance. Nobody as long as this is not known; an empty rule admits everyone. */
  @Input() balanceFor?: AccessRule | boolean | null;
  @Input() heading?: string;
  @Input({ transform: booleanAttribute }) showBackButton = false;
  /** The balance's bell. */
  @Input({ transform: booleanAttribute }) showNotifications = true;
  @Output() readonly kvBack = new EventEmitter<void>();

  protected showsBalance = false;

  private readonly enableService = inject(EnableService);
  private latest?: AccessRule | boolean | null;

  async ngOnChanges(): Promise<void> {
    const asked = this.balanceFor;
    if (asked === this.latest) return;
    this.latest = asked;
    const shows = await this.admits(asked);
    if (asked === this.latest) this.showsBalance = shows;
  }

  private async admits(rule?: AccessRule | boolean | null): Promise<boolean> {
    if (!rule || rule === true) return !!rule;
    const { access, connections, roles } = rule;
    // Without the user's roles the title serves.
    return this.enableService.getEnabled({ access, connections, roles }).catch(() => false);
  }
}
