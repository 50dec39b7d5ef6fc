/*
 * Shows one fixed message, in Spanish, that the camera couldn't be opened; its alert role lets
 * screen readers announce it when it appears.
 */
import { Component } from '@angular/core';

@Component({
  selector: 'kv-camera-failure',
  template: `
    <p role="alert">No pudimos abrir la cámara. Revisa que la app tenga permiso para usarla e intenta de nuevo.</p>
  `,
  styles: `
    p {
      max-width: 340px;
      margin: 0 auto var(--kv-space-5);
      padding: var(--kv-space-4);
      border-radius: var(--kv-radius);
      background: var(--kv-surface);
      color: var(--kv-text);
      text-align: center;
    }
  `,
})
export class CameraFailureComponent {}
