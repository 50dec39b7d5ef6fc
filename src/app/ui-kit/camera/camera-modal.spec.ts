/*
 * Checks, with a faked modal and controller, that opening a camera modal hides the visible page
 * and that closing it leaves an already hidden one hidden.
 */
import type { ModalController } from '@ionic/angular/modal-controller';

import { environment } from '@core/environment/environment';

import { CameraModal } from './camera-modal';

it('shows again only the pages that it hid', async () => {
  const { native } = environment;
  Object.assign(environment, { native: true });
  document.body.innerHTML = '<ion-modal></ion-modal><ion-modal class="ion-hide"></ion-modal>';
  const hidden = () => [...document.querySelectorAll('ion-modal')].map((one) => one.classList.contains('ion-hide'));
  // Replaced by the promise's resolver once open asks for onWillDismiss; calling it later plays
  // the closing.
  let close = (_result: object) => undefined as void;
  const modal = {
    onWillDismiss: () => new Promise((resolve) => (close = resolve)),
    present: () => Promise.resolve(),
  };
  const controller = { create: () => Promise.resolve(modal) } as unknown as ModalController;
  const opened = new CameraModal(controller, 'camera', () => Promise.resolve()).open({ component: '' });
  // Hiding follows two awaited steps, create and present, so the test has to wait for it.
  await vi.waitFor(() => expect(hidden()).toEqual([true, true]));
  close({});
  await opened;
  expect(hidden()).toEqual([false, true]);
  Object.assign(environment, { native });
  document.body.innerHTML = '';
});
