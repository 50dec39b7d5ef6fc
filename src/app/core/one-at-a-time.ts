/** Runs what a tap asks for, and ignores further taps until that has ended. */
export class OneAtATime {
  running = false;

  async run<T>(work: () => Promise<T>): Promise<T | undefined> {
    if (this.running) return undefined;
    this.running = true;
    try {
      return await work();
    } finally {
      this.running = false;
    }
  }
}
