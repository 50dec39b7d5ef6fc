/*
 * Runs the identity document step against fakes and checks how it compares numbers, runs out of
 * attempts, keeps what was read and words its request. The helper photographs sets up the fakes,
 * loads the configuration, taps the button once and returns the fakes for inspection. Each entry
 * in its list of numbers is one photo, so a list of two covers front and back, or two tries at the
 * front.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { SharedService } from '@core/feedback/shared.service';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { CameraPreviewService } from '@kit/camera/camera-preview.service';
import { OcrDocumentScanPage } from './ocr-document-scan.page';

const photo = 'data:image/jpeg;base64,AAAA';

/** The step of a customer whose number has been typed, with the number that each photo shows. */
async function photographs(typed: string, numbers: string[], { limit = '9', replace = false } = {}) {
  const rule = (key: string) => ({ show: true, characteristics: [{ key, value: limit }] });
  const overlay = { present: vi.fn(), dismiss: vi.fn(), remove: vi.fn(), style: {} };
  // A copy, since validate shifts one number off per photo and the caller's list must stay whole.
  // Once it is empty the fake camera returns no photo, which stops the step instead of looping on.
  const left = [...numbers];
  const shared = { createLoadingPrimary: async () => overlay, presentFailure: vi.fn(), journey: '' };
  const engine = {
    currentUserDocument: typed,
    typeDocument: 'passport',
    nationality: 'EX',
    handleComponentsInFlow: vi.fn(),
  };
  const modals = { closeAll: vi.fn(), open: vi.fn() };
  const ocr = {
    ensureRequestId: () => '',
    dataPreloadedCustomer: { data: [] as unknown[], validate: false },
    validate: vi.fn(async (_: object) => ({ data: [{ key: 'identification', value: left.shift() }] })),
    // The formatting has no retryManualEntry, so a side that runs out leads to the failure page
    // and not on to the next step.
    getConfig: async () => ({
      forms: {
        documentScanFront: rule('ocr_retries_scan_front'),
        documentScanBack: rule('ocr_retries_scan_back'),
        errorDocumentMessage: { label: 'Otro documento' },
        replaceIndetication: { show: replace },
      },
      actions: {},
      formatting: { ocrRetriesScanFront: { value: limit }, ocrRetriesScanBack: { value: limit } },
      dataObjects: {
        select_nationality_types: [
          { value: 'EX', identification_type: [{ value: 'passport', ocr_validation_type: 'passport_validation' }] },
        ],
      },
    }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivationPortabilityService, useValue: engine },
      {
        provide: AnalyticsService,
        useValue: { currentPropertiesActivation: () => ({}), track: vi.fn(), pageOrScreen: vi.fn() },
      },
      { provide: CameraPreviewService, useValue: { open: async () => (left.length ? photo : undefined) } },
      { provide: ModalController, useValue: {} },
      { provide: ModalsService, useValue: modals },
      { provide: OcrDocumentScanService, useValue: ocr },
      { provide: SharedService, useValue: shared },
    ],
  });
  // The tests call the page's methods directly, so its template and child components are left out.
  TestBed.overrideComponent(OcrDocumentScanPage, { set: { template: '', imports: [] } });
  const page = TestBed.createComponent(OcrDocumentScanPage).componentInstance;
  // The step reads config.value without a check as soon as the button is tapped, so the load has
  // to finish first.
  await page.config.load();
  // One tap is enough: photograph awaits each retake and the other side, so everything has
  // happened when this resolves.
  await page.onClickTakePhotoFront();
  return { shared, engine, modals, ocr };
}

// In the first row both sides reduce to n12-a, the same as the typed number. In the other two rows
// one of the numbers is empty, which counts as no contradiction.
it.each([
  ['with other accents and case', 'Ñ12-a', ['n12-Á', 'N12-A']],
  ['that could not be read', '123', ['', '']],
  ['while none was typed', '', ['123', '123']],
])('takes a number %s for the same', async (_, typed, numbers) => {
  const { shared, engine } = await photographs(typed, numbers);
  expect(shared.presentFailure).not.toHaveBeenCalled();
  expect(engine.handleComponentsInFlow).toHaveBeenCalledTimes(1);
});

it('asks again for a photo of another document, and at last ends the journey by its own message', async () => {
  // Hyphens are not ignored, so 12-3 differs from 123. The first mismatch raises the count to 2,
  // and 2 >= 2 shows the message. The second raises it to 3, so no message comes and the side is
  // given up as a mismatch.
  const { shared, engine, modals } = await photographs('123', ['12-3', '124'], { limit: '2' });
  expect(shared.presentFailure.mock.calls.map(([message]) => message)).toEqual(['Otro documento']);
  expect(engine.handleComponentsInFlow).not.toHaveBeenCalled();
  expect(modals.closeAll).toHaveBeenCalledTimes(1);
  expect(modals.open.mock.lastCall![0].componentProps).toMatchObject({ indentificationMatch: true });
});

it.each([
  [false, 'front'],
  [true, 'back'],
])('keeps the number of one side; replacing it: %s', async (replace, number) => {
  // No number is typed, so front and back may differ and both are accepted. Only the merge then
  // decides which of the two stays.
  const { ocr } = await photographs('', ['front', 'back'], { replace });
  expect(ocr.dataPreloadedCustomer).toEqual({ data: [{ key: 'identification', value: number }], validate: true });
});

it("asks for the check of the customer's kind of document", async () => {
  const { ocr } = await photographs('', ['1', '1']);
  // The first call is the front's. EX and passport select the configured check; the entry has no
  // ocr_document_type, so the type falls back to national_id, and the nationality is added because
  // the check isn't the national one.
  expect(ocr.validate.mock.calls[0][0]).toMatchObject({
    validation_type: 'passport_validation',
    resources: [{ type: 'national_id', nationality: 'EX' }],
  });
});
