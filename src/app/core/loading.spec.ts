/*
 * Takes Loading past its limit and through a retry on fake timers, with promises that the test
 * settles by hand.
 */
import { Loading } from './loading';

describe('Loading', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockReturnValue();
  });
  afterEach(() => vi.useRealTimers());

  it('fails when nothing comes, and ignores what comes after that', async () => {
    // One resolver for each call of the work: the first load's at 0, the retry's at 1.
    const answers: ((value: string) => void)[] = [];
    const loading = new Loading(() => new Promise<string>((resolve) => answers.push(resolve)));
    void loading.load();
    await vi.advanceTimersByTimeAsync(19_000);
    expect(loading.state).toBe('loading');
    await vi.advanceTimersByTimeAsync(1000);
    expect(loading.state).toBe('failed');

    const retry = loading.load();
    expect(loading.state).toBe('loading');
    // The first race was lost at 20 seconds, so this answer can't become the value.
    answers[0]('late');
    answers[1]('in time');
    expect(await retry).toBe('in time');
    expect(loading.state).toBe('ready');
    expect(vi.getTimerCount()).toBe(0);
  });
});
