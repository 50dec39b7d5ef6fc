import { Injectable } from '@angular/core';

/** The system's own file chooser. The device's web view opens it for a file input, as browsers do. */
@Injectable({ providedIn: 'root' })
export class FilePickerService {
  /** Resolves with nothing when the retailer picks none; older web views then never answer. */
  pickFile(): Promise<File | undefined> {
    return new Promise((resolve) => {
      const input = document.createElement('input');
      input.type = 'file';
      input.onchange = () => resolve(input.files?.[0]);
      input.oncancel = () => resolve(undefined);
      input.click();
    });
  }
}
