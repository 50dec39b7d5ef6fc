/**
 * The interface kit's overlays are a third of its code, and no start shows one. The controllers wait by themselves
 * until the elements are defined.
 */
const elements = {
  modal: () => import('@ionic/core/components/ion-modal.js'),
  popover: () => import('@ionic/core/components/ion-popover.js'),
  toast: () => import('@ionic/core/components/ion-toast.js'),
  loading: () => import('@ionic/core/components/ion-loading.js'),
};

export async function define(name: keyof typeof elements): Promise<void> {
  (await elements[name]()).defineCustomElement();
}

/** For when the app has nothing else to do: the toast that tells of a lost connection must be there by then. */
export async function defineAll(): Promise<void> {
  await Promise.all((Object.keys(elements) as (keyof typeof elements)[]).map(define));
}
