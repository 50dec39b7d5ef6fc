import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SharedService } from '@core/feedback/shared.service';
import { IconComponent } from '@kit/icon/icon.component';

/** Wherever a load can fail: what happened, and the way to ask again. */
@Component({
  selector: 'kv-load-failed',
  imports: [IconComponent, IonButton],
  template: `
    <kv-icon src="assets/icons/no-conecction.svg" />
    <p class="body">{{ message }}</p>
    <ion-button fill="outline" (click)="retry()">INTENTA DE NUEVO</ion-button>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--kv-space-3);
      padding: var(--kv-space-5) var(--kv-space-4);
      text-align: center;
    }
    kv-icon {
      width: 56px;
      height: 56px;
    }
  `,
  host: { role: 'alert' },
})
export class LoadFailedComponent {
  @Input() message = 'No pudimos cargar esta información.';
  @Output() readonly kvRetry = new EventEmitter<void>();

  private readonly sharedService = inject(SharedService);

  protected retry(): void {
    // What the failed call said isn't true of the next one.
    this.sharedService.clearErrors();
    this.kvRetry.emit();
  }
}
