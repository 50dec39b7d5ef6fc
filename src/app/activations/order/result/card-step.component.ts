import { NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { IconComponent } from '@kit/icon/icon.component';
import { TicketRow } from '@kit/result/result.component';

/** One of the things that an activation still asks for, or has behind it. */
@Component({
  selector: 'kv-card-step',
  imports: [IconComponent, NgTemplateOutlet],
  templateUrl: './card-step.component.html',
  styleUrl: './card-step.component.scss',
})
export class CardStepComponent {
  @Input() step?: FormObject;
  @Input() tittle?: FormObject;
  @Input() description?: string;
  /** Behind the retailer. */
  @Input() success = false;
  /** Opens the list of details. */
  @Input() moreInfo?: ConfigAction;
  /** On that button while the list is open. */
  @Input() lessInfoLabel?: string;
  @Input() details: TicketRow[] = [];
  /** Makes the whole card a button. */
  @Input() cardAction?: ConfigAction;

  @Output() readonly cardClick = new EventEmitter<void>();
  @Output() readonly moreInfoClick = new EventEmitter<void>();

  protected showMoreInfo = false;

  protected showMoreInfoAction(): void {
    this.showMoreInfo = !this.showMoreInfo;
    if (this.showMoreInfo) this.moreInfoClick.emit();
  }
}
