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

const isTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>(FIELD)].some(({ value, readOnly }) => value && !readOnly);

/** Nothing is lost if the app starts anew now. */
export const isBetweenCustomers = (): boolean => !topScreen() && !isTyped();

/** One screen may close to make room for the next. */
const NEXT_SCREEN_MS = 1000;

/** For what would take the screen: a sale comes to its end first, and its ticket is read. */
export async function whenBetweenCustomers(): Promise<void> {
  while (!isBetweenCustomers()) {
    await new Promise((resolve) => {
      const next = () => setTimeout(resolve, NEXT_SCREEN_MS);
      for (const end of ['ionModalDidDismiss', 'ionLoadingDidDismiss']) {
        document.addEventListener(end, next, { once: true });
      }
    });
  }
}
