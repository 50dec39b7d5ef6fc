/**
 * Names a change that is no order, so that the backend knows it when its answer got lost and the retailer taps again:
 * the id stays for as long as nothing in the request changes. Only the last request counts, as another one in between
 * may have undone it.
 */
export class RepeatedRequest {
  private last?: { content: string; id: string };

  idOf(request: object): string {
    const content = JSON.stringify(request);
    if (this.last?.content !== content) this.last = { content, id: crypto.randomUUID() };
    return this.last.id;
  }

  /** It was carried out, or is begun anew: the same once more is another request. */
  forget(): void {
    this.last = undefined;
  }
}
