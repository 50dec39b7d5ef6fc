/*
 * Drives the app's forms in a browser against a backend whose documents a test can rewrite. In a
 * document, form_objects describes the fields, dataObjects their choices and customer the values
 * already read from an identity document. Tests change it before they call `open`, which signs in,
 * loads the form and hands back a `FormPage`. Through that they fill fields, submit, and compare
 * the data sent with what the fields showed. The submit button is watched along the way, since its
 * state tells whether the form counts as complete.
 */
import type { Page } from '@playwright/test';

import type { World } from '../backend/world';
import { expect, test as base } from './fixtures';
import { FormPage } from './pages/form.page';

/**
 * `open` takes the name of a document and resolves once the first ion-input is on the page, so a
 * test can fill fields at once. A form without such an input would wait here until the timeout.
 */
const test = base.extend<{ open: (document?: string) => Promise<FormPage> }>({
  open: ({ page, signIn }, use) =>
    use(async (document = 'customer') => {
      // Signing in navigates by itself and waits for the screen that follows, so the form's
      // address has to come after it.
      await signIn();
      await page.goto(`/kit/forms?document=${document}`);
      await page.locator('ion-input').first().waitFor();
      return new FormPage(page);
    }),
});

// The page that shows forms by themselves is in development builds only.
test.use({ production: false });

/**
 * Fills enough for a Prepago customer but leaves the conditions unaccepted, so the form stays
 * incomplete until `acceptConditions` runs. The optional e-mail and neighbourhood are left alone.
 */
async function fillCustomer(form: FormPage): Promise<void> {
  await form.field('Número de cédula').fill('0011503900001A');
  await form.field('Nombres').fill('María José');
  await form.field('Apellidos').fill('Téllez Ruiz');
  // The digits are typed one by one and the field puts in the separators itself: 15031990 is later
  // sent as 1990-03-15.
  await form.field('Fecha de nacimiento').pressSequentially('15031990');
  // The department has to come before the municipality, because choosing another department clears
  // the municipality.
  await form.choose('Departamento', 'Managua');
  await form.choose('Municipio', 'Tipitapa');
  await form.choose('Tipo de plan', 'Prepago');
  await form.field('Teléfono de contacto').pressSequentially('88881234');
}

/**
 * Widens the dates allowed for the installation visit so that they cover the whole current month,
 * whichever day the tests run. It changes the world's document in place, so it has to run before
 * the form is opened.
 */
function allowVisitsAllMonth(world: World): void {
  const fields: { name: string; characteristics: { key: string; value: string }[] }[] =
    world.document('/kit/customer/configuration').form_objects;
  const visit = fields.find(({ name }) => name === 'installation');
  // Without a field of that name the loop has nothing to go through, and the document stays as it
  // was.
  for (const characteristic of visit?.characteristics ?? [])
    if (/_date$/.test(characteristic.key)) characteristic.value = '60 days';
}

const acceptConditions = (page: Page) => page.getByLabel('El cliente acepta').check();

test('fills in a customer and sends what the backend expects', async ({ open, page }) => {
  const form = await open();
  await expect(page.getByRole('heading')).toHaveText([
    'Datos del cliente',
    'Documento',
    'Contacto',
    'Dirección',
    'Plan',
  ]);
  await expect(form.list('Tipo de documento')).toContainText('Cédula de identidad');
  await fillCustomer(form);
  // Everything but the acceptance is filled in here, so this shows that the tick alone holds the
  // form back.
  await expect(form.submit).toBeDisabled();
  await acceptConditions(page);
  await form.submit.click();

  const { dataForm, object, outputObject, manualInputOCR } = await form.submitted();
  // The whole object is compared, so a surplus field fails as well. Choices are sent by code, not
  // by label: Tipitapa becomes TI and Prepago the number 1. The department is the exception that
  // also sends its label, as department_name.
  expect(dataForm).toEqual({
    document_type: 'CED',
    id_number: '0011503900001A',
    first_name: 'María José',
    last_name: 'Téllez Ruiz',
    birth_date: '1990-03-15',
    phone: '88881234',
    department: 'managua',
    department_name: 'Managua',
    municipality: 'TI',
    plan_type: 1,
    billing_cycle: '',
  });
  expect(object).toEqual({ customer: { name: { first: 'María José', last: 'Téllez Ruiz' } } });
  expect(outputObject).toEqual([
    { key: 'first_name', value: 'customer' },
    { key: 'last_name', value: 'customer' },
  ]);
  // True because the values were typed. The test with a read document expects false as long as
  // nothing is corrected.
  expect(manualInputOCR).toBe(true);
});

test('says what is wrong, and takes the last digit and the last word at once', async ({ open, page }) => {
  const form = await open();
  await form.field('Correo electrónico').fill('maria@');
  await form.field('Teléfono de contacto').pressSequentially('8888');
  // Moves the focus out of the phone field, so that both messages are checked on fields that have
  // been left.
  await form.field('Nombres').click();
  await expect(page.getByText('Revisa el correo: falta una parte')).toBeVisible();
  await expect(page.getByText('El número tiene 8 dígitos')).toBeVisible();
  await form.field('Correo electrónico').fill('maria@correo.com');
  // `fillCustomer` types the phone number key by key, which adds to what the field holds, so the
  // four digits from above have to be gone by then.
  await form.field('Teléfono de contacto').fill('');

  await fillCustomer(form);
  await acceptConditions(page);
  await form.field('Teléfono de contacto').fill('');
  await form.field('Nombres').click();
  await expect(form.submit).toBeDisabled();
  // Seven of the eight digits: one short of a valid number.
  await form.field('Teléfono de contacto').pressSequentially('8777123');
  await expect(form.submit).toBeDisabled();
  // The eighth digit goes in without leaving the field. The button has to wake up on the keystroke
  // itself, not when the focus moves on, hence the check that the field is still focused.
  await page.keyboard.type('4');
  await expect(form.field('Teléfono de contacto')).toBeFocused();
  await expect(form.submit).toBeEnabled();

  await form.field('Nombres').fill('Ana');
  // Enter follows the new name directly, so the submission has to include a value whose field was
  // not left first.
  await page.keyboard.press('Enter');
  expect((await form.submitted()).dataForm).toMatchObject({ first_name: 'Ana', phone: '87771234' });
  // Gives a second submission the time to show up; without the pause the count of one could be
  // read too early.
  await page.waitForTimeout(300);
  await expect(page.getByText('Envíos: 1', { exact: true })).toBeVisible();
});

test('"Go" on an incomplete form leads to what is missing', async ({ open, page }) => {
  const form = await open();
  await form.field('Nombres').fill('Ana');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Escribe el número de cédula')).toBeVisible();
  // Several fields are missing at this point, and the focus has to land on the id number.
  await expect(form.field('Número de cédula')).toBeFocused();
});

test('keeps corrections of what was read from a document', async ({ open, page, world }) => {
  // The values come as a document reader might give them, not as the backend wants them back. The
  // id loses its hyphens (001-150390-0001A is sent as 0011503900001A) and the date 15/03/1990
  // turns into 1990-03-15. NA is a municipality's code, shown as Nagarote because the department
  // is leon.
  world.document('/kit/customer/configuration').customer = {
    validate: true,
    data: [
      { key: 'id_number', value: '001-150390-0001A' },
      { key: 'first_name', value: 'MARIA' },
      { key: 'last_name', value: 'TELLEZ' },
      { key: 'birth_date', value: '15/03/1990' },
      { key: 'department', value: 'leon' },
      { key: 'municipality', value: 'NA' },
      { key: 'plan_type', value: '1' },
      { key: 'phone', value: '88881234' },
    ],
  };
  const form = await open();
  await expect(form.field('Número de cédula')).toHaveValue('001-150390-0001A');
  // An id that was read is locked. Choosing another type of document further down brings an id
  // field that can be edited.
  await expect(form.field('Número de cédula')).toBeDisabled();
  await expect(form.list('Municipio')).toContainText('Nagarote');
  await acceptConditions(page);
  await form.submit.click();
  const first = await form.submitted();
  // Nothing was changed by hand so far, so the values still count as read; the corrections below
  // turn this to true.
  expect(first.manualInputOCR).toBe(false);
  expect(first.dataForm).toMatchObject({ id_number: '0011503900001A', birth_date: '1990-03-15', municipality: 'NA' });

  await form.field('Nombres').fill('María');
  await form.choose('Tipo de documento', 'Pasaporte');
  await expect(form.field('Número de pasaporte')).toBeEnabled();
  // The change of document type replaces the id field but must keep the correction already made to
  // the name.
  await expect(form.field('Nombres')).toHaveValue('María');
  await form.field('Número de pasaporte').fill('C01234567');
  // The button is still grey: the tap leaves the field, and submits all the same.
  await expect(form.submit).toBeDisabled();
  await form.openKeyboard();
  await form.tapSubmit();
  const second = await form.submitted(2);
  expect(second.manualInputOCR).toBe(true);
  expect(second.dataForm).toMatchObject({ document_type: 'PAS', id_number: 'C01234567', first_name: 'María' });
});

test('what a document gave and no field can show whole is neither shown nor sent', async ({ open, page, world }) => {
  const document = world.document('/kit/customer/configuration');
  const names = ['document_type', 'phone', 'birth_date', 'department', 'plan_type', 'first_name'];
  document.form_objects = document.form_objects.filter(({ name }: { name: string }) => names.includes(name));
  // With nothing required, fields that stay without a value can't block the submission, and the
  // test sees what is sent for them.
  for (const { characteristics } of document.form_objects)
    for (const one of characteristics) if (one.key === 'required') one.value = false;
  // Two values fit and two don't. The date is cut at its time and the plan matches a choice, but
  // the phone has 11 digits where the field takes 8, and no department has the code XX.
  const data = Object.entries({
    phone: '50588881234',
    birth_date: '1990-03-15T00:00:00',
    department: 'XX',
    plan_type: '1',
  });
  document.customer = { validate: true, data: data.map(([key, value]) => ({ key, value })) };
  const form = await open();
  await expect(form.field('Fecha de nacimiento')).toHaveValue('15/03/1990');
  await expect(form.field('Teléfono de contacto')).toHaveValue('');
  await expect(form.list('Departamento')).toContainText('Departamento');
  await expect(form.list('Tipo de plan')).toContainText('Prepago');
  // Two quick clicks have to count as one submission, which the counter at the end confirms.
  await form.submit.dblclick();
  // Phone and first name are missing altogether, while department keeps its key even though its
  // value was dropped.
  expect((await form.submitted()).dataForm).toEqual({
    document_type: 'CED',
    birth_date: '1990-03-15',
    department: '',
    plan_type: 1,
  });
  await expect(page.getByText('Envíos: 1', { exact: true })).toBeVisible();
});

test('fields that depend on a choice come empty, and go without a trace', async ({ open, page, world }) => {
  allowVisitsAllMonth(world);
  const form = await open();
  await fillCustomer(form);
  await acceptConditions(page);
  await expect(form.submit).toBeEnabled();
  await form.choose('Tipo de plan', 'Pospago');
  // Pospago adds fields that must be filled, so a form that was complete a moment ago no longer
  // is.
  await expect(form.submit).toBeDisabled();
  await form.field('Ingreso mensual').fill('12000');
  await form.choose('Día de corte', 'Día 20');
  await form.list('Visita de instalación').locator('.field').click();
  // The calendar also holds days that can't be chosen; the added condition keeps the enabled ones,
  // and the first of them is tapped.
  await (await form.days()).and(page.locator(':not([disabled])')).first().click();
  await expect(form.list('Visita de instalación')).toContainText(/\d\d\/\d\d\/\d{4}/);

  // Hidden fields must not hold the form back, and switching to Pospago again has to bring them
  // without their earlier values.
  await form.choose('Tipo de plan', 'Prepago');
  await expect(form.field('Ingreso mensual')).toHaveCount(0);
  await expect(form.submit).toBeEnabled();
  await form.choose('Tipo de plan', 'Pospago');
  await expect(form.field('Ingreso mensual')).toHaveValue('');
  await expect(form.list('Día de corte')).not.toContainText('Día 20');
  await expect(form.list('Visita de instalación')).toContainText('Elige un día hábil');
  await form.choose('Tipo de plan', 'Prepago');
  await form.submit.click();
  const { dataForm } = await form.submitted();
  // The two hidden fields differ when sent: billing_cycle keeps its key, installation leaves none.
  expect(dataForm).toMatchObject({ plan_type: 1, billing_cycle: '' });
  expect(dataForm).not.toHaveProperty('installation');
});

test("the calendar offers working days only, in the backend's own date format", async ({ open, world }) => {
  allowVisitsAllMonth(world);
  // The second half of the month is one holiday.
  const now = new Date();
  // Writes a day of this month as dd/mm/yyyy with leading zeros, such as 05/03 for 5 March;
  // getMonth counts from 0, hence the 1 added.
  const text = (day: number) =>
    [day, now.getMonth() + 1, now.getFullYear()].map((part) => String(part).padStart(2, '0')).join('/');
  // Seventeen entries, from day 15 (index 0) to day 31 (index 16), so the longest month is covered
  // too.
  world.document('/kit/customer/configuration').dataObjects.installation = Array.from({ length: 17 }, (_, index) => ({
    value: text(15 + index),
  }));
  const form = await open();
  await form.choose('Tipo de plan', 'Pospago');
  await form.list('Visita de instalación').locator('.field').click();
  const days = await form.days();
  const free = await days.evaluateAll((all) =>
    all.filter((day) => !(day as HTMLButtonElement).disabled).map((day) => Number(day.textContent)),
  );
  // getDay gives 0 for Sunday and 6 for Saturday.
  const isWorkday = (day: number) => ![0, 6].includes(new Date(now.getFullYear(), now.getMonth(), day).getDay());
  // Days 1 to 14 without weekends must be exactly the enabled ones: a holiday that can still be
  // tapped fails this as much as a blocked workday.
  expect(free).toEqual(Array.from({ length: 14 }, (_, index) => index + 1).filter(isWorkday));
  await days.getByText(String(free[0]), { exact: true }).first().click();
  await expect(form.list('Visita de instalación')).toContainText(text(free[0]));
});

test('the calendar leads to another year, and takes only a tapped day', async ({ page, signIn }) => {
  await signIn();
  await page.goto('/kit/widgets');
  const field = new FormPage(page).list('Fecha de nacimiento').locator('.field');
  await field.click();
  const monthAndYear = page.locator('ion-datetime .calendar-month-year-toggle');
  await monthAndYear.click();
  await page.locator('ion-picker-column-option').getByText('2024', { exact: true }).click();
  await expect(monthAndYear).toContainText('2024');
  // Turning the wheel to another year must not pick a date by itself, so the field still shows its
  // placeholder.
  await expect(field).toContainText('dd/mm/aaaa');
  await monthAndYear.click();
  // Ionic keeps the months before and after the current one in the page as well; the second is the
  // one in view.
  await page.locator('ion-datetime .calendar-month:nth-of-type(2) .calendar-day:not([disabled])').first().click();
  // The day comes first in this format; 01 to 03 leaves room for up to two disabled days at the
  // start of the month.
  await expect(field).toContainText(/0[1-3]\/\d\d\/2024/);
});

test('lists, ticks and the month of a document send what they show', async ({ open, page, world }) => {
  const document = world.document('/kit/customer/configuration');
  const names = ['titleCard', 'issue_date', 'neighborhood', 'other_lines', 'first_name'];
  document.form_objects = document.form_objects.filter(({ name }: { name: string }) => names.includes(name));
  // Twenty-five choices are more than the ten that the open list shows at a time, and enough for a
  // search to match several.
  document.dataObjects.neighborhood = Array.from({ length: 25 }, (_, index) => ({
    name: `Barrio ${index + 1}`,
    value: index + 1,
  }));
  document.customer = {
    validate: true,
    data: [
      { key: 'issue_date', value: '1990-03-15' },
      { key: 'neighborhood', value: 3 },
    ],
  };
  const form = await open();
  await form.field('Nombres').fill('Ana');
  const search = page.getByRole('combobox', { name: 'Barrio' });
  // The document gave the value 3, and the field shows the name that belongs to it.
  await expect(search).toHaveValue('Barrio 3');
  await search.click();
  await expect(page.getByRole('option')).toHaveCount(10);
  // The search ignores case and finds the text within a name: 2 and 20 to 25 make seven matches.
  await search.fill('barrio 2');
  await expect(page.getByRole('option')).toHaveText([
    'Barrio 2',
    'Barrio 20',
    'Barrio 21',
    'Barrio 22',
    'Barrio 23',
    'Barrio 24',
    'Barrio 25',
  ]);
  await page.getByRole('option', { name: 'Barrio 21' }).click();
  await page.getByText('No', { exact: true }).click();
  await form.tapSubmit();
  expect((await form.submitted()).dataForm).toEqual({
    first_name: 'Ana',
    issue_date: '1990-03-15',
    neighborhood: 21,
    other_lines: [''],
  });
  await page.getByText('Si', { exact: true }).click();
  await form.tapSubmit();
  // "No" sends a list with one entry, "Si" a list with none.
  expect((await form.submitted(2)).dataForm['other_lines']).toEqual([]);
});

test('another department takes municipality and neighbourhood with it', async ({ open, page }) => {
  const form = await open();
  await fillCustomer(form);
  await acceptConditions(page);
  await form.choose('Municipio', 'Managua');
  await form.choose('Barrio', 'Altamira');
  await form.choose('Departamento', 'León');
  await expect(form.list('Municipio')).not.toContainText('Managua');
  // The neighbourhood may be a plain input or a search list, depending on the choices it has; this
  // matches either.
  await expect(form.field('Barrio').or(page.getByRole('combobox', { name: 'Barrio' }))).toHaveValue('');
  await expect(form.submit).toBeDisabled();
  await form.choose('Municipio', 'León');
  await form.submit.click();
  const { dataForm } = await form.submitted();
  expect(dataForm).toMatchObject({ department: 'leon', municipality: 'LE' });
  // The neighbourhood is optional: once cleared it doesn't block the form, and its key is left
  // out.
  expect(dataForm).not.toHaveProperty('neighborhood');
});

test('the light form sends the latest value', async ({ open, page }) => {
  const form = await open('light');
  const invite = page.getByText('Invitar', { exact: true });
  await form.field('Número del asistente').pressSequentially('88881234');
  await form.field('Nombre').fill('Luis');
  // The second value follows the first at once and is submitted straight away, so an update that
  // lags behind would send Luis.
  await form.field('Nombre').fill('Luisa');
  await invite.click();
  // This form submits its values directly, without the dataForm around them that the customer form
  // has.
  expect(await form.submitted()).toEqual({ phone_number: '88881234', name: 'Luisa' });
});

/**
 * Builds a document of 40 fields, text for odd numbers and select for even ones, each with 300
 * choices: 12,000 in all. Campo 21 is therefore a text field and Campo 40 a list.
 */
function longDocument(): object {
  const form_objects: object[] = [{ name: 'titleCard', show: true, label: 'Formulario largo' }];
  const dataObjects: Record<string, object[]> = {};
  for (let index = 1; index <= 40; index++) {
    const name = `field_${index}`;
    const type = index % 2 ? 'text' : 'select';
    const characteristics = Object.entries({ id: name, name, type }).map(([key, value]) => ({ key, value }));
    form_objects.push({
      name,
      type,
      subtype: 'input',
      show: true,
      label: `Campo ${index}`,
      show_label: true,
      characteristics,
    });
    dataObjects[name] = Array.from({ length: 300 }, (_, option) => ({ name: `Opción ${option}`, value: `${option}` }));
  }
  return { form_objects, dataObjects, actions: [{ name: 'confirm', show: true, label: 'Enviar' }] };
}

test('a pasted amount is sent as the field shows it', async ({ open, page, world }) => {
  // With a string as its pattern, replace changes the first match alone, which is the type among
  // the characteristics of field_1. The other text fields stay as they are.
  const document = JSON.stringify(longDocument()).replace('"value":"text"', '"value":"number"');
  world.document('/kit/amount/configuration', JSON.parse(document));
  const form = await open('amount');
  // "Campo 1" is also the beginning of Campo 10 to Campo 19, so the first match has to be taken.
  await form.field('Campo 1').first().click();
  // insertText puts the text in at once without key events, as pasting does, so a filter on keys
  // would not see the letters.
  await page.keyboard.insertText('C$ 120');
  await expect(form.field('Campo 1').first()).toHaveValue('120');
  await form.submit.click();
  expect((await form.submitted()).dataForm).toMatchObject({ field_1: '120' });
});

test('a long form opens and answers at once, also on a slow phone', async ({ open, page, world }) => {
  world.document('/kit/long/configuration', longDocument());
  // A DevTools session exists in Chromium browsers only.
  const device = await page.context().newCDPSession(page);
  // The main thread's own time, which other programs on this machine don't lengthen as they do the clock's.
  await device.send('Performance.enable', { timeDomain: 'threadTicks' });
  // TaskDuration is in seconds, hence the factor of 1000. If the metric is missing, NaN makes the
  // comparison below fail instead of passing unnoticed.
  const busy = async () => {
    const { metrics } = await device.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? NaN);
  };
  const form = await open('long');
  await expect(form.list('Campo 40')).toBeAttached();
  await form.field('Campo 21').click();

  const text = 'María José Téllez';
  const before = await busy();
  await page.keyboard.type(text, { delay: 50 });
  // Scales the work up to a phone four times slower, per character. With the 17 characters here,
  // 340 ms of work give 4 × 340 / 17 = 80 ms, and the limit is reached at 425 ms.
  const slowedFourTimes = (4 * ((await busy()) - before)) / text.length;
  expect(slowedFourTimes, 'milliseconds for a keystroke').toBeLessThan(100);

  await form.choose('Campo 40', 'Opción 299');
  await expect(form.list('Campo 40')).toContainText('Opción 299');
});
