import { Injectable, inject } from '@angular/core';

import { AuthService } from '../auth/auth.service';

/** Takes in the addresses that the app is opened with. */
@Injectable({ providedIn: 'root' })
export class DeeplinksService {
  /** A link is being followed: the start keeps out of its way. */
  enter = false;

  private readonly authService = inject(AuthService);

  listener(): void {
    this.authService.handleCallback(location.href).catch((error) => console.warn(error));
  }
}
