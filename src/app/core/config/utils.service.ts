/*
 * Answers questions about configuration documents and applies shared rules for versions,
 * comparisons, paths and phone numbers. It keeps no state: results depend on the arguments and the
 * environment. Version filtering runs in two steps, first dropping objects out of bounds and
 * switching on bounded ones, then leaving out what is still hidden. The two document filters are
 * arrow functions, so they keep their `this` when handed over as bare callbacks.
 */
import { Injectable } from '@angular/core';

import { environment } from '../environment/environment';
import { ConfigurationDocument, FormObject, FormattingEntry, KeyValue } from './configuration-document';
import { shownObjects } from './ordering';
import { reachesVersion, withinVersion } from './versions';

type Optional<T> = T | null | undefined;

/** Look-ups in configuration documents and the small rules that all screens share. */
@Injectable({ providedIn: 'root' })
export class UtilsService {
  toSecsToMs(seconds: number): number {
    return seconds * 1000;
  }

  getPath(url: string): string {
    return environment.endpoints.getPath(url);
  }

  /** The form objects that this app version shows. */
  filterFormObjects(document: Optional<ConfigurationDocument>): FormObject[] | undefined {
    // The version step must come first, because it can turn `show` on for an object that
    // `shownObjects` would otherwise drop. A document without form objects gives undefined, one
    // with an empty list gives an empty list.
    return document?.form_objects && shownObjects(this.ofThisVersion(document).form_objects ?? []);
  }

  /**
   * A filter for `DocumentsService.view`: leaves out the form objects of other versions. One with a version bound is
   * shown within it, whatever its own `show` says, unless it is optional. Hidden ones stay, as a screen may need what
   * else they say: a mask, the texts of an alert.
   */
  readonly ofThisVersion = (document: ConfigurationDocument): ConfigurationDocument => ({
    ...document,
    form_objects: document.form_objects
      ?.filter(
        (object) =>
          this.validateMinVersion(this.findCharacteristics(object, 'min_version')) &&
          this.validateMaxVersion(this.findCharacteristics(object, 'max_version')),
      )
      .map((object) => {
        // Looks for the entry, not its value, so a bound that is present but empty still counts as
        // one.
        const bounded = ['min_version', 'max_version'].some((key) => this.findGeneralCharacteristics(object, key));
        // With `show` false and a min_version of 2.9.0 that is met, the object comes out shown;
        // were it optional too, it would stay hidden. The spread makes a copy, as the document may
        // be the cached one.
        return bounded && !object.show ? { ...object, show: !object.optional } : object;
      }),
  });

  /** As `ofThisVersion`, for documents in which a hidden object is as good as none. */
  readonly withShownObjects = (document: ConfigurationDocument): ConfigurationDocument => ({
    ...document,
    form_objects: this.filterFormObjects(document),
  });

  findCharacteristics(object: Optional<{ characteristics?: KeyValue[] }>, key: string): string | undefined {
    return this.findGeneralCharacteristics(object, key)?.value;
  }

  /**
   * The first entry with the key wins. Callers that must tell a missing entry from one without a
   * value need this method rather than `findCharacteristics`.
   */
  findGeneralCharacteristics(object: Optional<{ characteristics?: KeyValue[] }>, key: string): KeyValue | undefined {
    return object?.characteristics?.find((entry) => entry.key === key);
  }

  findParameters(object: Optional<{ parameters?: KeyValue[] }>, key: string): string | undefined {
    return this.findParam(object?.parameters, key);
  }

  findParam(entries: Optional<KeyValue[]>, key: string): string | undefined {
    return entries?.find((entry) => entry.key === key)?.value;
  }

  findFormatting(document: Optional<ConfigurationDocument>, key: string): string | undefined {
    return this.findFormattingObject(document, key)?.value;
  }

  findFormattingObject(document: Optional<ConfigurationDocument>, key: string): FormattingEntry | undefined {
    return document?.formatting?.find((entry) => entry.key === key);
  }

  /**
   * The pattern is read as a regular expression, so "." matches nearly any character, and "$&" in
   * the replacement stands for the matched text.
   */
  replaceAll(text: string, pattern: string, replacement: string): string {
    return text.replace(new RegExp(pattern, 'g'), replacement);
  }

  /**
   * Nothing else passes: 1 and "TRUE" both give false.
   */
  transformToBoolean(value: unknown): boolean {
    return value === true || value === 'true';
  }

  /** An absent value counts as true; the text "false" stays a text, and so counts as true too. */
  getBoolean<T>(value: T | null | undefined): T | true {
    return value ?? true;
  }

  /**
   * Null and undefined count as empty, and so do numbers and booleans, which have no keys. Texts
   * and arrays are judged by their length or elements.
   */
  isObjectEmpty(value: unknown): boolean {
    return Object.keys(value ?? {}).length === 0;
  }

  validateMinVersion(version: Optional<string>): boolean {
    return reachesVersion(version);
  }

  /**
   * Compares the whole text, so an upper bound of "2.3" shuts out 2.3.9, unlike in `liesBetween`.
   * No bound lets every version through.
   */
  validateMaxVersion(version: Optional<string>): boolean {
    return withinVersion(version);
  }

  /**
   * Two texts are compared character by character, so "10" > "9" is false, while "10" > 9 compares
   * numbers and is true. An unknown operator gives undefined, which is falsy but not an answer.
   */
  customCompare(left: string | number, right: string | number, operator: string): boolean | undefined {
    switch (operator) {
      case '>':
        return left > right;
      case '<':
        return left < right;
      case '>=':
        return left >= right;
      case '<=':
        return left <= right;
      case '==':
        return left == right;
      case '===':
        return left === right;
      case '!=':
        return left != right;
      case '!==':
        return left !== right;
      default:
        return undefined;
    }
  }

  /** Follows a path such as "data.items[type==main].amount". */
  getObjectProperty(object: unknown, path: string): unknown {
    let current: unknown = object ?? {};
    // The path is cut at its dots before brackets are looked at, so the value in a condition can't
    // contain a dot.
    for (const segment of path.split('.').map((part) => part.trim())) {
      if (current === null || current === undefined) return undefined;
      if (segment.includes('[') && segment.includes(']')) {
        // "items[type==main]" splits into "items" and "type==main", and the condition then into
        // the member "type" and the value "main".
        const [list, condition = ''] = segment.split(/[[\]]/).filter(Boolean);
        const [member, value] = condition.split('==').map((part) => part.trim());
        const items = (current as Record<string, unknown>)[list];
        // The first match is taken, compared as trimmed text, so a number 5 matches "5". A member
        // that isn't a list ends the walk with undefined.
        current = Array.isArray(items) ? items.find((item) => String(item?.[member]).trim() === value) : undefined;
      } else {
        current = (current as Record<string, unknown>)[segment];
      }
    }
    // Null turns into undefined, while 0, false and an empty text come back as they are.
    return current ?? undefined;
  }

  /**
   * With prefix 505 and eight national digits, "88451207" lacks the prefix and becomes
   * "50588451207". "50512345" seems to have it already, but its length shows that it is a national
   * number, so the second check adds the prefix. Values other than texts pass through unchanged.
   */
  formatPhoneNumberWithIndicative<T>(phone: T): T | string {
    if (typeof phone !== 'string') return phone;
    const prefix = this.prefix;
    let number = this.withoutPlus(phone);
    if (!number.startsWith(prefix)) number = prefix + number;
    // A national number that itself begins with the prefix.
    if (number.length === Number(environment.phoneNumberLength)) number = prefix + number;
    if (this.country === 'PY') {
      // Drops a single zero right after the prefix, where a number written nationally may carry
      // one.
      number = number.slice(0, prefix.length) + number.slice(prefix.length).replace(/^0/, '');
    }
    return number;
  }

  removeIndicativePhoneNumber<T>(phone: T): T | string {
    if (typeof phone !== 'string') return phone;
    let number = this.withoutPlus(phone);
    // The length check protects a national number that begins with the prefix's digits: "50512345"
    // has only eight and stays whole.
    if (number.startsWith(this.prefix) && number.length > Number(environment.phoneNumberLength)) {
      number = number.replace(this.prefix, '');
    }
    return this.country === 'PY' ? number.replace(/^0/, '') : number;
  }

  private get prefix(): string {
    return environment.indicative.replace('+', '');
  }

  private get country(): string {
    return environment.country;
  }

  /**
   * Removes one plus at most; spaces and other separators stay and would count towards the length.
   */
  private withoutPlus(phone: string): string {
    return phone.replace(environment.indicative, this.prefix).replace('+', '');
  }
}
