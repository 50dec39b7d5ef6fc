import { Injectable } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';

/** The answer to an activation order. The backend nests every record in `attributes`. */
export interface ActivationOrderResult {
  activation?: {
    attributes?: { resources?: { attributes?: { parameters?: { attributes?: { msisdn?: WrappedValue } } } } };
  };
  [member: string]: unknown;
}

export const activatedNumber = (result: ActivationOrderResult | undefined): WrappedValue | undefined =>
  result?.activation?.attributes?.resources?.attributes?.parameters?.attributes?.msisdn;

/** The activation order. */
@Injectable({ providedIn: 'root' })
export class ActivationsService {
  /** The order whose contract the customer is signing on the outside page. */
  responseSuccessActivation?: ActivationOrderResult;
}
