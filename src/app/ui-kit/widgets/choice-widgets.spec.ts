import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';

import { AnalyticsService } from '@core/analytics/analytics.service';

import { CheckboxFormComponent } from './checkbox-form.component';
import { ChoiceOption, findOption } from './choice-option';
import { ListCheckboxFormComponent } from './list-checkbox-form.component';
import { RadiosFormComponent } from './radios-form.component';
import { SelectFormComponent } from './select-form.component';
import { SelectInputFormComponent } from './select-input-form.component';

const label = { name: 'Departamento', value: '', childrens: [] };
const leon = { name: 'León', value: 'leon', municipios: [{ name: 'Nagarote', value: 'n' }] };
const managua = { name: 'Managua', value: 'managua', municipios: [{ name: 'Tipitapa', value: 't' }] };
const options: ChoiceOption[] = [label, leon, managua];

const log: unknown[] = [];
const track = vi.fn(async (_event: string, properties: object) => void log.push(properties));

function open<T>(component: Type<T>, inputs: Record<string, unknown>): ComponentFixture<T> {
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const outputs = fixture.componentInstance as Record<
    string,
    { subscribe?: (listen: (value: unknown) => void) => void }
  >;
  for (const name of ['kvChange', 'kvChangeChildren', 'kvCloseOptions']) {
    outputs[name]?.subscribe?.((value) => log.push(name === 'kvChange' ? value : (value ?? name)));
  }
  fixture.detectChanges();
  return fixture;
}

const textOf = (fixture: ComponentFixture<unknown>, selector = '.text'): string => {
  fixture.detectChanges();
  const element = fixture.nativeElement.querySelector(selector);
  return element.value ?? element.textContent;
};

beforeEach(() => {
  log.length = 0;
  TestBed.configureTestingModule({
    providers: [
      { provide: AnalyticsService, useValue: { track, currentPropertiesActivation: () => ({ journey: 'alta' }) } },
    ],
  });
});

it('matches options without accents and capitals, and a number with its text when nothing fits better', () => {
  expect(findOption([{ value: 'Bogotá' }], 'BOGOTA')).toBeDefined();
  expect(findOption([{ value: 5 }, { value: '5' }], '5')).toEqual({ value: '5' });
  expect(findOption([{ value: 5 }], '5')).toEqual({ value: 5 });
  expect(findOption([{ value: { id: 1 } }], { id: 2 })).toBeUndefined();
  expect(findOption([{ value: { id: 1 } }], { id: 1 })).toBeDefined();
  expect(findOption([{ name: 'sin valor' }], undefined)).toBeUndefined();
});

describe.each([SelectFormComponent, SelectInputFormComponent])('the list field %o', (component) => {
  /** What the form does with a reported value. */
  function bind(fixture: ComponentFixture<SelectFormComponent | SelectInputFormComponent>): FormControl {
    const widget = fixture.componentInstance;
    const control = new FormControl<unknown>('');
    new FormGroup({ control }, { updateOn: 'blur' });
    widget.writeValue('');
    widget.registerOnChange(() => undefined);
    control.registerOnChange((value: unknown) => widget.writeValue(value));
    widget.kvChange.subscribe((value) => control.setValue(value));
    return control;
  }

  it('brings its default option into the control, and its children with it', async () => {
    const fixture = open(component as Type<SelectFormComponent>, { options, value: 'leon', children: 'municipios' });
    const control = bind(fixture);
    expect(control.value).toBe('');
    await fixture.whenStable();
    expect(control.value).toBe('leon');
    expect(textOf(fixture)).toBe('León');
    expect(log).toEqual([{ children: 'municipios', childrens: leon.municipios }, 'leon']);
  });

  it('keeps its choice on an empty write and loses it on a clear', async () => {
    const fixture = open(component as Type<SelectFormComponent>, { options, value: '' });
    const control = bind(fixture);
    await fixture.componentInstance.onSelect(managua);
    control.setValue('');
    await fixture.whenStable();
    expect(control.value).toBe('managua');

    fixture.componentInstance.clear();
    control.setValue('');
    await fixture.whenStable();
    expect(control.value).toBe('');
    expect(textOf(fixture)).not.toContain('Managua');
  });

  it('stays empty when the clear follows the empty write', async () => {
    const fixture = open(component as Type<SelectFormComponent>, { options, value: 'leon' });
    const control = bind(fixture);
    await fixture.whenStable();
    control.setValue('');
    fixture.componentInstance.clear();
    await fixture.whenStable();
    expect(control.value).toBe('');
  });

  it('shows an option without a value as chosen', async () => {
    const none = { name: 'Ninguno' };
    const fixture = open(component as Type<SelectFormComponent>, { options: [...options, none], value: 'leon' });
    await fixture.componentInstance.onSelect(none);
    expect(textOf(fixture)).toBe(component === SelectFormComponent ? 'Ninguno' : '');
    expect(fixture.componentInstance.select).toBe(none);
  });

  it('reports a choice once, with its children, and a second tap on it not at all', async () => {
    const fixture = open(component as Type<SelectFormComponent>, { options, value: '', children: 'municipios' });
    bind(fixture);
    await fixture.componentInstance.onSelect(managua);
    await fixture.componentInstance.onSelect(managua);
    const children = { children: 'municipios', childrens: managua.municipios };
    expect(log).toEqual(['managua', children, 'kvCloseOptions', 'kvCloseOptions']);
  });

  it('shows a value that was written before its options came', async () => {
    const fixture = open(component as Type<SelectFormComponent>, {
      options: [label],
      value: '',
      children: 'municipios',
    });
    const control = bind(fixture);
    control.setValue('leon');
    fixture.componentRef.setInput('options', options);
    expect(textOf(fixture)).toBe('León');
    await fixture.whenStable();
    expect(log).toEqual([{ children: 'municipios', childrens: leon.municipios }]);
  });

  it('works by keyboard without submitting the form around it', async () => {
    const fixture = open(component as Type<SelectFormComponent>, { options, value: '' });
    const field: HTMLElement = fixture.nativeElement.querySelector('[role=combobox]');
    const press = (key: string) => {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      field.dispatchEvent(event);
      fixture.detectChanges();
      return event.defaultPrevented;
    };
    expect(press('ArrowDown')).toBe(true);
    press('ArrowDown');
    press('ArrowDown');
    expect(document.getElementById(field.getAttribute('aria-activedescendant') ?? '')?.textContent).toContain(
      'Managua',
    );
    expect(press('Enter')).toBe(true);
    await fixture.whenStable();
    expect(log).toEqual(['managua', 'kvCloseOptions']);
  });
});

describe('kv-select-form', () => {
  it('tracks a choice before it reports it, and only the last of two quick ones', async () => {
    const { componentInstance: widget } = open(SelectFormComponent, { options, value: '', trackSegment: 'Invoice' });
    const first = widget.onSelect(leon);
    const second = widget.onSelect(managua);
    await Promise.all([first, second]);
    expect(track).toHaveBeenCalledWith('Invoice', { journey: 'alta', invoice_delivery: 'Managua' });
    expect(log.filter((entry) => typeof entry === 'string' && entry !== 'kvCloseOptions')).toEqual(['managua']);
    expect(log.findIndex((entry) => typeof entry === 'object')).toBeLessThan(log.indexOf('managua'));
  });

  it('reports a choice also while its event waits for the network', async () => {
    track.mockReturnValueOnce(new Promise(() => undefined));
    const { componentInstance: widget } = open(SelectFormComponent, {
      options,
      value: 'leon',
      trackSegment: 'Invoice',
    });
    await widget.onSelect(managua);
    expect(log).toContain('managua');
  });

  it.each([
    [{ disabled: true, required: true, erros: true }, 'disabled'],
    [{ required: true, erros: true }, 'error'],
    [{ required: true, status: 'touched' }, 'error'],
    [{ required: true, status: 'touched', value: 'leon' }, 'touched'],
    [{ required: true }, 'untouched'],
  ])('looks by its state: %o', (inputs, look) => {
    expect(open(SelectFormComponent, { options, ...inputs }).componentInstance.color()).toBe(look);
  });
});

describe('kv-select-input-form', () => {
  const many = Array.from({ length: 25 }, (_, index) => ({ name: `Barrio (${index})`, value: index }));

  it('narrows the list to ten and takes signs literally', () => {
    const { componentInstance: widget } = open(SelectInputFormComponent, { options: many });
    widget.toogleOptions();
    expect(widget.optionsSimilars).toEqual(many.slice(0, 10));
    const found = (value: string) => {
      widget.ionChangeInputs({ detail: { value } });
      return widget.optionsSimilars.length;
    };
    expect([found('BARRIO'), found('(2'), found('.*'), found('')]).toEqual([10, 6, 0, 10]);
  });

  it('gives up its choice while typing, and can take the same one again', async () => {
    const fixture = open(SelectInputFormComponent, { options: many, value: 3 });
    const widget = fixture.componentInstance;
    expect(textOf(fixture)).toBe('Barrio (3)');
    widget.toogleOptions();
    widget.ionChangeInputs({ detail: { value: '(3' } });
    await widget.onSelect(widget.optionsSimilars[0]);
    expect(log).toEqual(['', 3, 'kvCloseOptions']);
    expect(textOf(fixture)).toBe('Barrio (3)');
  });
});

describe('kv-radios-form', () => {
  it('takes free text for an option without a value, and leaves the document alone', () => {
    const shared = [
      { name: 'Claro', value: 'c' },
      { name: 'Otro', value: '' },
    ];
    const fixture = open(RadiosFormComponent, { options: shared });
    const radios = () => [...fixture.nativeElement.querySelectorAll('[type=radio]')] as HTMLInputElement[];
    radios()[1].click();
    fixture.detectChanges();
    // Nothing is typed yet, but the tap shows.
    expect(radios().map(({ checked }) => checked)).toEqual([false, true]);

    const box: HTMLInputElement = fixture.nativeElement.querySelector('[type=text]');
    box.value = 'Cable';
    box.dispatchEvent(new Event('input'));
    fixture.detectChanges();
    expect(radios().map(({ checked }) => checked)).toEqual([false, true]);
    radios()[0].click();
    expect(log).toEqual(['', 'Cable', 'c']);
    expect(shared[1].value).toBe('');
  });

  it('shortens names only when both settings are given', () => {
    const { componentInstance: widget } = open(RadiosFormComponent, { hiddenLettersShow: '3', hiddenCharset: '****' });
    expect(widget.textToShow('Mariana')).toBe('Mar****');
    widget.hiddenCharset = '';
    expect(widget.textToShow('Mariana')).toBe('Mariana');
  });
});

describe('checkbox lists', () => {
  const [a, b] = [
    { name: 'A', value: 'a' },
    { name: 'B', value: 'b' },
  ];

  it('reports the ticked values in the order of the ticks', () => {
    const { componentInstance: widget } = open(CheckboxFormComponent, { items: [a, b] });
    [a, b, a].forEach((item) => widget.onClickCheckbox(item));
    expect(log).toEqual([['a'], ['a', 'b'], ['b']]);
  });

  it('never leaves an answer in the form that the screen no longer shows', () => {
    const { componentInstance: widget } = open(ListCheckboxFormComponent, { options: [a, b] });
    widget.radioIsSelect(true);
    expect(log).toEqual([]);
    widget.radioIsSelect(false);
    widget.radioIsSelect(true);
    widget.onClickCheckbox(a);
    widget.radioIsSelect(true);
    expect(log).toEqual([[''], [], ['a'], []]);
  });
});
