/*
 * Follows one day, 5 March 1990, along the ways a date takes through a form and expects the same
 * day at every end. Typed text goes through a masked input into a control, a picked day comes from
 * the calendar, and both are then read by `dateText` as a summary would show them. Day and month
 * are both at most 12, so swapping them yields another valid date, which only the comparison of
 * texts reveals. Later cases cover prefilled values, plain submissions, unreadable texts and
 * card-like month and year entries.
 */
import { TestBed } from '@angular/core/testing';

import { FormObject } from '@core/config/configuration-document';
import { maskInput, shownText } from '@core/format/masks';
import { createField, toFieldValue } from '@kit/form/form-field';
import { buildBody } from '@kit/form/form-submission';
import { createTextField } from '@kit/form/form-only.component';
import { CalendarFormComponent } from '@kit/widgets/calendar-form.component';
import { dateText } from './summary-texts';

/**
 * A setting that is undefined leaves no entry at all, so a row with undefined tests a missing
 * characteristic and not an empty one.
 */
const object = (settings: Record<string, string | undefined>): FormObject => ({
  name: 'day',
  characteristics: Object.entries({ id: 'day', name: 'day', ...settings }).flatMap(([key, value]) =>
    value === undefined ? [] : [{ key, value }],
  ),
});
const summary = object({ date: 'DD/MM/YYYY' });

describe('a day stays the same when it is typed, picked, sent and shown', () => {
  // Without `format_backend` the day is sent as typed, and without `input_format` it is typed in
  // the sent format. With neither, it is 1990-03-05 throughout.
  it.each([
    ['dd/mm/yyyy', undefined, '05/03/1990', '05/03/1990'],
    ['dd/mm/yyyy', 'yyyy-mm-dd', '05/03/1990', '1990-03-05'],
    ['dd/mm/yyyy', 'dd/mm/yyyy', '05/03/1990', '05/03/1990'],
    ['dd/mm/yyyy', 'dd-mm-yyyy', '05/03/1990', '05-03-1990'],
    ['dd/mm/yyyy', 'ddmmyyyy', '05/03/1990', '05031990'],
    ['dd/mm/yyyy', 'yyyymmdd', '05/03/1990', '19900305'],
    ['dd/MM/yyyy', 'yyyy-mm-dd', '05/03/1990', '1990-03-05'],
    ['yyyy-mm-dd', 'dd/MM/yyyy', '1990-03-05', '05/03/1990'],
    [undefined, 'dd/mm/yyyy', '05/03/1990', '05/03/1990'],
    [undefined, undefined, '1990-03-05', '1990-03-05'],
  ])('typed as %s, sent as %s', (input_format, format_backend, typed, sent) => {
    const settings = { input_format, format_backend, max_date: '-18 years' };
    const masked = object({ ...settings, mask: 'datetime' });
    const field = createField(masked, {}, () => undefined);
    // Both ways of building a field must agree, so each gets a fresh input and the same
    // expectations.
    for (const { maskOptions, control } of [field, createTextField(masked)]) {
      const input = document.createElement('input');
      maskInput(input, maskOptions!);
      input.value = typed;
      // Reading the masked input gives the sent format: in the second row 05/03/1990 goes in and
      // 1990-03-05 reaches the control.
      control.setValue(input.value);
      expect([input.value, control.errors]).toEqual([sent, null]);
      // On the way back the form writes what it had.
      input.value = sent;
      expect(shownText(input)).toBe(typed);
    }
    // No format is passed along, so even 19900305 and 05031990 must be readable from the text and
    // the summary's pattern alone.
    expect(dateText(summary, sent)).toBe('05/03/1990');

    const picked = createField(object({ ...settings, type: 'calendar' }), {}, () => undefined);
    const calendar = TestBed.createComponent(CalendarFormComponent).componentInstance;
    Object.assign(calendar, { formatBackend: picked.format_backend, inputFormat: picked.input_format });
    calendar.changeDate({ detail: { value: '1990-03-05' } });
    picked.control.setValue(calendar.value);
    expect(picked.control.errors).toBeNull();
    // Here picking differs from typing: without a `format_backend` the calendar keeps 1990-03-05,
    // even where the typed day is sent as 05/03/1990.
    expect(calendar.value).toBe(format_backend ? sent : '1990-03-05');
    expect(calendar.dateText).toBe(typed);
    expect(dateText(summary, calendar.value!)).toBe('05/03/1990');
  });

  it('reads its own day as it gave it, and one from outside as it is typed', () => {
    const settings = { mask: 'datetime', input_format: 'dd/mm/yyyy', format_backend: 'mm/dd/yyyy' };
    const field = createField(object(settings), {}, () => undefined);
    // 03/05/1990 is valid in both orders, so only the third argument tells that it is already
    // month first. Without it, 05/03/1990 is read day first and turned round.
    expect(toFieldValue(field, '03/05/1990', true)).toBe('03/05/1990');
    expect(toFieldValue(field, '05/03/1990')).toBe('03/05/1990');
    const input = document.createElement('input');
    maskInput(input, field.maskOptions!);
    input.value = '03/05/1990';
    expect(shownText(input)).toBe('05/03/1990');
  });

  it('sends a day without its time when no format is named', () => {
    const field = createField(object({ type: 'date' }), {}, () => undefined);
    expect(buildBody([field], () => '1990-03-05', {}).dataForm).toEqual({ day: '1990-03-05' });
  });

  // Without a pattern the time decides: midnight shows the day alone, 17:30 adds 05:30 PM. What is
  // no valid date, such as 31/02/1990, comes back unchanged.
  it.each([
    ['MM/DD/YYYY', '03/05/1990', '03/05/1990'],
    // Whichever zone this runs in, one of the two is another day there.
    ['DD/MM/YYYY', '1990-03-05T00:00:00Z', '05/03/1990'],
    ['DD/MM/YYYY', '1990-03-05T00:00:00.000+14:00', '05/03/1990'],
    ['DD/MM/YYYY', '5/3/1990 00:00', '05/03/1990'],
    [undefined, '1990-03-05', '05/03/1990'],
    [undefined, '2026-03-05T17:30:00', '05/03/2026 - 05:30 PM'],
    ['DD/MM/YYYY', '31/02/1990', '31/02/1990'],
    ['DD/MM/YYYY', '05/03/90', '05/03/90'],
    ['DD/MM/YYYY', 'sin fecha', 'sin fecha'],
  ])('a summary in %s shows %s as %s', (date, text, shown) => expect(dateText(object({ date }), text)).toBe(shown));
});

// A format that asks for a day gets the first of the month: 12/32 becomes 2032-12-01.
it.each([
  ['mm/yy', undefined, '12/32'],
  ['mm/yy', 'mm/yyyy', '12/2032'],
  ['mm/yy', 'yyyy-mm-dd', '2032-12-01'],
])('takes an expiry typed as %s, given as %s', (input_format, format_backend, given) => {
  const { control, maskOptions } = createTextField(
    object({ mask: 'datetime', input_format, format_backend, min_date: 'true' }),
  );
  const input = document.createElement('input');
  maskInput(input, maskOptions!);
  input.value = '12/32';
  control.setValue(input.value);
  expect([input.value, control.errors]).toEqual([given, null]);
});
