/**
 * What a screen must load before it can show itself. Its template asks `state`; "failed" shows `kv-load-failed`,
 * whose retry calls `load()` again. What was loaded stays while it is loaded anew.
 */
export class Loading<T> {
  value?: T;
  failed = false;
  private latest?: object;

  constructor(private readonly work: () => Promise<T>) {}

  get state(): 'loading' | 'ready' | 'failed' {
    if (this.value !== undefined) return 'ready';
    return this.failed ? 'failed' : 'loading';
  }

  /** Never rejects: a failure is a state. Of two loads under way the later one counts. */
  async load(): Promise<T | undefined> {
    const load = (this.latest = {});
    this.failed = false;
    try {
      const value = await this.work();
      if (this.latest === load) this.value = value;
    } catch (error) {
      console.warn(error);
      if (this.latest === load) this.failed = true;
    }
    return this.value;
  }

  /** For a screen that is entered again. */
  async loadIfFailed(): Promise<void> {
    if (this.state === 'failed') await this.load();
  }
}
