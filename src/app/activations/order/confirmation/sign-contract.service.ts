/*
 * Asks the backend for the signing page of one order and returns the answer's inner `data`, in
 * which the address may be missing.
 */
import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';

/** Where the customer signs the contract of an accepted order. */
@Injectable({ providedIn: 'root' })
export class SignContractService {
  private readonly httpService = inject(HttpService);

  async getSignContract(reference = '', date = '', action = ''): Promise<{ contract_url?: WrappedValue }> {
    // Encoded so that a slash can't split the address: "1/2" becomes "1%2F2".
    const [encodedReference, encodedDate, encodedAction] = [reference, date, action].map(encodeURIComponent);
    const address = environment.endpoints.activations.getSignContract(encodedReference, encodedDate, encodedAction);
    // No toast, because the caller goes on without an address when this fails.
    const answer = await this.httpService.get<{ data: { contract_url?: WrappedValue } }>(address, { showToast: false });
    return answer.response.data;
  }
}
