/*
 * Drives a real select through its DOM and records in one list what it tells the form and the
 * screen, so that the order of the two calls is checked as well.
 */
import { TestBed } from '@angular/core/testing';

import { SelectComponent } from './select.component';

describe('kv-select', () => {
  it('finds a value by its content, tells the form and the screen, and keeps quiet about what it holds already', () => {
    const fixture = TestBed.createComponent(SelectComponent);
    const told: unknown[] = [];
    const element: HTMLElement = fixture.nativeElement;
    const tap = (selector: string) => {
      element.querySelector<HTMLElement>(selector)!.click();
      fixture.detectChanges();
    };
    fixture.componentInstance.registerOnChange((value) => told.push(['form', value]));
    fixture.componentInstance.kvChange.subscribe((value) => told.push(['screen', value]));
    fixture.componentRef.setInput('options', [
      { name: 'Enero', value: { month: 1 } },
      { name: 'Febrero', value: { month: 2 } },
      { name: 'Otro febrero', value: { month: 2 } },
    ]);
    // A new object, equal to two options by content but identical to neither: the first match,
    // 'Febrero', is selected.
    fixture.componentInstance.writeValue({ month: 2 });
    fixture.detectChanges();
    expect(element.textContent).toContain('Febrero');

    tap('button');
    // This is the option already selected, so the list closes and nobody is told.
    tap('[role=option]:nth-child(2)');
    expect(told).toEqual([]);
    expect(element.querySelector('[role=listbox]')).toBeNull();

    tap('button');
    // Equal in value but another entry, so it counts as a change.
    tap('[role=option]:nth-child(3)');
    expect(told).toEqual([
      ['form', { month: 2 }],
      ['screen', { month: 2 }],
    ]);
    expect(element.querySelector('.text')!.textContent).toBe('Otro febrero');
  });
});
