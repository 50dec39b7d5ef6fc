/*
 * Checks how phases are matched to the forms of a configuration document, and how a caption gets
 * its dates. The cases build forms and bare phase ids, pass them through `sortData`, and compare
 * short rows of label, place in the answer, success and caption.
 */
import { FormObject } from '@core/config/configuration-document';
import { sortData } from './phase-cards';

const form = (name: string, id: string | undefined, caption = ''): FormObject => ({
  name,
  label: name,
  show: true,
  parameters: id === undefined ? [] : [{ key: 'phase', value: id }],
  characteristics: [{ key: 'message_caption', value: caption }],
});

function cardsOf(forms: FormObject[], ids: (string | number)[]) {
  const module = {
    forms: Object.fromEntries(forms.map((one) => [one.name!, one])),
    actions: {},
    formatting: {},
    dataObject: [],
  };
  // The place in the answer serves as the amount, so that two phases with the same id can be told
  // apart. The date holds "$&", which `String.replace` would expand in a replacement text; the
  // cases expect it unchanged.
  const phases = ids.map((id, place) => ({
    phase_id: { value: id },
    total_amount: { value: place },
    start_date: { formattedValue: '5 $& enero' },
  }));
  return sortData(module, phases).map(({ subtitle, comision, success, caption }) => [
    subtitle.value,
    comision.total_amount?.value,
    success,
    caption,
  ]);
}

it('gives the phases in the order of the document, and of equal ones in that of the answer', () => {
  const forms = [form('title', undefined), form('phase_2', 'b'), form('empty', ''), form('phase_1', 'a')];
  // Three cards come of five phases: no form names "c", and the empty id matches neither the form
  // without parameters nor the one whose id is empty.
  expect(cardsOf(forms, ['a', 'b', 'c', 'b', ''])).toEqual([
    ['phase_2', 1, false, ''],
    ['phase_2', 3, false, ''],
    ['phase_1', 0, true, ''],
  ]);
});

it('takes no number for a text, and fills a date once', () => {
  expect(cardsOf([form('phase_1', '1', '{start} y {start}')], [1, '1'])).toEqual([
    ['phase_1', 1, true, '5 $& enero y {start}'],
  ]);
});

it('leaves out a caption of which a date is missing', () => {
  expect(cardsOf([form('phase_1', '1', 'Desde el {start}, en {next_month}')], ['1'])).toEqual([
    ['phase_1', 0, true, ''],
  ]);
});
