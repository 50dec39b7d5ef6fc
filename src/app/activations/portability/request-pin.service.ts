import { Injectable, inject } from '@angular/core';

import { ActivationsService } from '@journey/activations.service';

export interface RequestPinData {
  document: string;
  /** The number to bring. */
  phone: string;
  date: string;
}

const emptyData = (): RequestPinData => ({ document: '', phone: '', date: '' });

@Injectable({ providedIn: 'root' })
export class RequestPinService {
  data = emptyData();

  constructor() {
    inject(ActivationsService).reset$.subscribe(() => (this.data = emptyData()));
  }
}
