/*
 * A sheet that takes one way of contact, phone or e-mail, and hands it to the `onSubmit` of
 * whoever opened it. Choosing a way refills both fields from the defaults, and the check that
 * follows depends on that choice. The sheet doesn't close itself after submitting.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { MaskDirective } from '@kit/form/mask.directive';
import { IconComponent } from '@kit/icon/icon.component';
import { SelectComponent, SelectOption } from '@kit/select/select.component';

export interface ContactFields {
  /** Digits alone. */
  phone: string;
  email: string;
}

export interface ContactSheetProps {
  /**
   * Only the values `phone` and `email` can be submitted; `validateBtn` turns down any other.
   */
  options: (SelectOption & { value: string })[];
  selected?: string;
  regex?: string;
  title?: Pick<FormObject, 'label' | 'show'>;
  description?: Pick<FormObject, 'label' | 'show'>;
  btnText?: Pick<ConfigAction, 'label' | 'show'>;
  mask?: string;
  /**
   * Comes as text and is parsed when the number is checked.
   */
  lengthPhone?: string;
  placeholderEmail?: string;
  defaultFormFields: ContactFields;
  onSubmit: (type: string, fields: ContactFields) => Promise<void>;
}

/** Asks for a phone number or an e-mail address, whichever the retailer prefers. */
@Component({
  selector: 'kv-alert-form-modal',
  imports: [FormsModule, IconComponent, IonButton, IonInput, MaskDirective, SelectComponent],
  templateUrl: './alert-form-modal.component.html',
  styleUrl: './alert-form-modal.component.scss',
  host: { class: 'ion-content-scroll-host' },
})
export class AlertFormModalComponent implements OnInit {
  @Input({ required: true }) props!: ContactSheetProps;

  protected selected?: string;
  protected formFields: ContactFields = { phone: '', email: '' };
  protected readonly sending = new OneAtATime();

  private readonly modalsService = inject(ModalsService);

  ngOnInit(): void {
    this.select(this.props.selected);
  }

  protected onSelectChanged(selected: unknown): void {
    this.select(String(selected));
  }

  protected validateBtn(): boolean {
    const { email, phone } = this.formFields;
    if (this.selected === 'email') return /\S+@\S+\.\S+/.test(email);
    // The length must match exactly: with `10`, nine digits are too few. A missing length parses
    // to `NaN`, which equals nothing, so no phone number passes then.
    return this.selected === 'phone' && phone.length === parseInt(this.props.lengthPhone ?? '', 10);
  }

  protected async onSubmit(): Promise<void> {
    const { selected } = this;
    // Checked here as well, so that submitting doesn't depend on the state of the button. The type
    // sent is the one that was checked.
    if (selected && this.validateBtn()) await this.sending.run(() => this.props.onSubmit(selected, this.formFields));
  }

  protected close(): void {
    void this.modalsService.closeModal('Alert-Form-Modal-Component');
  }

  /** Begins with what is known; the other way of contact stays empty. */
  private select(selected: string | undefined): void {
    const { phone, email } = this.props.defaultFormFields;
    this.selected = selected;
    // What was typed is lost on a change: going from phone to e-mail and back brings the default
    // number again, not the typed one.
    this.formFields = { phone: selected === 'phone' ? phone : '', email: selected === 'email' ? email : '' };
  }
}
