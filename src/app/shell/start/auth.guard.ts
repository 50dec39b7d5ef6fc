/*
 * Lets a signed-in user through and redirects others to the landing page, replacing the refused
 * address in the history.
 */
import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';

import { AuthService } from '@session/auth/auth.service';

export const AuthGuard: CanActivateFn = async () => {
  const landing = inject(Router).parseUrl('/landing');
  return (await inject(AuthService).isAuthenticated()) || new RedirectCommand(landing, { replaceUrl: true });
};
