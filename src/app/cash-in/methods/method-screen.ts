import { Directive, inject } from '@angular/core';

import { ConfigAction } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { priceIn } from '@kit/result/amounts';
import { CashInExitService } from '../orders/cash-in-exit.service';

/** What the screens of the payment methods share: each shows its document's texts and lies above the menu. */
@Directive()
export abstract class MethodScreen {
  protected abstract readonly id: string;
  protected abstract readonly config: Loading<MappedModule>;

  protected readonly cashInExitService = inject(CashInExitService);
  protected readonly modalsService = inject(ModalsService);
  protected readonly taps = new ScreenTaps();

  /** The label of a form object that is shown. */
  protected text(name: string): string | undefined {
    const form = this.config.value?.forms[name];
    return form?.show ? form.label : undefined;
  }

  protected action(name: string): ConfigAction | undefined {
    const action = this.config.value?.actions[name];
    return action?.show ? action : undefined;
  }

  protected formatting(key: string): string {
    return this.config.value?.formatting[key]?.value ?? '';
  }

  protected get currency(): string {
    return this.formatting('display_currency');
  }

  /** For display, with a blank after the currency. */
  protected price(amount: unknown): string {
    const { display_currency, ...separators } = this.config.value?.formatting ?? {};
    return `${display_currency?.value ?? ''} ${priceIn(separators)(amount)}`;
  }

  protected onBackButton(): void {
    void this.cashInExitService.close(this.id);
  }
}
