import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

/** A handset that is sold with a line. */
export interface DeviceOffer {
  id?: WrappedValue;
  name?: WrappedValue;
  price?: WrappedValue<string | number>;
  currency?: WrappedValue;
  category_product?: WrappedValue;
  description_product?: WrappedValue;
  resources?: Omit<WrappedValue, 'formattedValue'> & { formattedValue?: { name?: string; description?: string }[] };
  [member: string]: unknown;
}

@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly documentsService = inject(DocumentsService);

  /** What the running journey sells. Each journey has a catalogue of its own. */
  getCatalog(journey?: string): Promise<DeviceOffer[]> {
    const address = environment.endpoints.activations.getDeviceCatalog(journey && encodeURIComponent(journey));
    return this.documentsService.readData(address);
  }
}
