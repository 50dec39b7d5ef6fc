import { Injectable, inject } from '@angular/core';

import { JourneyRecord, emptyJourney } from './journey-record';

/** What a form held when its step was left, see `TypedAnswers`. */
export interface TypedAnswer {
  name: string;
  /** What the known value of this field may be called. */
  property?: string;
  value: unknown;
  /** What the order said of it when the form was filled in. */
  known?: unknown;
}

/** Of plain values; the functions that load screens are shared. */
function copyOf<T>(value: T): T {
  if (Array.isArray(value)) return value.map(copyOf) as T;
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, copyOf(member)])) as T;
}

/**
 * The one owner of what a journey learns. Each step goes on from the record as it found it: what the steps after it
 * wrote before the retailer came back is gone, and they write it again on the way to the summary, with their forms
 * filled in. So nobody has to know which member belongs to which customer, line or device.
 */
@Injectable({ providedIn: 'root' })
export class JourneyMemory {
  record = emptyJourney();
  /** What was typed stands beside the record: it waits for the retailer who comes again. */
  typed = new Map<string, TypedAnswer[]>();
  /** The record as each step found it. */
  private found = new Map<object, JourneyRecord>();
  /** The last order that was sent, and its id. */
  private sent = { content: '', id: '' };

  /** Another customer stands at the counter. */
  begin(requestId: string): void {
    this.record = { ...emptyJourney(), requestId };
    this.typed = new Map();
    this.found = new Map();
    this.sent = { content: '', id: '' };
  }

  startOver(step: object): void {
    const found = this.found.get(step);
    if (found) this.record = copyOf(found);
    else this.found.set(step, copyOf(this.record));
  }

  /** For what is learnt when the step that asked has been passed: later steps find it too, should they start over. */
  learn(news: Partial<JourneyRecord>): void {
    for (const record of [this.record, ...this.found.values()]) Object.assign(record, news);
  }

  /**
   * A copy for one try, with the id by which the backend knows the order when it comes again. An order that differs in
   * anything is another one.
   */
  orderOf<T extends object>(order: T): T & { request_id: string } {
    const content = JSON.stringify(order);
    if (content !== this.sent.content) this.sent = { content, id: crypto.randomUUID() };
    return { ...copyOf(order), request_id: this.sent.id };
  }
}

class View {
  readonly journeyMemory = inject(JourneyMemory);
}

/** The base of a service that shows members of the record as its own. */
export function viewOfJourney<K extends keyof JourneyRecord>(...names: K[]): new () => View & Pick<JourneyRecord, K> {
  class Showing extends View {}
  for (const name of names) {
    Object.defineProperty(Showing.prototype, name, {
      get(this: View) {
        return this.journeyMemory.record[name];
      },
      set(this: View, value: JourneyRecord[K]) {
        this.journeyMemory.record[name] = value;
      },
    });
  }
  return Showing as unknown as new () => View & Pick<JourneyRecord, K>;
}
