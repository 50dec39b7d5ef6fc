import { Injectable } from '@angular/core';

/** Links a point-of-sale account to the signed-in user. */
@Injectable({ providedIn: 'root' })
export class AccountLinkService {
  async handleCallbackLink(_address: string): Promise<void> {
    return undefined;
  }
}
