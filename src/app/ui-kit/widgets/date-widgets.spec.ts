import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Type } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';

import { CalendarFormComponent } from './calendar-form.component';
import { ExpeditionDateComponent } from './expedition-date.component';

function open<T extends CalendarFormComponent | ExpeditionDateComponent>(
  component: Type<T>,
  inputs: Record<string, unknown>,
): { fixture: ComponentFixture<T>; widget: T; reports: string[] } {
  TestBed.configureTestingModule({ providers: [{ provide: AnalyticsService, useValue: {} }] });
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const reports: string[] = [];
  const widget = fixture.componentInstance;
  widget.kvChange.subscribe((value) => reports.push(value));
  fixture.detectChanges();
  return { fixture, widget, reports };
}

describe('kv-calendar-form', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 11, 20, 22), toFake: ['Date'] }));
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['yyyy-mm-dd', '2024-05-03', '2024-12-25'],
    ['dd/mm/yyyy', '03/05/2024', '25/12/2024'],
  ])('speaks ISO to the calendar and %s to the form', (formatBackend, reported, holiday) => {
    const { fixture, widget, reports } = open(CalendarFormComponent, {
      formatBackend,
      inputFormat: 'dd/mm/yyyy',
      minDate: '100 years',
      maxDate: '0 days',
      holidayList: [{ value: holiday }],
    });
    expect([widget.minDateSelect, widget.maxDateSelect]).toEqual(['1924-12-20', '2024-12-20']);
    const days = ['2024-12-24', '2024-12-25', '2024-12-28', '2024-12-29', '2024-12-30'];
    expect(days.filter(widget.isWeekday)).toEqual(['2024-12-24', '2024-12-30']);

    widget.changeDate({ detail: { value: '2024-05-03T23:59:00' } });
    fixture.detectChanges();
    expect(reports).toEqual([reported]);
    expect(fixture.nativeElement.textContent).toContain('03/05/2024');

    widget.writeValue(holiday);
    expect(widget.dateText).toBe('25/12/2024');
  });

  it('ends 18 years ago for a negative distance', () => {
    expect(open(CalendarFormComponent, { maxDate: '-18 years' }).widget.maxDateSelect).toBe('2006-12-20');
  });

  it('keeps a picked date on an empty write and loses it on a clear', async () => {
    const { widget, reports } = open(CalendarFormComponent, { value: '2024-05-03' });
    widget.writeValue('');
    await Promise.resolve();
    expect(reports).toEqual(['2024-05-03']);
    widget.writeValue('');
    widget.clear();
    widget.writeValue('');
    await Promise.resolve();
    expect(reports).toEqual(['2024-05-03']);
    expect(widget.dateText).toBe('');
  });

  it('shows the error of a required date when it closes without one', () => {
    const { widget, reports } = open(CalendarFormComponent, { required: true });
    widget.openCalender();
    expect(widget.color()).toBe('untouched');
    widget.openCalender();
    expect(reports).toEqual(['']);
    expect(widget.color()).toBe('error');
  });
});

describe('kv-expedition-date', () => {
  const options = [
    { name: 'Mes', value: '' },
    { name: 'Marzo', value: '03' },
  ];
  const year = (value: string) => ({ detail: { value } });

  it.each([
    ['dd/mm/yyyy', '15/03/1990', '15/03/1990'],
    ['yyyy-mm-dd', '1990-03-15', '1990-03-15'],
    ['yyyy-mm-dd', '15-3-1990', '1990-03-15'],
    ['dd/mm/yyyy', '15-3-1990', '15/03/1990'],
    ['mm/yyyy', '03/1990', '03/1990'],
  ])('with the pattern %s a written %s comes back as %s', (formatOut, written, reported) => {
    const { fixture, widget, reports } = open(ExpeditionDateComponent, { formatOut, options });
    widget.registerOnChange(() => undefined);
    widget.writeValue(written);
    fixture.detectChanges();
    expect([widget.month, widget.year]).toEqual(['03', '1990']);
    expect(reports).toEqual([reported]);
    expect(fixture.nativeElement.querySelector('kv-select-form').textContent).toContain('Marzo');
  });

  it.each([
    [{}, '1800', ''],
    [{}, '1801', '01/03/1801'],
    [{}, '2999', '01/03/2999'],
    [{}, '3000', ''],
    [{}, '199', ''],
    [{ minYear: undefined, maxYear: undefined }, '9999', '01/03/9999'],
    [{ formatOut: '' }, '1990', ''],
  ])('with %o the year %s gives "%s"', (inputs, typed, reported) => {
    const { widget, reports } = open(ExpeditionDateComponent, { formatOut: 'dd/mm/yyyy', options, ...inputs });
    widget.month = '03';
    widget.onChange2(year(typed));
    expect(reports).toEqual([reported]);
  });

  it('reports nothing whole until both are there', () => {
    const { widget, reports } = open(ExpeditionDateComponent, { formatOut: 'yyyy-mm-dd', options, required: true });
    widget.month = '03';
    widget.changeSelectOpction();
    expect(widget.colorInput()).toBe('error');
    widget.onChange2(year('1990'));
    expect(reports).toEqual(['', '1990-03-01']);
  });

  it('takes no day that does not exist, written or corrected', () => {
    const { widget, reports } = open(ExpeditionDateComponent, { formatOut: 'yyyy-mm-dd', options });
    widget.registerOnChange(() => undefined);
    widget.writeValue('1990-02-31');
    expect([widget.month, widget.year]).toEqual(['', '']);
    widget.writeValue('1990-03-31');
    widget.month = '02';
    widget.changeSelectOpction();
    expect(reports).toEqual(['', '1990-03-31', '1990-02-01']);
  });
});
