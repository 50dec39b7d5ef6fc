import { askingAnew } from './http/asking-anew';

/** How long a screen waits for what it needs before it offers the retry. */
const SCREEN_LIMIT_MS = 20_000;

/**
 * What a screen must load before it can show itself. Its template asks `state`; "failed" shows `kv-load-failed`,
 * whose retry calls `load()` again: the backend is then asked for everything. What was loaded stays meanwhile.
 *
 * What takes longer than the limit has failed, and is ignored should it come after all.
 */
export class Loading<T> {
  value?: T;
  failed = false;
  private latest?: object;

  constructor(
    private readonly work: () => Promise<T>,
    private readonly limit = SCREEN_LIMIT_MS,
  ) {}

  get state(): 'loading' | 'ready' | 'failed' {
    if (this.value !== undefined) return 'ready';
    return this.failed ? 'failed' : 'loading';
  }

  /** Never rejects: a failure is a state. Of two loads under way the later one counts. */
  async load(): Promise<T | undefined> {
    const load = (this.latest = {});
    const work = this.failed ? () => askingAnew(this.work) : this.work;
    this.failed = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const tooLate = new Promise<never>((_, reject) => {
      timer = setTimeout(() => reject(new Error('What the screen needs has not come')), this.limit);
    });
    try {
      const value = await Promise.race([work(), tooLate]);
      if (this.latest === load) this.value = value;
    } catch (error) {
      console.warn(error);
      if (this.latest === load) this.failed = true;
    } finally {
      clearTimeout(timer);
    }
    return this.value;
  }

  /** For a screen that is entered again. */
  async loadIfFailed(): Promise<void> {
    if (this.state === 'failed') await this.load();
  }
}
