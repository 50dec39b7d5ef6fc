import { ModalsService } from '@core/modals/modals.service';
import { CashinConfirmation } from './cashin-records';

export const CONFIRMATION_ID = 'Cash-In-Payment-Confirm-Page';

/** The last step of every road but the QR code's. Take `OneAtATime` before: two taps must not open it twice. */
export async function openConfirmation(modalsService: ModalsService, confirmation: CashinConfirmation): Promise<void> {
  await modalsService.open({
    id: CONFIRMATION_ID,
    load: () => import('./cash-in-payment-confirm.page').then((m) => m.CashInPaymentConfirmPage),
    componentProps: { ...confirmation },
  });
}
