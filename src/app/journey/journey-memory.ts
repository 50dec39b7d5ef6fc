import { Injectable, inject } from '@angular/core';

import { isSamePerson } from '@core/documents/preloaded-customer';
import { BENEATH, openScreens } from '@core/modals/open-screens';
import { RunningJourney } from '@core/ports/ports';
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

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Records of a list are known by their names, as parameters are, or else by their places. Other values have none. */
function membersOf(value: unknown = {}): Map<string, unknown> | undefined {
  if (typeof value !== 'object' || value === null) return undefined;
  if (!Array.isArray(value)) return new Map(Object.entries(value));
  const isRecord = (one: unknown): one is { name?: string } => typeof one === 'object' && one !== null;
  return value.every(isRecord) ? new Map(value.map((one, place) => [String(one.name ?? place), one])) : undefined;
}

/** The value with what has changed between two others. */
function withChange<T>(value: T, before: unknown, after: T): T {
  if (isSame(before, after)) return value;
  const [result, was, is] = [value, before, after].map(membersOf);
  if (after === undefined || !result || !was || !is) return after;
  for (const name of was.keys()) if (!is.has(name)) result.delete(name);
  for (const [name, member] of is) {
    if (!isSame(was.get(name), member)) result.set(name, withChange(result.get(name), was.get(name), member));
  }
  return (Array.isArray(after) ? [...result.values()] : Object.fromEntries(result)) as T;
}

/** The record as a step found it, and as it left it. */
interface Step {
  found: JourneyRecord;
  left?: JourneyRecord;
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
  private steps = new Map<object, Step>();
  /** The ids of the orders that were sent, by their content. */
  private sent = new Map<string, string>();
  /** The number of the document by which the customer was named last. It outlives every way back. */
  private customer?: string;
  /** The steps from which photos or files have gone under the record's id, by their screens. */
  private filing = new Set<string>();

  /** Another customer stands at the counter. */
  begin(requestId: string = crypto.randomUUID()): void {
    this.record = { ...emptyJourney(), requestId };
    this.customer = undefined;
    this.filing.clear();
    this.typed = new Map();
    this.steps = new Map();
    this.sent = new Map();
  }

  /** These members are again as every journey begins with them. */
  forget(...names: (keyof JourneyRecord)[]): void {
    const empty = emptyJourney();
    Object.assign(this.record, Object.fromEntries(names.map((name) => [name, empty[name]])));
  }

  /** A correction keeps what later steps wrote, for `pass` to put it back. */
  startOver(step: object, isCorrection = false): void {
    const known = this.steps.get(step);
    if (!known) this.steps.set(step, { found: copyOf(this.record) });
    else this.goBackTo(known.found);
    if (isCorrection) return;
    // The steps after it find another record.
    for (const [later] of this.since(step).slice(1)) this.steps.delete(later);
  }

  /** Photos or files of the customer are sent from the step that is seen. */
  sendsFile(): void {
    const isSeen = ({ id, classList }: Element) => this.flow.includes(id) && !classList.contains(BENEATH);
    const seen = openScreens().findLast(isSeen);
    if (seen) this.filing.add(seen.id);
  }

  /**
   * A step names the customer by a document's number. The first number after a photo is that of the photographed
   * person, and one that hardly differs from the last is a correction. Another person gets an id of their own. Gives
   * the first step up to here whose photos or files then have to be taken again.
   */
  nameCustomer(number: string | undefined, step: string): string | undefined {
    const last = this.customer;
    if (!number) return undefined;
    this.customer = number;
    if (!last || isSamePerson(last, number)) return undefined;
    const [first] = this.filedUpTo(step);
    this.renewId();
    return first;
  }

  /** A step that has started over photographs a person from the beginning: maybe another one than before. */
  photographCustomer(step: string): void {
    // What an earlier step has filed would be lost.
    if (this.filedUpTo(step).some((id) => id !== step)) return;
    const { dataConfirmActivation, currentUserDocument } = this.record;
    this.customer = dataConfirmActivation.customer.identification || currentUserDocument;
    // Whoever has been named before can only be named anew there.
    if (!this.customer && this.filing.size) this.renewId();
  }

  /** The step leads on. After a correction nobody comes to the later steps again: they have learnt of it too. */
  pass(step: object, isCorrection: boolean): void {
    const [own, ...later] = this.since(step);
    if (!own) return;
    const [, corrected] = own;
    const before = corrected.left;
    const after = (corrected.left = copyOf(this.record));
    if (!isCorrection) return;
    for (const [, one] of later) {
      one.found = withChange(one.found, before, after);
      one.left = withChange(one.left ?? one.found, before, after);
      this.goBackTo(one.left);
    }
  }

  /** For what a step learns when it has been passed: those after it find it too, should they start over. */
  learn(step: object, news: Partial<JourneyRecord>): void {
    const known = this.since(step).flatMap(([, { found, left }]) => (left ? [found, left] : [found]));
    for (const record of [this.record, ...known]) Object.assign(record, news);
  }

  /**
   * A copy for one try, with the id by which the backend knows the order when it comes again. An order that differs in
   * anything is another one, but not by photos that were taken again.
   */
  orderOf<T extends object>(order: T): T & { request_id: string } {
    const content = JSON.stringify(order).replaceAll(this.record.requestId || ' ', ' ');
    const request_id = this.sent.get(content) ?? crypto.randomUUID();
    this.sent.set(content, request_id);
    return { ...copyOf(order), request_id };
  }

  private get flow(): string[] {
    return this.record.currentComponentsInFlow.map(({ modal_name }) => modal_name);
  }

  private filedUpTo(step: string): string[] {
    const { flow } = this;
    return flow.slice(0, flow.indexOf(step) + 1).filter((id) => this.filing.has(id));
  }

  private renewId(): void {
    this.record.requestId = crypto.randomUUID();
    this.filing.clear();
  }

  /** The id stays: photos and files have been sent under it. */
  private goBackTo(record: JourneyRecord): void {
    this.record = { ...copyOf(record), requestId: this.record.requestId };
  }

  /** The step and those after it, of which each has started over by now. */
  private since(step: object): [object, Step][] {
    const steps = [...this.steps];
    const place = steps.findIndex(([one]) => one === step);
    return place < 0 ? [] : steps.slice(place);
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

/** What the floors below know of the journey. The start needs this much of it, and not the engine. */
@Injectable({ providedIn: 'root' })
export class RunningJourneyView
  extends viewOfJourney(
    'currentFlow',
    'nationality',
    'journey',
    'currentFlowAllFlow',
    'currentUserType',
    'requestId',
    'dataPreloadedCustomer',
  )
  implements RunningJourney
{
  sendsFile(): void {
    this.journeyMemory.sendsFile();
  }
}
