/*
 * Drives activations through the browser while `world` answers as the backend, to check which
 * steps open, which are skipped and when a customer is turned away. A test that needs another
 * setup first edits the configuration documents in `world` or arranges the flow, and only then
 * signs in and starts, so that the app reads the changed documents. One-off answers are queued
 * before the click that asks for them. Afterwards the recorded calls and the accepted orders show
 * what the app really sent, and how often.
 */
import type { Page } from '@playwright/test';

import { refuse } from '../backend/answers';
import { ordersOf } from '../backend/areas/activations';
import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { isOpen, photographDocument, proveLine, sign, submit, submitAgain, typeCode } from './pages/identity';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test.use(filmCamera());

/**
 * Looks for the button within the open step, so a 'Volver' elsewhere on the page is neither
 * clicked nor counted as a second match.
 */
const back = (page: Page) => openStep(page).getByRole('button', { name: 'Volver' }).click();
/**
 * Gives the entry found in the list itself, not a copy, so an Object.assign on it changes the
 * object that world.document returned. An unknown name gives undefined, on which Object.assign
 * throws, so a renamed entry stops the test instead of silently leaving the form as it was.
 */
const part = (world: World, document: string, name: string) =>
  world
    .document(`/activations/${document}/configuration`)
    .form_objects.find((one: { name: string }) => one.name === name);

test('a prepaid line is proved by its code, skips the questions about it and is registered', async ({
  page,
  world,
  signIn,
}) => {
  // Its mask counts all the same.
  world.document('/otp/kuvo/configuration').form_objects.find(({ name }: { name: string }) => name === 'line').show =
    false;
  await signIn();
  await startActivation(page, 'Registrar una línea');
  // The number goes in as eight bare digits and is shown as 8845-1209 from here on. The order must
  // carry the bare digits again, which the expectation on 'pin' at the end checks.
  await openStep(page).getByRole('textbox', { name: 'Número del cliente' }).fill('88451209');
  await submit(page).click();
  await expect(openStep(page).getByText('8845-1209')).toBeVisible();
  await typeCode(page, '000000');
  await submit(page).click();
  await expect(page.getByText('El código no es correcto o ya venció')).toBeVisible();
  // The code that passes is the last six digits of the number: 88451209 gives 451209. A test with
  // another line has to derive its code in the same way.
  await typeCode(page, '451209');
  await submit(page).click();
  await isOpen(page, 'ocr_document_validation');
  // The step that skipped itself isn't on the way back either, and what was proved still is.
  await back(page);
  await isOpen(page, 'otp_validation');
  // Goes on without typing a code. That this asks the backend for nothing shows in the count of
  // calls further down.
  await submitAgain(page, 'ocr_document_validation');
  await back(page);
  await isOpen(page, 'otp_validation');
  // Another code is checked.
  await typeCode(page, '111111');
  await submit(page).click();
  // The three calls are for 000000, 451209 and 111111; the submit in between, with the code
  // already proved, must not add a fourth. The count is polled because the click returns before
  // the request has to be recorded.
  await expect.poll(() => world.calls('GET /activation/customer/otp').length).toBe(3);
  await isOpen(page, 'otp_validation');
  await openStep(page).getByRole('button', { name: 'Enviar otro código' }).click();
  // The wrong code took away the earlier proof, so the line is proved afresh before the journey
  // can reach the document.
  await proveLine(page, '88451209');

  await photographDocument(page);
  await submit(page).click();
  await isOpen(page, 'activations_customer_data');
  // Nothing is filled in on this form, so it must be valid as it opens.
  await submit(page).click();
  await isOpen(page, 'activations_detail');
  await expect(openStep(page).getByText('8845-1209')).toBeVisible();
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR REGISTRO' }).click();
  await expect(page.getByText('¡Línea registrada!')).toBeVisible();
  await expect(openStep(page).getByText('8845-1209')).toBeVisible();
  // The accepted orders are read once, without retrying, so this has to come after the result
  // screen has appeared.
  const [{ order }] = ordersOf(world).accepted;
  // This test never types the identity number, so its presence here shows that it was carried into
  // the order from the earlier steps.
  expect(order.customer.identification).toBe('0011503900012K');
  // Other parameters may stand beside these two, and in any order; only the two pairs themselves
  // have to match exactly.
  expect(order.activation[0].resources[0].parameters).toEqual(
    expect.arrayContaining([
      { name: 'pin', value: '88451209' },
      { name: 'customer_document_plan', value: '0011503900012K' },
    ]),
  );
});

test('a line goes from prepaid to a plan, with the coupon that the customer took', async ({ page, world, signIn }) => {
  await signIn();
  await startActivation(page, 'Pasar de prepago a pospago');
  await proveLine(page, '88451207');
  await expect(page.getByText('Descuento en esta compra: C$50.00')).toBeVisible();
  await page.getByRole('button', { name: 'Usar el cupón' }).click();
  // The proved number is carried into the form, already masked, so the test adds nothing but the
  // identity number.
  await expect(openStep(page).getByRole('textbox', { name: 'Número de la línea' })).toHaveValue('8845-1207');
  await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill('0011503900012K');
  await submit(page).click();
  await photographDocument(page);
  await submit(page).click();

  // The detail is opened first and the plan chosen afterwards. Both lookups filter by the plan's
  // name, because a page with several cards would otherwise give several matches and Playwright
  // refuses to click then.
  await page
    .locator('kv-plan-card')
    .filter({ hasText: 'Plan 40 GB' })
    .getByRole('button', { name: 'Detalle del plan' })
    .click();
  await page.locator('kv-plan-card').filter({ hasText: 'Plan 40 GB' }).getByText('Elegir plan').click();
  await expect(page.getByText('Firma aquí con el dedo')).toBeVisible();
  await sign(page);

  await isOpen(page, 'activations_detail');
  await expect(openStep(page).getByText('CUPON-50')).toBeVisible();
  // all() takes the checkboxes that exist at that moment and doesn't wait for any. The coupon
  // expected just above makes sure that the screen is there; without that wait the list could be
  // empty and nothing would be ticked.
  for (const tick of await openStep(page).locator('ion-checkbox').all()) await tick.click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR' }).click();
  await expect(page.getByText('¡Ya es pospago!')).toBeVisible();
  // The order holds the bare digits, although the form showed 8845-1207.
  expect(ordersOf(world).accepted[0].msisdn).toBe('88451207');
});

// The line is proved without trouble and refused for what it is, so the way out is the button to
// the start, after which no modal may be left open.
test('a line with a plan ends the activation', async ({ page, signIn }) => {
  await signIn();
  await startActivation(page, 'Registrar una línea');
  await proveLine(page, '88451200');
  await expect(page.getByText('No se puede seguir con esta línea')).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('both line checks skip the form once, and none does after a refusal', async ({ page, world, signIn }) => {
  // Shows the entries and empties their lists of flows, so that both line checks, the jump over
  // the form and the request for coupons take part in the one flow arranged below.
  for (const name of ['validate_prepaid_line', 'validate_kuvo_line', 'jump_form', 'send_request_coupons_api']) {
    Object.assign(part(world, 'customer-prevalidation', name), { show: true, apply_to_flows: [] });
  }
  arrangeFlow(world, ['otp_request', 'prevalidation_customer_identity', 'customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'Número del cliente' }).fill('88451207');
  await submit(page).click();
  await page.getByRole('button', { name: 'Ahora no' }).click();
  // Exactly one identity screen may be there. Were the jump made once for each of the two checks,
  // it would go past this step or open something twice; were it not made, the form expected to be
  // absent on the next line would show.
  await expect(page.locator('#activations_customer_identify')).toHaveCount(1);
  await expect(page.locator('#prevalidation_customer_identity')).toHaveCount(0);
  await back(page);
  await isOpen(page, 'otp_request');

  // Queued only now, after the first submit has gone through, so that the refusal meets one of the
  // checks of the second submit while the other gets its usual answer.
  world.next('POST /activation/customer/contract', refuse(409, { message: 'Línea suspendida' }));
  // Kept for its `arrived` promise, which tells when the coupons have been asked for.
  const coupons = world.next('GET /activations/coupons', {});
  await submit(page).click();
  await expect(page.getByText('No se puede seguir con esta línea')).toBeVisible();
  // The checks for absence below pass as soon as nothing is there. Waiting for the coupons first
  // keeps them from passing before the coupon request was even made.
  await coupons.arrived;
  // Two submits with two line checks each make four calls, so the refusal of one check doesn't
  // stop the other from being sent.
  expect(world.calls('POST /activation/customer/contract')).toHaveLength(4);
  await expect(page.locator('#activations_customer_identify, #alert-sheet-coupons')).toHaveCount(0);
});

test('an answer of the backend takes steps out of the journey', async ({ page, world, signIn }) => {
  // Each skip_component_in_flow entry names one step by its label. With both taken out, the flow
  // of four steps arranged below goes from the form straight to the confirmation.
  Object.assign(part(world, 'customer-prevalidation', 'validate_success_error_response_MFS'), {
    show: true,
    attributes: [
      {
        name: 'validate_success_response',
        show: true,
        label: 'Completed',
        attributes: [
          { name: 'skip_component_in_flow', label: 'customer_identity' },
          { name: 'skip_component_in_flow', label: 'security_questions' },
        ],
      },
    ],
  });
  arrangeFlow(world, ['prevalidation_customer_identity', 'customer_identity', 'security_questions', 'confirmation']);
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'Número de la línea' }).fill('88451209');
  await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill('0011503900012K');
  await submit(page).click();
  await isOpen(page, 'activations_detail');

  // The answer was about this customer only.
  await back(page);
  // Changing the identity number alone must bring the skipped steps back: the second customer
  // lands on customer_identity, which the first one never saw.
  await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill('0012208990004B');
  await submit(page).click();
  await isOpen(page, 'activations_customer_identify');
});

test('only right answers to the security questions let the customer go on', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['prevalidation_customer_identity', 'security_questions', 'confirmation']);
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'Número de la línea' }).fill('88451209');
  // Nobody whom the operator knows: the others go on without questions.
  await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill('0012208990004B');
  await submit(page).click();
  await expect(page.getByText('Solo el dueño del 8845-1209')).toBeVisible();
  await page.getByRole('button', { name: 'EMPEZAR' }).click();

  const question = (text: string) => openStep(page).getByText(text);
  // The match is exact so that a short option can't also hit a longer text containing it, and it
  // is narrowed to visible elements because the same text may exist in a question that isn't
  // showing. One call answers one question and submits it.
  const answer = async (text: string) => {
    await openStep(page).getByText(text, { exact: true }).locator('visible=true').click();
    await submit(page).click();
  };
  await expect(question('Pregunta 1 de 3')).toBeVisible();
  await answer('C$ 50');
  await expect(question('Pregunta 2 de 3')).toBeVisible();
  // Escape goes back by one question and doesn't close the step. The first answer, C$ 50, is then
  // replaced by C$ 100.
  await page.keyboard.press('Escape');
  await expect(question('Pregunta 1 de 3')).toBeVisible();
  await answer('C$ 100');
  await answer('2017');
  await expect(question('Pregunta 3 de 3')).toBeVisible();
  await answer('Internet 7 días');
  await isOpen(page, 'activations_detail');
  // Comparing the whole list proves that there was a single call with all three answers, and that
  // the replaced C$ 50 was never sent. The amount travels without its currency sign: 'C$ 100'
  // becomes '100'.
  expect(world.calls('POST /activation/customer/recovery-answer').map(({ body }) => body)).toEqual([
    {
      answers: [
        { questionkey: 'last_topup', answer: '100' },
        { questionkey: 'since', answer: '2017' },
        { questionkey: 'last_package', answer: 'Internet 7 días' },
      ],
      msisdn: '88451209',
    },
  ]);

  // Right answers stay right on the way back; a new set of questions with a wrong answer ends it all.
  await back(page);
  await isOpen(page, 'security_questions');
  await submitAgain(page, 'activations_detail');
  // Four times back: one leaves the detail for question 3, two more reach question 1, and the last
  // gets out to the form.
  await back(page);
  await back(page);
  await back(page);
  await back(page);
  await isOpen(page, 'prevalidation_customer_identity');
  await submit(page).click();
  await page.getByRole('button', { name: 'EMPEZAR' }).click();
  await answer('C$ 1,500');
  await answer('2012');
  await answer('Ninguno');
  await expect(page.getByText('Las respuestas no son correctas')).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Takes the second recorded call. Had the unchanged answers been posted again on the way
  // forward, that call would hold '100' and the next expectation would fail.
  const [, { body }] = world.calls('POST /activation/customer/recovery-answer');
  // The currency sign is dropped but the thousands separator stays, so the value is text and not a
  // plain number.
  expect(body.answers[0].answer).toBe('1,500');
});

test.describe('in a development build', () => {
  // Holds for the tests of this describe block only; the ones above keep the fixture's own
  // setting.
  test.use({ production: false });

  test('an identity is tested by a code, the document and a face', async ({ page, world, signIn }) => {
    await signIn();
    await page.goto('/kit/identity-test');
    // An answer without any flows, queued before the click that asks for them, makes the first try
    // fail. The retry then gets the usual answer, with the numbers to choose from.
    world.next('GET /customer-identity/get-flows', { status: 200, body: { response: {} } });
    await page.getByText('Probar la identidad').click();
    await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
    await page.getByText('****-0331').click();
    await page.getByRole('button', { name: 'Enviar código' }).click();
    // Back from the code leads to the numbers, not out of the test.
    await expect(page.getByRole('textbox', { name: 'Código' })).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(page.getByText('No tiene ninguno de estos números')).toBeVisible();
    await page.getByText('****-1207').click();
    await page.getByRole('button', { name: 'Enviar código' }).click();
    await page.getByRole('textbox', { name: 'Código' }).fill('000000');
    await page.getByText('El cliente acepta').click();
    await page.getByRole('button', { name: 'Confirmar' }).click();
    await expect(page.getByText('El código no es correcto')).toBeVisible();
    // The consent was ticked before the wrong code and isn't ticked again, so it has to survive a
    // failed try. The code again ends in the digits of the chosen number, 1207.
    await page.getByRole('textbox', { name: 'Código' }).fill('451207');
    await page.getByRole('button', { name: 'Confirmar' }).click();
    await isOpen(page, 'ocr_document_validation');
    await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
    for (const side of ['Frente del documento', 'Reverso del documento']) {
      // The same button takes both photos. Waiting for the text of each side keeps the second
      // click from falling while the first side is still being taken.
      await expect(page.getByText(side)).toBeVisible();
      await page.locator('#btn-camare-preview').click();
    }
    await isOpen(page, 'activations_ocr_profile_picture');
    await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
    await page.locator('#btn-camare-preview').click();
    await expect(page.getByLabel('Resultado')).toHaveText('true');
    const photos = world.calls('POST /activations/ocr/validations/document').map(({ body }) => body.request_id);
    // Checks two things at once: there were three calls, for the two sides and the face, and they
    // share the request_id of the first.
    expect(photos).toEqual(Array(3).fill(photos[0]));
  });
});
