/*
 * Pins down how a marked text splits into bold and plain parts, how a nested scoring document
 * becomes a flat list of rows, and when a customer's value sets off the alert of the scoring card.
 */
import { FormObject } from '@core/config/configuration-document';
import { markedParts } from './marked-text';
import { hasScoringAlert, scoringRows } from './offer-scoring';

// A doubled mark makes bold, and one left open does so up to the end of the text. A single mark
// only splits the text and vanishes.
it.each([
  ['**20 GB** cada mes', '*', ['[20 GB]', ' cada mes']],
  ['un_solo guion', '_', ['un', 'solo guion']],
  ['hoy **gratis', '*', ['hoy ', '[gratis]']],
] as const)('%j marked by %s', (text, mark, parts) => {
  expect(markedParts(text, mark).map((part) => (part.bold ? `[${part.text}]` : part.text))).toEqual(parts);
});

describe('the scoring of a customer', () => {
  const line = (label: string, order: string, more: object = {}) => ({
    show: true,
    label,
    formattedValue: label,
    order,
    ...more,
  });

  it('has a line for each shown item, however deep, and each label once', () => {
    // A group gives its items and no row of its own, the text 'true' doesn't count as shown, and a
    // bare list is passed over. Dos occurs twice but may come out once. Orders 1 and 10 frame it,
    // which a sort by text would get wrong.
    const rows = scoringRows({
      10: line('Diez', '10'),
      hidden: { show: 'true', label: 'No', formattedValue: 'No', deep: line('Dos', '2') },
      group: { ...line('Grupo', '1'), attributes: [line('Uno', '1', { bold: true }), line('Dos', '3')] },
      list: [line('En una lista', '0')],
      nothing: null,
    });
    expect(rows.map(({ label }) => label)).toEqual(['Uno', 'Dos', 'Diez']);
    expect(rows[0]).toMatchObject({ textClass: 'body-1-bold', textColor: 'grey-70' });
  });

  // The sign => is unknown to the comparison below, so it must not alert although 650 exceeds 600.
  it.each([
    ['numeric', '>=', '600', '650', true],
    ['numeric', '=>', '600', '650', false],
    ['numeric', '!=', '600', 'A', true],
    ['not_numeric', '==', 'A', 'A', true],
  ])('%s %s %s of %s alerts: %s', (type, operation, limit, value, alerts) => {
    const setting = (name: string, label: string) => ({ name, label });
    const attributes = [setting('type', type), setting('operation', operation), setting('value', limit)];
    const rules = {
      name: 'validate_error_border_card',
      show: true,
      attributes: [{ show: true, label: 'Puntaje', attributes }],
    };
    // An unlisted sign gives undefined here, which the alert must turn into false.
    const compare = (left: string | number, right: string | number, sign: string) =>
      ({ '>=': left >= right, '!=': left != right, '==': left == right })[sign];
    const card = { attributes: [rules] } as unknown as FormObject;
    expect(hasScoringAlert(card, scoringRows({ a: line('Puntaje', '1', { value }) }), compare)).toBe(alerts);
  });
});
