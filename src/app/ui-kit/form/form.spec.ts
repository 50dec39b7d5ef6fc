/*
 * Checks the form kit from its single rules up to the whole component. The first two groups call
 * the validators and the body builder directly, with a bare control or a getter in place of a
 * screen. The last group renders FormComponent through `open`, feeds it by inputs, controls or its
 * change methods, and compares what it emits, holds and shows. Configuration is written as plain
 * records, which `object` turns into the key and value list that the code under test reads. After
 * a change that has to reach other fields, a test awaits `settle` before it looks.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { By } from '@angular/platform-browser';

import { FormObject } from '@core/config/configuration-document';
import { dayjs } from '@core/format/dates';
import { SelectFormComponent } from '@kit/widgets/select-form.component';

import { DynamicFormConfig } from './dynamic-form-config';
import { createValidators } from './field-validators';
import { createField } from './form-field';
import { buildBody, setNestedPropertyValue } from './form-submission';
import { FormComponent } from './form.component';

type Settings = Record<string, unknown>;

/**
 * `own` can replace the defaults `show` and `label`, but `characteristics` comes after the spread
 * and so is built from `settings` whatever `own` holds. The cast to string is for the compiler
 * alone: numbers and booleans stay what they are, so a row can tell `maxlength: 0` from
 * `minlength: '3'`.
 */
const object = (settings: Settings, own: Partial<FormObject> = {}): FormObject => ({
  show: true,
  label: 'Etiqueta',
  ...own,
  characteristics: Object.entries(settings).map(([key, value]) => ({ key, value: value as string })),
});

/**
 * A valid control has null as its errors, which becomes an empty list here. The rows compare the
 * whole list, so each also states that no further rule fired.
 */
const errorsOf = (settings: Settings, value: unknown) => {
  const [validators] = createValidators(object(settings));
  return Object.keys(new FormControl(value, validators).errors ?? {});
};

/**
 * Negative days lead into the future: `ago(0, -1)` is tomorrow, the first day that a `max_date` of
 * '0 days' refuses.
 */
const ago = (years: number, days = 0) => dayjs().subtract(years, 'years').subtract(days, 'days');

describe('field validators', () => {
  // Limits belong to the allowed range: with a maximum of 500, '500' passes and '501' fails, and a
  // birthday exactly 18 years back passes where one day earlier gives `min_date`. Emptiness is
  // left to `required`, so '' passes a `minlength` of 3. A pattern without anchors may match
  // anywhere, which is why 'a12345678b' passes the first form and fails the one with ^ and $.
  it.each<[Settings, unknown, string[]]>([
    [{ maxlength: 0 }, 'ab', ['maxlength']],
    [{ maxlength: 'x' }, 'a', []],
    [{ minlength: '3' }, 'ab', ['minlength']],
    [{ minlength: '3' }, '', []],
    [{ required: false }, '', []],
    [{ required: true }, [], ['required']],
    [{ pattern: '[0-9]{8}' }, 'a12345678b', []],
    [{ pattern: '^[0-9]{8}$' }, 'a12345678b', ['pattern']],
    [{ pattern: '([0-9' }, 'abc', []],
    [{ email: true }, 'ana@', ['email']],
    [{ mask: 'datetime', format_backend: 'yyyy-mm-dd' }, '1990-02-31', ['impossible_date']],
    [{ min_date: '100 years', format_backend: 'dd/mm/yyyy' }, '31/02/1990', ['impossible_date']],
    [{ mask: 'datetime', format_backend: 'mm/yyyy' }, '02/1990', []],
    [{ error_max_number: '500' }, '500', []],
    [{ error_max_number: '500' }, '501', ['error_max_number']],
    [{ error_min_number: '100' }, '99', ['error_min_number']],
    [{ error_min_number: '100' }, 'abc', ['error_min_number']],
    [{ min_date: '18 years', format_backend: 'yyyy-mm-dd' }, ago(18).format('YYYY-MM-DD'), []],
    [{ min_date: '18 years', format_backend: 'yyyy-mm-dd' }, ago(18, 1).format('YYYY-MM-DD'), ['min_date']],
    [{ max_date: '0 days', format_backend: 'dd/mm/yyyy' }, ago(0).format('DD/MM/YYYY'), []],
    [{ max_date: '0 days', format_backend: 'dd/mm/yyyy' }, ago(0, -1).format('DD/MM/YYYY'), ['max_date']],
  ])('%o with %o finds %o', (settings, value, errors) => expect(errorsOf(settings, value)).toEqual(errors));

  it('keeps two fields apart that name each other, whichever is mended', () => {
    // The pattern 'x' matches none of the values used below, so both controls carry an error of
    // their own throughout the test.
    const different = (name: string) => createValidators(object({ error_match_value: name, pattern: 'x' }))[0];
    const form = new FormGroup({
      first: new FormControl('José', different('last')),
      last: new FormControl('', different('first')),
    });
    // 'JOSE' has to count as equal to 'José': the comparison looks past case and accents.
    form.controls.last.setValue('JOSE');
    expect(form.controls.last.hasError('error_match_value')).toBe(true);
    // Both stay invalid by their patterns: neither may check the other for ever.
    form.controls.first.setValue('Ana');
    // Only `first` was written to, yet the error on `last` must be gone too, so a change in one
    // field has to renew the verdict on the other.
    expect([form.controls.first, form.controls.last].map((one) => one.hasError('error_match_value'))).toEqual([
      false,
      false,
    ]);
  });
});

describe('submitted body', () => {
  it('writes at paths and never into what all objects share', () => {
    const record = {};
    // Index 1 is written without an index 0. The gap stays in the array and JSON prints it as
    // null.
    setNestedPropertyValue(record, 'customer.contacts[1].email', 'a@b.ni');
    setNestedPropertyValue(record, '__proto__.polluted', 'yes');
    setNestedPropertyValue(record, 'constructor.prototype.polluted', 'yes');
    // The expected text stops before the record's own closing brace, so it leaves open whether the
    // two other paths left keys behind.
    expect(JSON.stringify(record)).toContain('{"customer":{"contacts":[null,{"email":"a@b.ni"}]}');
    // A new literal inherits from the shared prototype, so it would show 'yes' if either path had
    // reached that.
    expect(({} as Settings)['polluted']).toBeUndefined();
  });

  // What counts as empty depends on the type: an untouched select is sent as '' and an empty
  // checkbox list as [], while an empty text is left out, as is a file. A date is turned round
  // only here, from '2024-05-03' to '03/05/2024'.
  it.each<[Settings, unknown, Settings]>([
    [{ id: 'a', type: 'select' }, undefined, { a: '' }],
    [{ id: 'a', type: 'text' }, '', {}],
    [{ id: 'a', backend_property: 'b' }, 'x', { b: 'x' }],
    [{ id: 'a', type: 'file' }, true, {}],
    [{ id: 'a', type: 'date', format_backend: 'dd/mm/yyyy' }, '2024-05-03', { a: '03/05/2024' }],
    [{ id: 'a', type: 'list-checkbox' }, [], { a: [] }],
  ])('%o with %o sends %o', (settings, value, body) => {
    const field = createField(object(settings), {}, () => undefined);
    expect(buildBody([field], () => value, {}).dataForm).toEqual(body);
  });
});

describe('FormComponent', () => {
  async function open(config: DynamicFormConfig, inputs: Settings = {}) {
    const fixture = TestBed.createComponent(FormComponent);
    // `config` is spread last, so the other inputs, such as preloaded data, are already set when
    // it arrives.
    for (const [name, value] of Object.entries({ ...inputs, config })) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    // The real timer lets waiting promises and short timers run before the view is drawn again.
    // One call covers one round; work that this drawing sets off needs another, hence the two
    // calls below.
    const settle = async () => {
      await new Promise((resolve) => setTimeout(resolve, 5));
      fixture.detectChanges();
    };
    await settle();
    await settle();
    // The subscription lives only as long as the call, so this returns what is emitted
    // synchronously, and undefined when the form refuses to submit.
    const submit = () => {
      let body: Settings | undefined;
      const subscription = fixture.componentInstance.submitFormEvent.subscribe(({ dataForm }) => (body = dataForm));
      fixture.componentInstance.submitForm();
      subscription.unsubscribe();
      return body;
    };
    return { fixture, form: fixture.componentInstance, settle, submit };
  }

  const select = (name: string, own: Settings = {}): FormObject =>
    object({ id: name, name, type: 'select', ...own }, { name, type: 'select' });

  it('shows an error from outside once', async () => {
    const { fixture, form, submit } = await open({
      formObjects: [object({ id: 'email', name: 'email', type: 'email', error_validation: true })],
    });
    form.form?.controls['email'].setValue('ana@correo.com');
    fixture.componentRef.setInput('clearEmailError', { name: 'email', value: true });
    fixture.detectChanges();
    // The address is well formed, so only the error handed in through the input can hold the form
    // back. Writing another address lifts it.
    expect(submit()).toBeUndefined();
    form.form?.controls['email'].setValue('ana@otro.com');
    expect(submit()).toEqual({ email: 'ana@otro.com' });
  });

  it('sends default options and shows what depends on them', async () => {
    const { submit, settle, fixture } = await open({
      formObjects: [
        select('plan'),
        select('cycle', { show_depends_on: true, depends_on: 'plan/2' }),
        object({ id: 'note', name: 'note', show_depends_on: true, depends_on: 'cycle/20' }),
      ],
      dataObjects: {
        plan: [
          { name: 'Prepago', value: 1 },
          { name: 'Pospago', value: 2, default: true },
        ],
        cycle: [{ name: 'Día 20', value: '20', default: true }],
      },
    });
    // The defaults work in a chain: plan takes 2, which shows cycle, whose default '20' in turn
    // shows note.
    await settle();
    expect(submit()).toEqual({ plan: 2, cycle: '20' });
    const form = fixture.componentInstance;
    expect(form.fieldsForm.map(({ visible }) => visible)).toEqual([true, true, true]);
    // What hangs on a field that goes, goes with it.
    form.changeSelectOpction(1, 'plan');
    await settle();
    expect(form.fieldsForm.map(({ visible }) => visible)).toEqual([true, false, false]);
    // A hidden select stays in the body as '', without the '20' it held before.
    expect(submit()).toEqual({ plan: 1, cycle: '' });
  });

  it('keeps what was read from a document until the lists that hold it have come, in any order', async () => {
    const data = [
      { key: 'department', value: 'LE' },
      { key: 'city', value: 'na' },
      { key: 'street', value: '7' },
    ];
    const { form, settle, submit } = await open(
      {
        formObjects: [
          select('department', { children_change: 'city' }),
          select('city', { children_change: 'street' }),
          select('street'),
        ],
        dataObjects: { department: [{ name: 'León', value: 'le' }] },
      },
      { dataPreloadedCustomer: { validate: true, data } },
    );
    // The street list comes while city is still unchosen. The preloaded '7' must outlast that and
    // then find the option by its text, sending the option's own number 7.
    form.changeChildresOpction({ children: 'street', childrens: [{ name: 'Calle 7', value: 7 }] });
    form.changeChildresOpction({ children: 'city', childrens: [{ name: 'Nagarote', value: 'na' }] });
    await settle();
    expect(submit()).toEqual({ department: 'le', city: 'na', street: 7 });
    // A preloaded value serves once. The same list coming again finds nothing to restore, so city
    // is emptied and street with it.
    form.changeChildresOpction({ children: 'city', childrens: [{ name: 'Nagarote', value: 'na' }] });
    await settle();
    expect(submit()).toEqual({ department: 'le', city: '', street: '' });
  });

  it('empties the whole chain under a choice, also while the screen still loads', async () => {
    const { fixture, form, settle, submit } = await open({
      formObjects: [
        select('department', { children_change: 'city', level_children: 1 }),
        select('city', { children_change: 'street' }),
        select('street'),
      ],
      dataObjects: {
        department: [
          { name: 'León', value: 'le' },
          { name: 'Managua', value: 'mn' },
        ],
      },
    });
    const events: unknown[] = [];
    form.changeSelectEvent.subscribe((event) => events.push(event));
    form.changeSelectOpction('le', 'department');
    // No `settle` stands between the choice and these lists, so they arrive before the view has
    // been drawn again.
    form.changeChildresOpction({ children: 'city', childrens: [{ name: 'Nagarote', value: 'na', default: true }] });
    form.changeChildresOpction({ children: 'street', childrens: [{ name: 'Central', value: 'c', default: true }] });
    await settle();
    expect(submit()).toEqual({ department: 'le', city: 'na', street: 'c' });
    form.changeSelectOpction('mn', 'department');
    await settle();
    expect(submit()).toEqual({ department: 'mn', city: '', street: '' });
    // The widgets are read as well as the form, since a control could be empty while its select
    // still showed the old choice.
    const shown = fixture.debugElement
      .queryAll(By.directive(SelectFormComponent))
      .map(({ componentInstance }) => componentInstance.value);
    expect(shown.slice(1)).toEqual(['', '']);
    // Emptying city and street adds no events: the last one belongs to the choice of 'mn' itself.
    expect(events).toEqual([
      { arraychanged: 'city', name: 'department', value: 'le', level: 1 },
      // A default option calls for what follows it, as a tap on it would.
      { arraychanged: 'street', name: 'city', value: 'na', level: undefined },
      { arraychanged: 'city', name: 'department', value: 'mn', level: 1 },
    ]);
  });

  // Eight digits fit and lose their hyphen. The eleven of '50588881234' give '' rather than a
  // number cut short.
  const phone = { mask: '9999-9999' };
  // A timestamp at midnight passes as a plain day; one at 17:30 does not, because the time would
  // be lost unseen.
  const date = { mask: 'datetime', input_format: 'dd/mm/yyyy', format_backend: 'yyyy-mm-dd' };
  // The dot is read by what follows it: '1.500' is 1500, '1500.00' is '1500', and '1500.50' gives
  // '' instead of 150050.
  const amount = { alias: 'numeric' };
  // One value is a number and one a string, so the rows can show that the option's own value is
  // taken: '1' becomes 1 and 'LEON' becomes 'leon'.
  const choices = [
    { name: 'Uno', value: 1 },
    { name: 'León', value: 'leon' },
  ];

  // Whoever fills a field in: it sends what it shows, or nothing.
  it.each<[Settings, unknown, unknown]>([
    [phone, '8888-1234', '88881234'],
    [phone, 88881234, 88881234],
    [phone, '50588881234', ''],
    [{ mask: '+505 9999-9999' }, '+50588881234', '88881234'],
    [{ mask: '999999999' }, 'C01234567', ''],
    [{ mask: '999-999999-9999A' }, '0011503900001a', '0011503900001A'],
    [{ mask: '999999' }, '1500.50', ''],
    [{ mask: '9{1,8}' }, '1500.50', ''],
    [amount, '1500.50', ''],
    [amount, 1500.5, ''],
    [amount, '1500.00', '1500'],
    [amount, '1.500', '1500'],
    [date, '15/03/1990', '1990-03-15'],
    [date, '1990-03-15T00:00:00', '1990-03-15'],
    [date, '1990-03-15T17:30:00', ''],
    [{ type: 'calendar', format_backend: 'dd/mm/yyyy' }, '1990-03-15T00:00:00Z', '15/03/1990'],
    [{ type: 'calendar', format_backend: 'dd/mm/yyyy' }, '31/02/1990', ''],
    [{ type: 'date', format_backend: 'dd/mm/yyyy' }, '15/03/1990', '1990-03-15'],
    [{ type: 'select' }, '1', 1],
    [{ type: 'select' }, 'LEON', 'leon'],
    [{ type: 'select' }, 'managua', ''],
    [{ type: 'radio' }, '1', 1],
    [{ type: 'radio' }, 'managua', ''],
    [{ type: 'checkbox' }, ['1', 'managua'], [1]],
    [{ type: 'list-checkbox' }, [''], ['']],
  ])('%o takes a written %o as %o', async (settings, written, taken) => {
    const type = String(settings['type'] ?? 'text');
    const config = {
      formObjects: [object({ id: 'a', name: 'a', type, ...settings }, { name: 'a', type })],
      dataObjects: { a: choices },
    };
    const { form, settle } = await open(config, {
      dataPreloadedCustomer: { validate: true, data: [{ key: 'a', value: written }] },
    });
    await settle();
    // This is the value held by the form, not the body, so a `date` field still reads '1990-03-15'
    // although its backend format is dd/mm/yyyy.
    expect(form.form?.value).toEqual({ a: taken });
    // The reset keeps the preloaded result from passing for that of the second route, a direct
    // write to the control.
    form.form?.controls['a'].reset('');
    form.form?.controls['a'].setValue(written);
    expect(form.form?.value).toEqual({ a: taken });
  });

  it('shows what depends on a choice that the screen made, and asks for the next list', async () => {
    const { form, settle } = await open({
      formObjects: [
        select('plan', { children_change: 'cycle' }),
        select('cycle'),
        object({ id: 'note', name: 'note', show_depends_on: true, depends_on: 'plan/1' }),
      ],
      dataObjects: { plan: choices },
    });
    const asked: unknown[] = [];
    form.changeSelectEvent.subscribe(({ value }) => asked.push(value));
    form.form?.controls['plan'].setValue('1');
    await settle();
    expect(form.fieldsForm.map(({ visible }) => visible)).toEqual([true, true, true]);
    // The control was given the string '1', but the event carries the option's number, and comes
    // once.
    expect(asked).toEqual([1]);
  });

  it('submits once for a double tap, and again when something was changed', async () => {
    const { form, submit } = await open({ formObjects: [object({ id: 'a', name: 'a' })] });
    form.form?.controls['a'].setValue('x');
    expect([submit(), submit()]).toEqual([{ a: 'x' }, undefined]);
    form.form?.controls['a'].setValue('y');
    expect(submit()).toEqual({ a: 'y' });
    // Only `Date` is faked, so real timers go on working. Two seconds later the unchanged form may
    // be sent again.
    vi.useFakeTimers({ now: Date.now() + 2000, toFake: ['Date'] });
    expect(submit(), 'a second try').toEqual({ a: 'y' });
    vi.useRealTimers();
  });
});
