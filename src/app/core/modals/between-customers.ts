/** A field of the retailer's own words, on a tab that is hidden meanwhile too. */
const FIELD = 'input:not([type=checkbox], [type=radio], [type=hidden]), textarea';

interface Overlay extends HTMLElement {
  /** False from the moment in which it begins to go. */
  presented?: boolean;
}

/** The screen over the tabs, or the cover of a call. */
export const topScreen = (): Element | undefined =>
  [...document.querySelectorAll<Overlay>('ion-modal, ion-loading')].findLast(({ presented }) => presented);

const isTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>(FIELD)].some(({ value, readOnly }) => value && !readOnly);

/** Nothing is lost if the app starts anew now: no sale or journey is open, nor its result, and nothing is typed. */
export const isBetweenCustomers = (): boolean => !topScreen() && !isTyped();
