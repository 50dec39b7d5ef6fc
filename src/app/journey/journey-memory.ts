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
  /** The ids of the orders that were sent, by their content. */
  private sent = new Map<string, string>();

  /** Another customer stands at the counter. */
  begin(requestId: string): void {
    this.record = { ...emptyJourney(), requestId };
    this.typed = new Map();
    this.found = new Map();
    this.sent = new Map();
  }

  startOver(step: object): void {
    const found = this.found.get(step);
    if (found) this.record = copyOf(found);
    else this.found.set(step, copyOf(this.record));
    // The steps after it find another record.
    for (const later of this.since(step).slice(1)) this.found.delete(later);
  }

  /** For what a step learns when it has been passed: those after it find it too, should they start over. */
  learn(step: object, news: Partial<JourneyRecord>): void {
    const found = this.since(step).map((one) => this.found.get(one)!);
    for (const record of [this.record, ...found]) Object.assign(record, news);
  }

  /**
   * A copy for one try, with the id by which the backend knows the order when it comes again. An order that differs in
   * anything is another one.
   */
  orderOf<T extends object>(order: T): T & { request_id: string } {
    const content = JSON.stringify(order);
    const request_id = this.sent.get(content) ?? crypto.randomUUID();
    this.sent.set(content, request_id);
    return { ...copyOf(order), request_id };
  }

  /** The step and those after it, of which each has started over by now. */
  private since(step: object): object[] {
    const steps = [...this.found.keys()];
    return this.found.has(step) ? steps.slice(steps.indexOf(step)) : [];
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
