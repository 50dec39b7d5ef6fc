/*
 * Checks which result screen a payment check leads to, depending on the code in the backend's
 * answer. The service under test is the real one, while the result screens, the shared order and
 * the flow state are plain objects whose calls and values can be read afterwards. Each case runs
 * the whole method once and then looks at what was opened and what was written.
 */
import { TestBed } from '@angular/core/testing';

import { DocumentsService } from '@core/config/documents.service';
import { ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { emptyOrder } from '@journey/activation-order';
import { ActivationResultsService } from './activation-results.service';
import { PostpaidPaymentService } from './postpaid-payment.service';

/**
 * The keys are a number in one entry and texts in the others, while the cases below send the
 * opposite type for 200 and 102. A strict comparison without conversion would find neither.
 */
const outcomes = {
  response_status: [
    { key: 200, value: 'success' },
    { key: '102', value: 'processing' },
    { key: '402', value: 'error', message: 'Aún no ha pagado' },
  ],
  characteristics: [{ key: 'typeTransaction', value: 'Pospago' }],
};
const line = {
  additional_data: { formattedValue: { dui: { formattedValue: '001' }, order_date: { formattedValue: 'hoy' } } },
};

// The code "999" is in no entry, so no screen may open, yet the flow must still have been set.
it.each([
  ['200', 'showSuccess'],
  [102, 'showProcessing'],
  ['402', 'showFailed'],
  ['999', undefined],
])('a payment check that answers %s opens %s', async (message_code, screen) => {
  const results = { showSuccess: vi.fn(), showProcessing: vi.fn(), showFailed: vi.fn() };
  // A real empty order, since the failed case writes the customer's identification into it.
  const activations = { dataConfirmActivation: emptyOrder() };
  // Starts empty, so that "Pospago" at the end can only come from the characteristics.
  const engine = { transactionType: '' };
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivationResultsService, useValue: results },
      { provide: ActivationsService, useValue: activations },
      { provide: ActivationPortabilityService, useValue: engine },
      { provide: AnalyticsService, useValue: {} },
      { provide: FlowStarterService, useValue: { clear: vi.fn() } },
      { provide: DocumentsService, useValue: { view: async () => outcomes } },
    ],
  });
  const order_detail = { message_code, phone_number: '88451207', transaction_id: 'T1' };
  await TestBed.inject(PostpaidPaymentService).handleValidatePostpaidPayment(line, {
    data: { orderPaymentStatusResponse: { order_detail } },
  });
  // Compares the full list of opened screens, so a second screen opened by mistake would fail the
  // case as well.
  const opened = Object.entries(results).filter(([, open]) => open.mock.calls.length);
  expect(opened.map(([name]) => name)).toEqual(screen ? [screen] : []);
  expect(engine.transactionType).toBe('Pospago');
  // Only a failure goes through the shared order; the other screens get their facts as an
  // argument.
  if (screen === 'showFailed') {
    expect(results.showFailed.mock.calls[0][0].errorMessage).toBe('Aún no ha pagado');
    expect(activations.dataConfirmActivation.customer.identification).toBe('001');
  }
});
