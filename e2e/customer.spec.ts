/*
 * Follows a customer's data from the photo or the keyboard through the check and the registration
 * form to the order. What is entered in one step has to appear in the next, and the tests read the
 * request bodies to see in which form it left. Other cases go back over the steps, change the
 * customer or let the check answer with little, to see what is kept and what is dropped.
 * Configuration is changed before the sign-in; answers are queued before the click that needs
 * them, and are used up in the order in which they were queued.
 */
import type { Page } from '@playwright/test';

import { data, refuse } from '../backend/answers';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { FormPage } from './pages/form.page';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';

test.use(filmCamera());

const next = (page: Page) => openStep(page).locator('#btn-submitForm').getByRole('button');

test('what was read from the photographed document is filled in', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['ocr_document_scan', 'customer_identity', 'activations_customer_contact_info']);
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
  for (const side of ['Frente', 'Reverso']) {
    // The text says which side the camera is waiting for. Without it the second press could come
    // while the first photo is still being taken.
    await expect(page.getByText(`${side} del documento`)).toBeVisible();
    await page.locator('#btn-camare-preview').click();
  }
  const step = page.locator('#activations_customer_identify');
  // The field shows the number with its dashes: 0011503900012K stands as 001-150390-0012K. In
  // requests it goes without them.
  await expect(step.getByRole('textbox', { name: 'Número de cédula' })).toHaveValue('001-150390-0012K');
  await expect(step.getByRole('textbox', { name: 'Apellidos' })).toHaveValue('Téllez Obando');
  await expect(step.getByRole('textbox', { name: 'Fecha de nacimiento' })).toHaveValue('15/03/1990');
  await next(page).click();
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_contact_info');
});

test('a refused document says why and can be corrected, an unknown one goes on only where that is allowed', async ({
  page,
  world,
  signIn,
}) => {
  const { formatting } = world.document('/activations/customer-validation/configuration');
  // This entry decides whether a customer who is not found may go on. With the change the second
  // number below stays on the form and gets a message.
  formatting.find(({ key }: { key: string }) => key === 'next_step').value = '';
  arrangeFlow(world, ['customer_identity', 'activations_customer_contact_info']);
  await signIn();
  await startActivation(page);
  await identify(page, '0010512850003M');
  await expect(page.getByText('Este documento está reportado como perdido')).toBeVisible();
  await identify(page, '0012208990004B');
  await expect(page.getByText('No encontramos al cliente')).toBeVisible();
  await identify(page, '0011503900012K');
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_contact_info');

  const sent = world.calls('POST /activation/customer/validate').map(({ body }) => body);
  expect(sent).toHaveLength(3);
  // `toEqual` compares the whole body, so a field too many would fail as well. The birthday is
  // shown as 15/03/1990 and sent as 1990-03-15.
  expect(sent[2]).toEqual({
    customer: {
      nationality: 'NI',
      identification_type: 'national_id',
      identification: '0011503900012K',
      first_name: 'María José',
      surname: 'Téllez Obando',
      dob: '1990-03-15',
    },
    order: { action: 'activation', journey: 'activation' },
  });
});

test('a check that says nothing of the customer takes away nothing that was typed', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['customer_identity', 'confirmation']);
  const check = 'POST /activation/customer/validate';
  const status = { attributes: { name: { value: 'success' } } };
  // A customer without content in two shapes: a field that is null itself, and fields whose value
  // is null. Neither may overwrite what was typed.
  const nobody = { attributes: { identification: null, first_name: { value: null }, surname: { value: null } } };
  await signIn();
  await startActivation(page);
  // A refusal that comes with status 200. The app must go by the content of the answer and stay on
  // the step.
  world.next(check, refuse(200, { message: 'La consulta no está disponible' }));
  await identify(page, '0011503900012K');
  await expect(page.getByText('La consulta no está disponible')).toBeVisible();
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_identify');
  // Now the check succeeds, but the answer has no customer in it.
  world.next(check, data({ status }));
  await identify(page, '0012208990004B');
  await expect(openStep(page).getByText('001-220899-0004B')).toBeVisible();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  world.next(check, data({ status, customer: nobody }));
  await identify(page, '0011503900012K');
  await expect(openStep(page).getByText('001-150390-0012K')).toBeVisible();
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  const [{ body }] = world.calls('POST /activation/order');
  // The names are typed in one field and sent in two: María José becomes María and José. They must
  // come from the form, since the last check answered with nulls.
  expect(body.customer).toMatchObject({
    identification: '0011503900012K',
    first_name: 'María',
    second_name: 'José',
    surname: 'Téllez',
    dob: '1990-03-15',
  });
});

test('the registration opens with what is known, follows the places, checks the e-mail and reaches the order', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'activations_customer_data', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  const step = page.locator('#activations_customer_data');
  const form = new FormPage(page);
  await expect(step.getByRole('textbox', { name: 'Nombres' })).toHaveValue('María José');
  await expect(form.list('Barrio o comarca')).toContainText('Monseñor Lezcano');

  // Another department makes the places below it invalid. Managua and Monseñor Lezcano have to go,
  // and the form cannot be sent until both are chosen anew.
  await form.choose('Departamento', 'León');
  await expect(form.list('Municipio')).not.toContainText('Managua');
  await expect(form.list('Barrio o comarca')).not.toContainText('Monseñor Lezcano');
  await expect(next(page)).toBeDisabled();
  await form.choose('Municipio', 'Nagarote');
  await form.choose('Barrio o comarca', 'Jerónimo');

  const email = step.getByRole('textbox', { name: 'Correo electrónico' });
  await email.fill('ana@yopmail.com');
  // The address looks like an e-mail, so the button works, and the refusal comes after the press.
  // The button then stays disabled until the address is changed.
  await next(page).click();
  await expect(step.getByText('Este correo no recibe mensajes. Escribe otro.')).toBeVisible();
  await expect(next(page)).toBeDisabled();
  await email.fill('ana@correo.example');
  await step.getByRole('textbox', { name: 'Nombres' }).fill('María');
  await step.getByRole('textbox', { name: 'Nombres' }).blur();
  await next(page).click();

  const confirmation = page.locator('kv-confirmation');
  await confirmation.getByText('El cliente confirma').click();
  await confirmation.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  const [{ body }] = world.calls('POST /activation/order');
  // The name was shortened from María José to María, so the second name has to be sent empty. José
  // from the step before must not come back. The codes of the places build on each other: 10, then
  // 10-02, then 10-02-02.
  expect(body.customer).toMatchObject({
    identification: '0011503900012K',
    first_name: 'María',
    second_name: '',
    surname: 'Téllez',
    second_surname: 'Obando',
    email: 'ana@correo.example',
    address: {
      country: 'Nicaragua',
      city: 'Nagarote',
      state_code: '10',
      city_code: '10-02',
      neighborhood_code: '10-02-02',
    },
  });
});

// The fifth of March is a date that stays valid when day and month are swapped, so a mix-up would
// raise no error and shows only in the value. The order uses the format of the last form that had
// the birthday: 03/05/1990 after the identity step, 05/03/1990 once a registration with the day
// first has followed.
for (const { identity, registration, sent } of [
  { identity: 'mm/dd/yyyy', sent: '03/05/1990' },
  { identity: 'mm/dd/yyyy', registration: 'mm/dd/yyyy', sent: '03/05/1990' },
  { identity: 'mm/dd/yyyy', registration: 'dd/mm/yyyy', sent: '05/03/1990' },
]) {
  test(`a birthday sent as ${identity}, then ${registration ?? 'left alone'}, stays the day that was typed`, async ({
    page,
    world,
    signIn,
  }) => {
    // Without a registration its format becomes undefined, which changes nothing for the test,
    // because the flow below then leaves that form out.
    const formats = { 'customer-validation': identity, 'customer-registration-form': registration };
    for (const [name, format] of Object.entries(formats)) {
      // Some form objects may have no characteristics, hence the empty list as default.
      for (const { characteristics = [] } of world.document(`/activations/${name}/configuration`).form_objects) {
        for (const one of characteristics) if (one.key === 'format_backend') one.value = format;
      }
    }
    arrangeFlow(world, ['customer_identity', ...(registration ? ['activations_customer_data'] : []), 'confirmation']);
    await signIn();
    await startActivation(page);
    const typed = {
      'Número de cédula': '0010503900004B',
      Nombres: 'Ana',
      Apellidos: 'Paz',
      'Fecha de nacimiento': '05031990',
    };
    for (const [name, text] of Object.entries(typed)) {
      // Typed key by key as a person would do it, eight digits with the day first. The field puts
      // in the slashes, and 05031990 becomes 05/03/1990.
      await openStep(page).getByRole('textbox', { name }).pressSequentially(text);
    }
    await next(page).click();
    if (registration) {
      const step = page.locator('#activations_customer_data');
      const form = new FormPage(page);
      // The identity step sent this day as 03/05/1990. If the registration read that text with its
      // own format, it would show the third of May here.
      await expect(step.getByRole('textbox', { name: 'Fecha de nacimiento' })).toHaveValue('05/03/1990');
      const choices = { Profesión: 'Docente', Departamento: 'León', Municipio: 'Nagarote', Barrio: 'Jerónimo' };
      // The order of the entries matters: the department narrows the municipalities, and these
      // narrow the neighbourhoods.
      for (const [list, choice] of Object.entries(choices)) await form.choose(list, choice);
      await step.getByRole('textbox', { name: 'Dirección' }).fill('Del parque 1 c. al sur');
      await step.getByRole('textbox', { name: 'Dirección' }).blur();
      await next(page).click();
    }
    const confirmation = page.locator('kv-confirmation');
    // The summary shows the day first, whichever format the requests use.
    await expect(confirmation).toContainText('05/03/1990');
    await confirmation.getByText('El cliente confirma').click();
    await confirmation.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
    await expect(page.getByText('¡Línea activada!')).toBeVisible();
    expect(world.calls('POST /activation/customer/validate')[0].body.customer.dob).toBe('03/05/1990');
    expect(world.calls('POST /activation/order')[0].body.customer.dob).toBe(sent);
  });
}

test('what was typed into the registration waits for the return to it, and never for another customer', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'activations_customer_data', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  const step = page.locator('#activations_customer_data');
  const form = new FormPage(page);
  const street = step.getByRole('textbox', { name: 'Dirección' });
  const email = step.getByRole('textbox', { name: 'Correo electrónico' });
  await expect(form.list('Barrio o comarca')).toContainText('Monseñor Lezcano');
  await form.choose('Departamento', 'León');
  await form.choose('Municipio', 'Nagarote');
  await form.choose('Barrio o comarca', 'Jerónimo');
  await street.fill('Del parque 1 c. al sur');
  // Emptied on purpose. On the return the field must stay empty and not be filled again with the
  // address that is known of the customer.
  await email.fill('');
  await email.blur();

  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  // The same customer is submitted again without a change, so the registration has to open as it
  // was left.
  await next(page).click();
  await expect(street).toHaveValue('Del parque 1 c. al sur');
  await expect(email).toHaveValue('');
  for (const [list, place] of Object.entries({ Departamento: 'León', Municipio: 'Nagarote', Barrio: 'Jerónimo' })) {
    await expect(form.list(list)).toContainText(place);
  }

  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await identify(page, '0012208990004B');
  // Both customers have the same names here, so this merely waits for the form. The empty street
  // is what proves that nothing was carried over from the first one.
  await expect(step.getByRole('textbox', { name: 'Nombres' })).toHaveValue('María José');
  await expect(street).toHaveValue('');
});

test('files go out one after another, and one that fails says so and holds up nothing', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['module_activations_customer_documents_form', 'activations_customer_contact_info']);
  await signIn();
  await startActivation(page);
  for (const name of ['recibo.pdf', 'constancia.jpg', 'carta.txt']) {
    const chooser = page.waitForEvent('filechooser');
    await openStep(page).locator('kv-upload-form').last().getByRole('button').first().click();
    await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from(name) });
    await expect(openStep(page).getByText(/Documento #1/)).toBeVisible();
  }
  // The first upload is held back without an answer. While it waits, the count below can show that
  // the second file has not been sent yet.
  const first = world.next('POST /files', { hold: true });
  // Queued second, so it meets the second file. The third gets the usual answer and must go out in
  // spite of the failure before it.
  world.next('POST /files', refuse(400, { message: 'El archivo no se puede leer' }));
  await next(page).click();
  await first.arrived;
  await expect(page.getByText('Enviando los documentos')).toBeVisible();
  expect(world.calls('POST /files')).toHaveLength(1);
  first.release();
  await expect(page.getByText('El archivo no se puede leer')).toBeVisible();
  // The refused file is reported, but the flow has moved on to the next step all the same.
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_contact_info');
  const files = world.calls('POST /files').map(({ body }) => body);
  // The type comes from the ending of the file name: the three files were chosen with the same
  // MIME type, application/pdf, and still go out as pdf, jpg and txt. The names are numbered from
  // the second file on.
  expect(files.map(({ resources }) => [resources[0].name, resources[0].type])).toEqual([
    ['extra_document', 'pdf'],
    ['extra_document2', 'jpg'],
    ['extra_document3', 'txt'],
  ]);
  // A set drops duplicates, so a size of 1 means that the three files share one id.
  expect(new Set(files.map(({ request_id }) => request_id)).size).toBe(1);
});
