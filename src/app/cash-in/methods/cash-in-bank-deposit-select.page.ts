/*
 * Lets the retailer choose between transfer and deposit and then one of the operator's accounts,
 * before the receipt is photographed. Loading fills the full list of accounts and selects the
 * transfer type; choosing a type narrows that list to the options on show and clears the choice.
 * The chosen account is the very value object from the configuration, and the bank's entry is
 * found again by that identity. Type, package and bank are written to CashinBankTransferService,
 * where the next screen picks up the bank.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { MappedModule } from '@core/config/mapper-config.service';
import { copyText } from '@core/device/clipboard';
import { SharedService } from '@core/feedback/shared.service';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { IconComponent } from '@kit/icon/icon.component';
import { SelectComponent, SelectOption } from '@kit/select/select.component';
import { CashinBankTransferService, VOUCHER_ID } from '../orders/cashin-bank-transfer.service';
import { BankDepositAccount, CashinPackage, TransferType, frontendOf } from '../orders/cashin-records';
import { CashinService } from '../orders/cashin.service';
import { MethodScreen } from './method-screen';

type Account = BankDepositAccount['value'];

/**
 * One shared object, because onSelectChanged recognises it by identity when it takes it out of the
 * options.
 */
const placeholder: SelectOption = { value: '', name: 'Banco destino', icon: '' };

/** To which of the operator's accounts the money goes. */
@Component({
  selector: 'kv-cash-in-bank-deposit-select',
  imports: [IconComponent, IonButton, SelectComponent, StepFrameComponent],
  templateUrl: './cash-in-bank-deposit-select.page.html',
  styleUrl: './cash-in-bank-deposit-select.page.scss',
})
export class CashInBankDepositSelectPage extends MethodScreen implements OnInit {
  @Input() packageCashin?: CashinPackage;

  protected readonly id = 'Cash-In-Bank-Deposit-Select-Page';
  protected readonly config = new Loading(() => this.load());
  protected readonly types: { type: TransferType; action: string }[] = [
    { type: 'transfer', action: 'select_transfer' },
    { type: 'deposit', action: 'select_deposit' },
  ];
  protected typeOfTransfer: TransferType = 'transfer';
  protected options: SelectOption[] = [];
  /** The empty text while nothing is chosen. */
  protected selected: Account | '' = '';

  /**
   * The whole configured list. The options are cut from it anew at each change of type, so nothing
   * is lost by switching back and forth.
   */
  private accounts: BankDepositAccount[] = [];

  private readonly cashinBankTransferService = inject(CashinBankTransferService);
  private readonly cashinService = inject(CashinService);
  private readonly sharedService = inject(SharedService);

  ngOnInit(): void {
    void this.config.load();
  }

  protected get account(): Account | undefined {
    // Turns the empty text into undefined, so that one check tells whether an account is chosen.
    return this.selected || undefined;
  }

  protected selectType(type: TransferType): void {
    this.typeOfTransfer = type;
    // An account marked 'both' shows up under either type. Of three accounts marked transfer,
    // deposit and both, the type 'transfer' offers two, after the placeholder.
    const accounts = this.accounts.filter(({ value }) => value.type === type || value.type === 'both');
    this.options = [placeholder, ...accounts.map(({ name, value, icon }) => ({ name, value, icon }))];
    // The account chosen before may not be among the new options.
    this.selected = '';
    this.cashinBankTransferService.transactionType = type;
    this.report('Payment Account Filtered', { transaction_type: this.typeOfTransferSegment });
  }

  protected onSelectChanged(selected: unknown): void {
    // Has to come before the report, since extractBankInfo looks for this.selected.
    this.selected = selected as Account;
    this.report('Payment Accounts Selected', {
      bank_name: this.extractBankInfo()?.name,
      bank_account: this.selected.number_account,
      transaction_type: this.typeOfTransferSegment,
    });
    // Once a real account is chosen the empty entry can't be picked again; selectType brings it
    // back.
    this.options = this.options.filter((option) => option !== placeholder);
  }

  protected async onCopyAccountNumber(accountNumber: string): Promise<void> {
    this.report('Link Clicked', { flag: 'copy account number' });
    try {
      // If copying fails the method ends here, so the message that the number was copied appears
      // only when it was.
      await copyText(accountNumber);
    } catch (error) {
      console.warn(error);
      return;
    }
    await this.sharedService.presentToast({
      message: this.config.value?.forms.number_copy?.label ?? `El número ${accountNumber} ha sido copiado!`,
      type: 'success',
      showIcon: true,
      duration: 3000,
    });
  }

  protected async onContinue(): Promise<void> {
    await this.taps.run(async () => {
      // Also when an earlier screen has got its document only now.
      this.cashinBankTransferService.packageCashin = this.packageCashin;
      // Set before the next screen opens: that one builds the photo's name from this bank.
      this.cashinBankTransferService.bank = this.extractBankInfo();
      this.report('Document Scan Requested', { capture_element: 'bank deposit image' });
      await this.modalsService.open({
        id: VOUCHER_ID,
        // The next screen's input is called package, not packageCashin as here.
        load: () => import('./cash-in-attach-file.page').then((m) => m.CashInAttachFilePage),
        componentProps: { package: this.packageCashin },
      });
    });
  }

  private get typeOfTransferSegment(): string {
    // The names that the analytics events use for the two types.
    return this.typeOfTransfer === 'transfer' ? 'bank_transfer' : 'bank_deposit';
  }

  /** The very entry that was chosen: two banks may have the same number, or none. */
  private extractBankInfo(): BankDepositAccount | undefined {
    // Compares references. This works because selectType passes the value objects on as they are;
    // copying them there would leave nothing to be found.
    return this.accounts.find(({ value }) => value === this.selected);
  }

  private async load(): Promise<MappedModule> {
    const config = await this.cashinService.getBankDepositCashinConfig();
    // Without configured accounts the list is empty and only the placeholder is offered.
    this.accounts = frontendOf<BankDepositAccount[]>(config) ?? [];
    this.cashinBankTransferService.packageCashin = this.packageCashin;
    // Needs the accounts from above. It also sends a filter event, so each successful load reports
    // one, and a repeated load resets the type and the choice.
    this.selectType('transfer');
    return config;
  }

  private report(event: string, properties: Record<string, unknown>): void {
    this.cashinBankTransferService.bankDepositCashInSegment(event, properties);
  }
}
