/*
 * Checks on fake timers when whenBetweenCustomers resolves, with one field and one modal element
 * standing in for the page.
 */
import { whenBetweenCustomers } from './between-customers';

const MINUTE = 60_000;

describe('the time between two customers', () => {
  const number = document.createElement('input');
  // The code under test reads the presented property, so a plain element that carries it is
  // enough.
  const screen = Object.assign(document.createElement('ion-modal'), { presented: false });
  let isFree: boolean;

  beforeEach(() => {
    vi.useFakeTimers();
    // Other specs may have left fields behind.
    document.body.replaceChildren(number, screen);
    number.value = '8812';
    isFree = false;
    // The number must stand in the field by now, or the promise would resolve without waiting.
    void whenBetweenCustomers().then(() => (isFree = true));
  });

  afterEach(() => {
    vi.useRealTimers();
    number.remove();
    screen.remove();
  });

  it('begins when a number is erased, without any screen that closes', async () => {
    await vi.advanceTimersByTimeAsync(MINUTE);
    expect(isFree).toBe(false);
    number.value = '';
    await vi.advanceTimersByTimeAsync(3000);
    expect(isFree).toBe(true);
  });

  // An open screen sets the count of untouched looks back to 0. After it closes, 4 minutes make
  // about 240 looks, short of 300; 2 more pass that and the second calm look.
  it('begins some minutes after the last touch of a number that was left standing', async () => {
    await vi.advanceTimersByTimeAsync(4 * MINUTE);
    screen.presented = true;
    await vi.advanceTimersByTimeAsync(10 * MINUTE);
    screen.presented = false;
    await vi.advanceTimersByTimeAsync(4 * MINUTE);
    expect(isFree).toBe(false);
    await vi.advanceTimersByTimeAsync(2 * MINUTE);
    expect(isFree).toBe(true);
  });
});
