/*
 * Runs questionSteps on a money question and a plain one that share the same raw options, so the
 * difference between their answers comes from the field alone.
 */
import { FormObject } from '@core/config/configuration-document';
import { questionSteps } from './question-steps';

it('answers amounts as numbers where they are some, and never with nothing', () => {
  const money = { key: 'money_question', value: 'C$' };
  const formObjects: FormObject[] = [{ name: 'default_radio_list' }, { name: 'last_topup', characteristics: [money] }];
  const titleCard = { label: 'question de allQuestions' };
  const optionItems = ['C$ 500', 'C$ 0', 'C$ 1,500', 'Nunca'].map((value) => ({ value }));
  // No field is called "since", so the first question falls back to default_radio_list, while the
  // second finds the field of its own name.
  const [first, second] = questionSteps({ formObjects, forms: { titleCard }, actions: {} }, [
    { id: 'since', name: '¿Desde cuándo?', optionItems },
    { id: 'last_topup', name: '¿Cuánto?', optionItems },
  ]);
  const values = (options: { value?: unknown }[] | undefined) => options?.map(({ value }) => value);
  expect(values(first.config.dataObjects?.['default_radio_list'])).toEqual(optionItems.map(({ value }) => value));
  // "C$ 0" leaves the number 0, which is falsy, so the remaining text "0" is the answer instead.
  expect(values(second.config.dataObjects?.['last_topup'])).toEqual([500, '0', '1,500', 'Nunca']);
  expect(second.config.forms?.['titleCard']?.label).toBe('2 de 2');
});
