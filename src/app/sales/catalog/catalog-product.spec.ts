/*
 * Checks which products bestSellers picks and in what order, and by which texts matchesSearch
 * finds a package. Small factories build the least each case needs, and members passed to product
 * replace its defaults.
 */
import { CatalogProduct, ProductAttribute, bestSellers } from './catalog-product';
import { matchesSearch } from './packages.component';

function product(id: string, members: Partial<CatalogProduct> = {}): CatalogProduct {
  return {
    id: { value: id },
    name: { formattedValue: `Paquete ${id}` },
    type: { value: 'package' },
    price: { value: 10 },
    category_product: { value: 'internet', formattedValue: 'Internet' },
    status_product: { value: 'active' },
    ...members,
  };
}

const attribute = (name: string, description = '', status = true): ProductAttribute => ({
  name: { value: name },
  status: { value: status },
  description: { value: description },
});
/**
 * The spaces and the capital in ' Order ' are deliberate input: that name is matched loosely,
 * whereas the suggested mark must be written exactly.
 */
const suggested = (id: string, order: string) =>
  product(id, { characteristics: { attributes: [attribute('suggested'), attribute(' Order ', order)] } });

describe('bestSellers', () => {
  it('cuts to the count in the catalogue order and sorts only then', () => {
    // The first three, a, b and c, are kept and sorted by 2, 3, 4 into b, c, a. Sorting before the
    // cut would let d in and give d, b, c.
    const catalogue = [suggested('a', '4'), suggested('b', '2'), suggested('c', '3'), suggested('d', '1')];
    expect(bestSellers(catalogue, 3).map(({ id }) => id.value)).toEqual(['b', 'c', 'a']);
  });

  // The first product carries a valid mark, so its status alone excludes it.
  it.each([
    ['an inactive product', product('x', { ...suggested('x', '1'), status_product: { value: 'inactive' } })],
    ['a mark that is off', product('x', { characteristics: { attributes: [attribute('suggested', '', false)] } })],
    ['a mark written otherwise', product('x', { characteristics: { attributes: [attribute('Suggested')] } })],
  ])('leaves out %s', (_, left) => {
    expect(bestSellers([left], 4)).toEqual([]);
  });

  // Number(undefined) is NaN, the same count BestSellers passes when maxProducts is missing.
  it('gives none without a configured count', () => {
    expect(bestSellers([suggested('a', '1')], Number(undefined))).toEqual([]);
  });
});

it.each([
  ['its name', 'paquete 7', true],
  ['its category', 'internet', true],
  ['what it holds', 'tiktok', true],
  ['anything else', 'roaming', false],
])('a package is searched by %s', (_, text, found) => {
  // The word tiktok occurs only in this description, and its different case shows that the search
  // ignores case.
  const contents = [{ name: 'Redes sociales', description: 'TikTok e Instagram' }];
  expect(matchesSearch(product('7', { resources: { formattedValue: contents } }), text)).toBe(found);
});
