import { Injectable } from '@angular/core';

interface SurveyContext {
  screen_name?: string;
  transaction_type?: string;
  transaction_result?: string;
  transaction_id?: string;
  payment_method?: string;
}

/** The global records of the survey script; both are missing until it runs. */
interface SurveyPage {
  orvane?: { nps?: SurveyContext };
  KAMPYLE_ONSITE_SDK?: { updatePageView?: () => void };
}

/** Tells the survey service what the retailer is doing; it decides by itself when to ask for an opinion. */
@Injectable({ providedIn: 'root' })
export class MedalliaService {
  readonly screenNames = {
    sales: 'Ventas',
    products: 'Productos',
    confirmTransaction: 'Confirmar transacción',
    successfulSale: 'Venta exitosa',
    failedSale: 'Venta fallida',
    reports: 'Reportes',
    account: 'Cuenta',
  } as const;

  private readonly page = globalThis as SurveyPage;

  setScreenName(screenName: string): void {
    this.setContext({ screen_name: screenName });
    this.updatePageView();
  }

  setTransactionData(type: string | undefined, result: string, id: string | undefined): void {
    this.setContext({
      transaction_type: type,
      transaction_result: result,
      transaction_id: id,
      payment_method: 'BALANCE',
    });
  }

  clearTransactionData(): void {
    this.setContext({
      transaction_type: undefined,
      transaction_result: undefined,
      transaction_id: undefined,
      payment_method: undefined,
    });
  }

  updatePageView(): void {
    this.page.KAMPYLE_ONSITE_SDK?.updatePageView?.();
  }

  private setContext(context: SurveyContext): void {
    if (this.page.orvane?.nps) Object.assign(this.page.orvane.nps, context);
  }
}
