/*
 * Checks how the choices kept in the deposit service become its payment data, with the fields
 * filled by hand instead of by the screens.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { CashinBankTransferService } from './cashin-bank-transfer.service';

describe('the order of a bank deposit', () => {
  it('names what was chosen, one way of contact, and credits only when they are repaid', () => {
    // The service injects its collaborators as it is created, so what they depend on must be
    // provided too.
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideIonicAngular()] });
    const service = TestBed.inject(CashinBankTransferService);
    const amount = { value: 1000, formattedValue: '1,000.00' };
    const [phone, email] = ['88451207', 'tienda@ejemplo.com'];
    Object.assign(service, {
      packageCashin: { package: { amount } },
      transactionType: 'deposit',
      bank: { name: 'Banco', value: { number_account: '100', ruc: 'J03', business_name: 'Operador' } },
      file: { image: 'data:image/png;base64,AA', imageType: 'png' },
      amounts: { voltEna: '900.50', kuvoMoney: '99.50', payCredit: '0' },
    });
    // Compares the whole object, so a stray contactEmail or creditsToPayment would fail it. The
    // split is renamed on the way: voltEna 900.50 arrives as voltAnza, and payCredit as credit.
    expect(service.createPaymentDataInfo({ type: 'phone', fields: { phone, email: '' } })).toEqual({
      paymentMethod: 'bank_deposit',
      transactionType: 'deposit',
      amountTransferred: '1,000.00',
      infoClient: { contactMethod: 'phone', contactNumber: phone },
      infoBank: { bankName: 'Banco', accountNumber: '100', businessName: 'Operador', taxIdentificationNumber: 'J03' },
      paymentDetails: { kuvoMoney: '99.50', voltAnza: '900.50', credit: '0' },
      resources: [{ image_type: 'png', image: 'data:image/png;base64,AA' }],
    });

    // Only this origin adds creditsToPayment. No credit was chosen, so the list is there but
    // empty.
    service.packageCashin = { package: { amount, origin: 'CREDIT_HISTORY' } };
    expect(service.createPaymentDataInfo({ type: 'email', fields: { phone: '', email } })).toMatchObject({
      infoClient: { contactMethod: 'email', contactEmail: email },
      creditsToPayment: [],
    });
  });
});
