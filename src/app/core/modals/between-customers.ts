/** A field of the retailer's own words, on a tab that is hidden meanwhile too. */
const FIELD = 'input:not([type=checkbox], [type=radio], [type=hidden]), textarea';

interface Overlay extends HTMLElement {
  /** False from the moment in which it begins to go. */
  presented?: boolean;
}

const shown = (overlays: string): Element[] =>
  [...document.querySelectorAll<Overlay>(overlays)].filter(({ presented }) => presented);

/** A sale, a journey or its result lies over the tabs. */
export const isScreenOpen = (): boolean => shown('ion-modal').length > 0;

/** What lies on top: such a screen, or the cover of a call. */
export const topScreen = (): Element | undefined => shown('ion-modal, ion-loading').at(-1);

/** The frames of the screens that say how something ended, the latest last. */
export const shownResults = (): Element[] => [...document.querySelectorAll('kv-result')];
export const shownResult = (): Element | undefined => shownResults().at(-1);

/** Whether somebody has tapped on it: until then all that is loading belongs to what lies beneath. */
export const isTapped = (result: Element): boolean => result.classList.contains('tapped');

/** What the retailer has typed so far, of all fields. */
export const typedText = (): string =>
  [...document.querySelectorAll<HTMLInputElement>(FIELD)]
    .map(({ value, readOnly }) => (readOnly ? '' : value))
    .join('');

/** Nothing is lost if the app starts anew now. */
export const isBetweenCustomers = (): boolean => !topScreen() && !typedText();

const LOOK_EVERY_MS = 1000;
/** One screen may close to make room for the next. */
const CALM_LOOKS = 2;
/** After five minutes a number that still stands there belongs to a customer who has gone. */
const FORGOTTEN_LOOKS = 300;

/** For what would take the screen: a sale comes to its end first, and its ticket is read. */
export async function whenBetweenCustomers(): Promise<void> {
  if (isBetweenCustomers()) return;
  let text = typedText();
  let untouched = 0;
  for (let calm = 0; calm < CALM_LOOKS;) {
    await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
    const former = text;
    text = typedText();
    untouched = !topScreen() && text === former ? untouched + 1 : 0;
    calm = isBetweenCustomers() || untouched >= FORGOTTEN_LOOKS ? calm + 1 : 0;
  }
}
