import { ElementRef, inject } from '@angular/core';

/** Closes the modal that shows the calling component, whatever lies over it by then. */
export function injectOwnModal(): { close(): Promise<void> } {
  const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
  return {
    close: async () => {
      await nativeElement.closest('ion-modal')?.dismiss();
    },
  };
}
