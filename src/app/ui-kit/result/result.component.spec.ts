/*
 * Checks when a result screen uses its document's texts and when its own words, with fake time in
 * place of real waiting. The helper show builds the screen around a given load and returns update,
 * which passes on what the document has by then and lists the visible heading and buttons.
 */
import { TestBed } from '@angular/core/testing';

import { Loading } from '@core/loading';
import { ResultComponent } from './result.component';

describe('a result', () => {
  afterEach(() => vi.useRealTimers());

  const show = (work: () => Promise<unknown>) => {
    // Must come before the component is created, because its constructor already starts the 3 s
    // timer.
    vi.useFakeTimers();
    const fixture = TestBed.createComponent(ResultComponent);
    const document = new Loading(work);
    const home = vi.fn();
    const configured = { heading: { show: true, label: 'Listo' }, action: { show: true, label: 'SALIR' } };
    const update = () => {
      const isReady = document.state === 'ready';
      const heading = isReady ? configured.heading : undefined;
      // The second button has no label of its own and is hidden by the document, so it never
      // appears. The third gets its label only from the ready document.
      const buttons = [
        { action: isReady ? configured.action : undefined, label: 'VOLVER', run: home },
        { action: isReady ? { show: false } : undefined, run: home },
        { action: isReady ? { show: true, label: 'MÁS' } : undefined, run: home },
      ];
      fixture.componentRef.setInput('heading', heading);
      fixture.componentRef.setInput('buttons', buttons);
      fixture.detectChanges();
      const { nativeElement } = fixture;
      return [...nativeElement.querySelectorAll('h1, ion-button')].map((one: Element) => one.textContent?.trim());
    };
    const inputs = { outcome: 'done', home, document, ownWords: { heading: 'Hecho' } };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    void document.load();
    return update;
  };

  it('waits 3 s for its document, then speaks for itself, and no button changes under the finger', async () => {
    const update = show(() => new Promise((resolve) => setTimeout(resolve, 5000, {})));
    expect(update()).toEqual([]);
    await vi.advanceTimersByTimeAsync(3100);
    expect(update()).toEqual(['Hecho', 'VOLVER']);
    await vi.advanceTimersByTimeAsync(2000);
    // The document came at 5 s. The heading follows it, but the buttons were fixed at 3 s: VOLVER
    // doesn't become SALIR, and MÁS stays out.
    expect(update()).toEqual(['Listo', 'VOLVER']);
  });

  it('speaks for itself at once where the document failed', async () => {
    const update = show(() => Promise.reject(new Error('down')));
    await vi.advanceTimersByTimeAsync(1);
    // A failed document no longer counts as loading, so 1 ms is enough and the 3 s don't apply.
    expect(update()).toEqual(['Hecho', 'VOLVER']);
  });

  it('keeps nobody waiting for what the backend said', () => {
    const fixture = TestBed.createComponent(ResultComponent);
    const document = new Loading(() => new Promise(() => undefined));
    const inputs = { outcome: 'failed', home: vi.fn(), document, heading: 'Sin crédito', ownWords: { message: 'Ups' } };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    // The exact match also proves that neither the own message nor a button shows while the
    // document is pending.
    expect(fixture.nativeElement.textContent.trim()).toBe('Sin crédito');
  });
});
