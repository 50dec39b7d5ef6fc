/** Runs what a tap asks for, and ignores further taps until that has ended. */
export class OneAtATime {
  running = false;

  async run(work: () => Promise<unknown>): Promise<void> {
    if (this.running) return;
    this.running = true;
    try {
      await work();
    } finally {
      this.running = false;
    }
  }
}
