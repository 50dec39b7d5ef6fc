import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

import { DocumentView, characteristic, converted, errorText, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

/** The customer's number, or the code of a TV customer, as typed. */
export interface NumberEntry {
  value: string;
  valid: boolean;
  invalid: boolean;
}

const view = {
  phoneIcon: formObject('phone'),
  phoneTextBox: formObject('phone_textbox'),
  codeTextBox: formObject('code_textbox'),
  placeholder: characteristic(formObject('phone_textbox'), 'placeholder'),
  placeholderCode: characteristic(formObject('code_textbox'), 'placeholder'),
  autocomplete: formObject('phone_autocomplete'),
  /** Months that a number stays among the most used. */
  deadline: characteristic(formObject('phone_autocomplete'), 'deadline'),
  maxNumbersInStorage: characteristic(formObject('phone_autocomplete'), 'max_numbers_in_storage'),
  maxNumbersInList: characteristic(formObject('phone_autocomplete'), 'list_numbers_length'),
  formatting: {
    length: converted(Number, formatting('length')),
    mask: formatting('msisdn_mask'),
    codeMask: formatting('code_mask'),
    maxlengthCode: converted(Number, formatting('max_length_code')),
    minlengthCode: converted(Number, formatting('min_length_code')),
    regexCode: formatting('regex_code'),
  },
  errors: { badFormat: errorText('bad_format'), badFormatCode: errorText('bad_format_code') },
};
export type PhoneNumberConfig = DocumentView<typeof view>;

export interface MostUsedNumber {
  /** Of the last sale, in epoch milliseconds. */
  date: number;
  number: string;
  /** How many sales. */
  searched: number;
}

const AVERAGE_MONTH_MS = 2629800000;
const emptyEntry = (): NumberEntry => ({ value: '', valid: false, invalid: true });

/** Who the next sale goes to, and the numbers that the retailer sells to most. */
@Injectable({ providedIn: 'root' })
export class PhoneNumberService {
  phone?: NumberEntry;
  code?: NumberEntry;
  readonly phone$ = new BehaviorSubject(emptyEntry());
  readonly code$ = new BehaviorSubject(emptyEntry());
  config?: PhoneNumberConfig;

  private readonly documentsService = inject(DocumentsService);
  private readonly storageService = inject(StorageService);
  /** Changes of the list wait for each other, or one would write over the other. */
  private listChanges: Promise<void> = Promise.resolve();

  constructor() {
    this.storageService.cleared$.subscribe(() => this.resetValue());
  }

  async getConfig(): Promise<PhoneNumberConfig> {
    this.config = await this.documentsService.view(environment.endpoints.sales.getPhoneNumberConfig, view);
    return this.config;
  }

  setValue(value: string, kind: 'phone' | 'code' = 'phone'): void {
    const valid = kind === 'code' ? this.validCode(value) : this.valid(value);
    this.setEntry(kind, { value, valid, invalid: !valid });
  }

  /** The next sale starts without a customer. */
  resetValue(): void {
    this.setEntry('phone', emptyEntry());
    this.setEntry('code', emptyEntry());
  }

  valid(value: string): boolean {
    return value.length === this.config?.formatting.length;
  }

  validCode(value: string): boolean {
    if (!this.config) return false;
    const { regexCode, minlengthCode, maxlengthCode } = this.config.formatting;
    // A bound that isn't configured is no number, and so admits nothing.
    return new RegExp(regexCode ?? '').test(value) && value.length >= minlengthCode && value.length <= maxlengthCode;
  }

  async getListMostUsedNumber(): Promise<{ value: string | null; valueParsed: MostUsedNumber[] | null; key: string }> {
    const key = StorageKeys.mostUsedNumbers;
    const { value } = await this.storageService.get({ key });
    return { value, valueParsed: parseList(value), key };
  }

  setListMostUsedNumbers(number: string): Promise<void> {
    return this.changeList((list) => {
      const last = { date: Date.now(), number, searched: 1 };
      if (!list) return [last];
      if (list.length >= (Number(this.config?.maxNumbersInStorage) || 1000)) return null;
      const known = list.find((entry) => entry.number === number);
      return [...list.filter((entry) => entry !== known), { ...last, searched: (known?.searched ?? 0) + 1 }];
    });
  }

  clearRecommendNumberList(months = 2): Promise<void> {
    return this.changeList((list) => list && list.filter(({ date }) => Date.now() - date < months * AVERAGE_MONTH_MS));
  }

  private setEntry(kind: 'phone' | 'code', entry: NumberEntry): void {
    this[kind] = entry;
    this[`${kind}$`].next(entry);
  }

  /** `change` gives the new list, or null to leave the stored one. */
  private changeList(change: (list: MostUsedNumber[] | null) => MostUsedNumber[] | null): Promise<void> {
    const done = this.listChanges.then(async () => {
      const { valueParsed, key } = await this.getListMostUsedNumber();
      const list = change(valueParsed);
      if (list) await this.storageService.set({ key, value: JSON.stringify(list) });
    });
    // A sale never fails over this list.
    this.listChanges = done.catch(() => undefined);
    return this.listChanges;
  }
}

/** A text that can't be read counts as no list, so that the next sale starts a new one. */
function parseList(text: string | null): MostUsedNumber[] | null {
  try {
    const list: unknown = text && JSON.parse(text);
    return Array.isArray(list) ? list : null;
  } catch {
    return null;
  }
}
