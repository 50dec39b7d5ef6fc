/** From the lowest to the top one. A screen that is closing is still among them. */
export const openScreens = (): HTMLIonModalElement[] => [
  ...document.querySelectorAll<HTMLIonModalElement>('ion-modal:not(.overlay-hidden)'),
];
