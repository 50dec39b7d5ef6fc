/** Where the providers of sign-ins return to in a browser, with a one-time code or a wallet's account in the query. */
const returns = /^\/(callback|pdv|auth\/callback-mfs|cash-in\/callback-mfs)$/;

/** The address that the app was opened with, where it was such a return. */
let returned: string | undefined;

/**
 * Takes a sign-in's code out of the address, before any outside script runs that could read it there. To be called
 * before everything else.
 */
export function takeInAddress(): void {
  if (!returns.test(location.pathname)) return;
  returned = location.href;
  history.replaceState(history.state, '', location.pathname);
}

/** The address that the app was opened with, code included. */
export const openedAddress = (): string => returned ?? location.href;

export const isSignInReturn = (): boolean => returned !== undefined;
