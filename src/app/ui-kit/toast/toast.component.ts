import { Component, EventEmitter, Input, OnDestroy, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { toastLook } from '@core/feedback/toast-type';
import { SharedAnimations } from '@kit/animations/shared-animations';

export interface KvToastButton {
  text: string;
  /** Closes the toast itself when the action should. */
  handler: () => unknown;
}

/** How long the theme's fade takes. */
const fadeOut = 200;

/** A notice across the top of the screen, made by `ToastService`. */
@Component({
  selector: 'kv-toast',
  imports: [IonButton, SharedAnimations],
  templateUrl: './toast.component.html',
  styleUrl: './toast.component.scss',
})
export class ToastComponent implements OnDestroy {
  @Input() id = '';
  @Input() message = '';
  @Input() buttons: KvToastButton[] = [];
  /** Milliseconds; absent or 0 keeps the toast until it is closed. */
  @Input() duration?: number;
  @Input() type = 'success';

  /** It has faded and can go. */
  @Output() readonly dismissed = new EventEmitter<void>();

  show = false;
  iconUrl?: string;

  private timer?: ReturnType<typeof setTimeout>;

  async present(): Promise<void> {
    this.show = true;
    this.iconUrl = toastLook(this.type).icon;
    if (this.duration) this.timer = setTimeout(() => void this.dismiss(), this.duration);
  }

  async dismiss(): Promise<void> {
    if (!this.show) return;
    this.show = false;
    clearTimeout(this.timer);
    await new Promise((faded) => setTimeout(faded, fadeOut));
    this.dismissed.emit();
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }
}
