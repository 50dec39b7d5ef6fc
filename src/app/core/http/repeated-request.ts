import { refusalOf } from './send-once';

/**
 * Names a change that is no order, so that the backend knows it when its answer got lost and the retailer taps again:
 * the id stays for as long as nothing in the request changes. Only the last request counts, as another one in between
 * may have undone it, unless that one was refused.
 */
export class RepeatedRequest {
  private last?: { content: string; id: string };
  private former?: { content: string; id: string };

  idOf(request: object): string {
    const content = JSON.stringify(request);
    this.former = this.last;
    if (this.last?.content !== content) this.last = { content, id: crypto.randomUUID() };
    return this.last.id;
  }

  /** A refused request has undone nothing: the one before it may still come again. */
  fail(failure: unknown): void {
    if (refusalOf(failure)) this.last = this.former;
  }

  /** It was carried out, or is begun anew: the same once more is another request. */
  forget(): void {
    this.last = this.former = undefined;
  }
}
