/*
 * Takes the customer's number or code, checks it while it is typed and keeps it in step with the
 * entry that the phone number service holds. Typing goes through changeText(), which stores the
 * text and passes it to the service; an entry made elsewhere comes back through showEntry() and
 * takes the same path. The stored text is what ends this circle. Suggestions and the warning about
 * a bad format arrive late, so each is checked against what has been typed since.
 */
import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  OnChanges,
  OnDestroy,
  OnInit,
  Output,
  SimpleChanges,
  ViewChild,
  inject,
} from '@angular/core';
import { Subscription, merge } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { hideKeyboard } from '@core/device/keyboard';
import { nationalNumber } from '@core/format/phone';
import { Loading } from '@core/loading';
import { SharedService } from '@core/feedback/shared.service';
import { script } from '@core/scripts';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { PhoneNumberConfig, PhoneNumberService } from './phone-number.service';

/**
 * Loaded on demand, when a mask has to be attached or suggestions have to be formatted.
 */
const loadMasks = () => script(import('@core/format/masks'));

/** A tap on a suggestion takes the focus first, and must not look like leaving an unfinished number. */
const TAP_MS = 100;

/** Who the sale goes to: a customer's number or, for TV products, the customer's code. */
@Component({
  selector: 'kv-phone-number',
  imports: [IconComponent, LoadFailedComponent, SkeletonComponent],
  templateUrl: './phone-number.component.html',
  styleUrl: './phone-number.component.scss',
})
export class PhoneNumberComponent implements OnInit, OnChanges, OnDestroy {
  /** Every change of it moves the focus into the input. */
  @Input() setFocus = false;
  /**
   * Decides which entry of the service is read and written, and with it the validation, the mask
   * and the error message.
   */
  @Input() showCode = false;
  /** On every change of the text, typed or not. */
  @Output() readonly kvChange = new EventEmitter<void>();

  protected readonly document = new Loading(() => this.phoneNumberService.getConfig());
  protected invalid = false;
  protected suggestions: { number: string; shown: string }[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly entries = new Subscription();
  private input?: HTMLInputElement;
  /**
   * The last text handled here. An entry from the service that equals it is an echo and is
   * ignored.
   */
  private text = '';
  /**
   * Cleared when a suggestion is picked; from then on warn() does nothing.
   */
  private showMsgNotification = true;
  private toast?: HTMLIonToastElement;
  private leaving?: ReturnType<typeof setTimeout>;

  @ViewChild('field')
  protected set field(field: ElementRef<HTMLInputElement> | undefined) {
    // The query also reports undefined while the field isn't rendered. The first element is kept,
    // so the mask is attached once.
    if (!field || this.input) return;
    this.input = field.nativeElement;
    // An entry may have arrived before the field was rendered, and showEntry() could then do no
    // more than store it.
    this.input.value = this.text;
    void this.attachMask(this.input);
  }

  ngOnInit(): void {
    void this.load();
  }

  protected get config(): PhoneNumberConfig | undefined {
    return this.document.value;
  }

  async loadIfFailed(): Promise<void> {
    // Lets a parent try again without disturbing a load that has succeeded or is still running.
    if (this.document.state === 'failed') await this.load();
  }

  protected async load(): Promise<void> {
    const config = await this.document.load();
    // The component may be gone by the time the configuration arrives; the closed subscription
    // tells so.
    if (!config || this.entries.closed) return;
    this.sharedService.journey = 'sales';
    // Both streams hold a current value, so showEntry() runs at once and picks up an entry made
    // before this field existed.
    this.entries.add(
      merge(this.phoneNumberService.phone$, this.phoneNumberService.code$).subscribe(() => this.showEntry()),
    );
    // A deadline that is missing, zero or not a number goes on as undefined.
    void this.phoneNumberService.clearRecommendNumberList(Number(config.deadline) || undefined);
  }

  ngOnChanges({ setFocus }: SimpleChanges): void {
    // The first change comes before the field is rendered, when there is nothing to focus yet.
    if (setFocus && !setFocus.firstChange) this.input?.focus();
  }

  ngOnDestroy(): void {
    // Besides ending the updates, this marks the component as gone for a load() that is still
    // waiting.
    this.entries.unsubscribe();
    clearTimeout(this.leaving);
  }

  protected changeText(text: string): void {
    // Any change of the text calls off a warning that is still pending, including the change that
    // a picked suggestion causes.
    clearTimeout(this.leaving);
    // Has to precede setValue(): the service's streams answer immediately, and showEntry() would
    // otherwise take the text for a foreign one and start over.
    this.text = text;
    this.invalid = false;
    this.kvChange.emit();
    void this.suggest();
    // Also judges an entry anew that was made before the configuration was known.
    if (this.entry.value !== text || this.entry.valid !== this.isValid(text)) {
      this.phoneNumberService.setValue(text, this.showCode ? 'code' : 'phone');
    }
    // An error toast belongs to the text before this change.
    void this.toast?.dismiss();
    this.toast = undefined;
    // The mask is still at work on the last digit.
    if (!this.showCode && this.entry.valid) setTimeout(() => this.leaveField());
  }

  protected checkFormat(): void {
    const { value, invalid } = this.entry;
    if (!value || !invalid) return;
    // The value is captured now, so the warning reports what stood in the field when the check was
    // made.
    this.leaving = setTimeout(() => void this.warn(value), TAP_MS);
  }

  /**
   * Doesn't write the field itself; showEntry() copies the number there when the phone entry
   * changes.
   */
  protected pick(number: string): void {
    this.showMsgNotification = false;
    this.phoneNumberService.setValue(number);
    this.reportNumber(this.utilsService.formatPhoneNumberWithIndicative(number));
  }

  /** The number is complete: what lies under the keyboard comes next. A code may always go on. */
  private leaveField(): void {
    // Runs after a timer, so both conditions are looked at again: the focus may have moved, or the
    // number may have been changed meanwhile.
    if (document.activeElement !== this.input || !this.entry.valid) return;
    this.input?.blur();
    void hideKeyboard();
  }

  private get entry() {
    return (this.showCode ? this.phoneNumberService.code$ : this.phoneNumberService.phone$).value;
  }

  private isValid(text: string): boolean {
    return this.showCode ? this.phoneNumberService.validCode(text) : this.phoneNumberService.valid(text);
  }

  /** The entry may come from elsewhere: emptied after a sale, or typed in the checkout. */
  private showEntry(): void {
    const { value } = this.entry;
    if (value === this.text) return;
    // Written only when different, since assigning a value can move the cursor.
    if (this.input && this.input.value !== value) this.input.value = value;
    this.changeText(value);
  }

  private async attachMask(input: HTMLInputElement): Promise<void> {
    const { mask, codeMask } = this.config?.formatting ?? {};
    const pattern = this.showCode ? codeMask : mask;
    if (!pattern) return;
    const { length } = this.config?.formatting ?? {};
    // A pasted phone number passes through nationalNumber() with the configured length; a pasted
    // code is left as it is.
    const onBeforePaste = this.showCode ? undefined : (text: string) => nationalNumber(text, length);
    (await loadMasks()).maskInput(input, { mask: pattern, jitMasking: true, onBeforePaste });
  }

  private async suggest(): Promise<void> {
    const { text, config } = this;
    // The list holds phone numbers, which say nothing about a TV customer's code.
    if (!text || !config || this.showCode || text.length === config.formatting.length) {
      this.suggestions = [];
      return;
    }
    const [{ formatMask }, { valueParsed }] = await Promise.all([
      loadMasks(),
      this.phoneNumberService.getListMostUsedNumber(),
    ]);
    // Loading took time, and a newer text has its own call under way; this older answer must not
    // replace that one.
    if (text !== this.text) return;
    // The most searched numbers come first, and the later date decides between equals: 5 searches
    // beat 3, whatever the dates. Filtering makes a new array, so the sorting leaves the service's
    // list in its order. A limit that is missing, zero or not a number becomes 4.
    this.suggestions = (valueParsed ?? [])
      .filter(({ number }) => number.startsWith(text))
      .sort((left, right) => right.searched - left.searched || right.date - left.date)
      .slice(0, Number(config.maxNumbersInList) || 4)
      .map(({ number }) => ({ number, shown: formatMask(number, config.formatting.mask) }));
  }

  private async warn(value: string): Promise<void> {
    if (!this.showMsgNotification) return;
    const { badFormat, badFormatCode } = this.config?.errors ?? {};
    // Set before the toast is created, because changeText() resets it: finding it false afterwards
    // means that the text has changed and the toast is no longer wanted.
    this.invalid = true;
    this.suggestions = [];
    void this.toast?.dismiss();
    // A code is reported as typed, a phone number in the form that the utility gives it.
    this.reportNumber(this.showCode ? value : this.utilsService.formatPhoneNumberWithIndicative(value));
    const toast = await this.sharedService.createToast({
      message: (this.showCode ? badFormatCode : badFormat) ?? '',
      type: 'error',
      below: this.element,
    });
    // Typing went on meanwhile.
    if (!this.invalid) return;
    this.toast = toast;
    await toast.present();
  }

  private reportNumber(msisdn: string): void {
    void this.analyticsService.track('Current Msisdn Submitted', { journey: 'sales', msisdn });
  }
}
