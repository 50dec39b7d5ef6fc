/** The class of a journey's steps beneath the top one: kept with all that was typed, but not to be seen. */
export const BENEATH = 'kv-beneath';

/** From the lowest to the top one. A screen that is closing is still among them. */
export const openScreens = (): HTMLIonModalElement[] => [
  ...document.querySelectorAll<HTMLIonModalElement>('ion-modal:not(.overlay-hidden)'),
];
