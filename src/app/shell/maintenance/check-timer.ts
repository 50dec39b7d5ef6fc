const CHECK_MS = 60000;

/** Repeats a check while a notice is shown. */
export class CheckTimer {
  private timer?: ReturnType<typeof setInterval>;

  start(check: () => void): void {
    this.stop();
    this.timer = setInterval(check, CHECK_MS);
  }

  stop(): void {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  /** False once the notice is gone: an answer that comes then must not lead the retailer away. */
  get running(): boolean {
    return this.timer !== undefined;
  }
}
