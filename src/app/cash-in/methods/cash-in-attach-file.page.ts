/*
 * Gets a photo of the bank's receipt, shrinks and checks it, and leaves it in
 * CashinBankTransferService, from which the deposit is finished. The camera prompt and the
 * browser's file input are two ways into the same attach step. From there the retailer either
 * continues, which assigns the whole amount to one purpose and finishes, or opens the screen that
 * splits it. The photo and the bank live in the shared service, while havePhoto belongs to this
 * screen alone.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { LoanHistoryKind } from '@core/constants/constants';
import { askForPhoto } from '@core/device/photo-prompt';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { formatDate } from '@core/format/dates';
import { MAX_PHOTO_SIZE, compressImage } from '@core/images/compress-image';
import { fileToBase64, getSizeOfBase64 } from '@core/images/image-files';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { IconComponent } from '@kit/icon/icon.component';
import { CashinBankTransferService, VOUCHER_ID } from '../orders/cashin-bank-transfer.service';
import { CashinPackage } from '../orders/cashin-records';
import { CashinService } from '../orders/cashin.service';
import { MethodScreen } from './method-screen';

/**
 * Shared by the attempted and the succeeded event, so that both name the same element.
 */
const captured = { capture_element: 'bank deposit image' };

/** The photo of what the bank gave for the deposit. */
@Component({
  selector: 'kv-cash-in-attach-file',
  imports: [IconComponent, IonButton, StepFrameComponent],
  templateUrl: './cash-in-attach-file.page.html',
  styleUrl: './cash-in-attach-file.page.scss',
})
export class CashInAttachFilePage extends MethodScreen implements OnInit {
  @Input() package?: CashinPackage;

  protected readonly id = VOUCHER_ID;
  /**
   * The arrow postpones the work until ngOnInit asks for it, when the inputs are set.
   */
  protected readonly config = new Loading(() => this.load());
  protected readonly isNative = environment.native;
  protected havePhoto = false;

  /**
   * Taken once per load, so the file name stays the same while the screen is open; empty until
   * then.
   */
  private hashDate = '';

  private readonly cashinBankTransferService = inject(CashinBankTransferService);
  private readonly cashinService = inject(CashinService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  ngOnInit(): void {
    void this.config.load();
  }

  protected get photo(): string | undefined {
    return this.cashinBankTransferService.file?.image;
  }

  /** What the photo is called for those who can't see it: it isn't sent. */
  protected get fileName(): string {
    // With the label 'voucher-' and the bank 'Banco Uno' the name is 'voucher-Banco-Uno-', then
    // the fourteen digits of hashDate and '.png'. Label and bank may be missing and then add
    // nothing.
    const bank = this.cashinBankTransferService.bank?.name ?? '';
    return `${this.config.value?.forms.name_file?.label ?? ''}${bank.replace(/\s/g, '-')}-${this.hashDate}.png`;
  }

  /** The money repays credits: all of it goes there. */
  protected get validateFlow(): boolean {
    return this.package?.package.origin === LoanHistoryKind.CREDIT_HISTORY;
  }

  protected async onUpload(): Promise<void> {
    const header = this.config.value?.forms.camera_header;
    const text = (key: string) => this.utilsService.findCharacteristics(header, key);
    // A function is handed over, not a running promise: the prompt opens only inside attach, where
    // a rejection is caught and turned into the toast.
    await this.attach(() =>
      askForPhoto({
        header: header?.label,
        gallery: text('prompt_label_photo'),
        camera: text('prompt_label_picture'),
      }),
    );
  }

  protected async onUploadPWA({ target }: Event): Promise<void> {
    const input = target as HTMLInputElement;
    // Read before the input is cleared, since clearing also empties its list of files.
    const file = input.files?.[0];
    // The same file may be chosen again.
    input.value = '';
    // A cancelled choice brings no file and changes nothing.
    if (file) await this.attach(() => fileToBase64(file));
  }

  protected onDeleteFile(): void {
    this.cashinBankTransferService.file = undefined;
    this.havePhoto = false;
    this.report('Link Clicked', { flag: 'delete bank deposit image' });
  }

  protected async onContinue(): Promise<void> {
    await this.taps.run(async () => {
      // All of the amount goes to one place and the others get '0'. A package of '50.00' from the
      // credit history gives payCredit '50.00' and voltEna '0'; from elsewhere it is the reverse.
      const whole = this.package?.package.amount.formattedValue ?? '0';
      this.cashinBankTransferService.amounts = {
        voltEna: this.validateFlow ? '0' : whole,
        kuvoMoney: '0',
        payCredit: this.validateFlow ? whole : '0',
      };
      this.report('Document Scan Succeeded', captured);
      // Gets no arguments, so the amounts have to be in the service before this call.
      await this.cashinBankTransferService.finishDeposit();
    });
  }

  protected async onSpitDeposit(): Promise<void> {
    await this.taps.run(async () => {
      this.report('Payment Split Selected');
      await this.modalsService.open({
        id: 'Cash-In-Split-Deposit-Page',
        load: () => import('./cash-in-split-deposit.page').then((m) => m.CashInSplitDepositPage),
        componentProps: { package: this.package },
      });
    });
  }

  private async attach(getPhoto: () => Promise<string>): Promise<void> {
    // Asking for the photo, compressing and storing it form one run of taps, as do continuing and
    // splitting.
    await this.taps.run(async () => {
      this.report('Document Scan Attempted', captured);
      try {
        const photo = await getPhoto();
        const image = await this.waitingService.during(() => compressImage(photo, false));
        // Compressing may have made another kind of image of it.
        const imageType = /^data:image\/([^;,]+)/.exec(image)?.[1];
        // The type is read from the data address: 'data:image/jpeg;base64,…' gives 'jpeg', and
        // anything but an image gives none. A size of exactly MAX_PHOTO_SIZE is refused too.
        // Throwing leads to the same catch as a failed prompt, so both end in one message.
        if (!imageType || getSizeOfBase64(image) >= MAX_PHOTO_SIZE) throw new Error('No image, or one too large');
        // Reached only after the checks, so a refused photo never overwrites an earlier one. The
        // spread keeps whatever else the file entry holds.
        this.cashinBankTransferService.file = { ...this.cashinBankTransferService.file, image, imageType };
        this.havePhoto = true;
      } catch (error) {
        console.warn(error);
        this.havePhoto = false;
        // The next photo needn't wait for it.
        void this.sharedService.presentToast({
          message: this.config.value?.forms.error_load_image?.label ?? 'El archivo excede el tamaño permitido',
          type: 'error',
          duration: 3000,
        });
      }
    });
  }

  private async load(): Promise<MappedModule> {
    const config = await this.cashinService.getAttachFileConfig();
    this.hashDate = formatDate(new Date(), 'YYYYMMDDHHmmss');
    return config;
  }

  private report(event: string, properties?: Record<string, unknown>): void {
    this.cashinBankTransferService.bankDepositCashInSegment(event, properties);
  }
}
