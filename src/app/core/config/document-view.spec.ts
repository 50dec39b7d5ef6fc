/*
 * Checks a view table from end to end: a stubbed `HttpService` answers with a document, the real
 * `DocumentsService` applies the flow filter, and the table's readers pick out the values. One
 * table serves all the tests, so the full document, the empty one and the types are held against
 * the same readers.
 */
import { TestBed } from '@angular/core/testing';

import { HttpService } from '../http/http.service';
import { ConfigurationDocument, FormObject } from './configuration-document';
import {
  DocumentView,
  action,
  applyingTo,
  characteristic,
  converted,
  dataObject,
  dataObjectList,
  errorText,
  formObject,
  formatting,
  parameter,
  shown,
} from './document-view';
import { DocumentsService } from './documents.service';

describe('the table of a document', () => {
  // Both form objects are named 'amount' on purpose: the lookup takes the first match, so the
  // result shows whether the filter ran before it.
  const document: ConfigurationDocument = {
    form_objects: [
      { name: 'amount', label: 'Portabilidad', apply_to_flows: [{ key: 'name_flow', value: 'port_in' }] },
      { name: 'amount', label: 'Monto', characteristics: [{ key: 'mask', value: '9999' }] },
    ],
    actions: [{ name: 'confirm', label: 'Vender', parameters: [{ key: 'order', value: '2' }] }],
    formatting: [{ key: 'max', value: '500' }],
    dataObjects: [{ name: 'enabled', show: true }],
    errorMapping: [{ name: 'low', error_message: 'Saldo insuficiente' }],
  };
  const view = {
    amount: formObject('amount'),
    texts: { mask: characteristic(formObject('amount'), 'mask'), low: errorText('low') },
    order: parameter(action('confirm'), 'order'),
    max: converted(Number, formatting('max')),
    enabled: shown(dataObject('enabled')),
    all: dataObjectList,
  };

  // Builds the service around a fresh stub each time. The nesting `response.config` is the
  // envelope in which the document arrives.
  const read = (config: unknown, flow?: string) => {
    const getCache = vi.fn(async () => ({ response: { config } }));
    TestBed.configureTestingModule({ providers: [{ provide: HttpService, useValue: { getCache } }] });
    return TestBed.inject(DocumentsService).view('/amounts/configuration', view, { filters: [applyingTo(flow)] });
  };

  it('filters first, then looks up, and leaves the shared document as it was', async () => {
    // A deep copy, because comparing the document with itself would hide a change made in place.
    const before = structuredClone(document);
    // The first 'amount' applies to 'port_in', so 'sale' drops it and the second, with label
    // 'Monto' and mask '9999', is found.
    const config = await read(document, 'sale');
    expect(config).toEqual({
      amount: document.form_objects?.[1],
      texts: { mask: '9999', low: 'Saldo insuficiente' },
      order: '2',
      max: 500,
      enabled: true,
      all: [{ name: 'enabled', show: true }],
    });
    expect(document).toEqual(before);
  });

  it('finds nothing where the document has nothing, or null for a list', async () => {
    // No flow is given here, and `errorMapping` is missing altogether rather than null. `max` is
    // NaN because `converted` calls `Number` even on undefined.
    const config = await read({ form_objects: null, actions: null, formatting: null, dataObjects: null });
    expect(config).toEqual({
      amount: undefined,
      texts: { mask: undefined, low: undefined },
      order: undefined,
      max: NaN,
      enabled: undefined,
      all: [],
    });
  });

  // `expectTypeOf` does nothing at run time: a wrong type shows up in type checking, not in a
  // plain test run. `max` is a plain number because `converted` takes the return type of its
  // function.
  it('gives each field the type of what it reads', () => {
    type Config = DocumentView<typeof view>;
    expectTypeOf<Config['amount']>().toEqualTypeOf<FormObject | undefined>();
    expectTypeOf<Config['texts']['mask']>().toEqualTypeOf<string | undefined>();
    expectTypeOf<Config['max']>().toEqualTypeOf<number>();
    expectTypeOf<Config['enabled']>().toEqualTypeOf<boolean | undefined>();
  });
});
