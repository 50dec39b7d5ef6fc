/*
 * Puts kv-form-only on a card and submits what that form last reported. Each kvFormChanges
 * replaces latest, whose invalid flag disables the button and whose value submit emits through
 * kvSubmit. Typed text is taken on pointerdown, before the click, so that the submitted state can
 * include it.
 */
import { Component, ElementRef, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { FormObject } from '@core/config/configuration-document';

import { FormOnlyComponent, FormState } from './form-only.component';
import { takeTypedText } from './typing';

interface Text {
  label?: string;
  show?: boolean;
}

/** A card with a title, text fields and a button. */
@Component({
  selector: 'kv-form-center',
  imports: [FormOnlyComponent, IonButton],
  template: `
    <section class="kv-card">
      @if (title?.show) {
        <h2 class="title-2">{{ title?.label }}</h2>
      }
      @if (inputs) {
        <kv-form-only [inputs]="inputs" [floating]="floating" [updateOn]="updateOn" (kvFormChanges)="latest = $event" />
      }
      @if (button?.show) {
        <!-- The last text may be what enables the button: the tap counts already. -->
        <div (pointerdown)="takeTypedText(host)">
          <ion-button expand="block" [disabled]="latest?.invalid || isLoading" (click)="submit()">
            {{ button?.label }}
          </ion-button>
        </div>
      }
    </section>
  `,
  styles: `
    section {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-5);
    }
  `,
})
export class FormCenterComponent {
  @Input() title?: Text;
  @Input() inputs?: FormObject[];
  @Input() floating?: boolean;
  @Input() updateOn?: 'change' | 'blur' | 'submit';
  @Input() button?: Text;
  @Input() isLoading?: boolean;

  @Output() readonly kvSubmit = new EventEmitter<Record<string, unknown>>();

  /**
   * Undefined until the form first reports. The button isn't disabled by that, since
   * latest?.invalid is then undefined as well, so submit has to check for it.
   */
  protected latest?: FormState;
  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly takeTypedText = takeTypedText;

  protected submit(): void {
    // Tests the state at the moment of the click, which may be newer than the one the button was
    // drawn with. A tap during loading is dropped, not kept for later.
    if (this.latest && !this.latest.invalid && !this.isLoading) this.kvSubmit.emit(this.latest.value);
  }
}
