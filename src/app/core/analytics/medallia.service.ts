import { Injectable } from '@angular/core';

import { UserProfile } from '../session/user-profile';

/** Customer surveys. Quiet without the service's script. */
@Injectable({ providedIn: 'root' })
export class MedalliaService {
  async initialize(_profile: UserProfile): Promise<void> {
    return undefined;
  }

  clear(): void {
    return undefined;
  }
}
