/*
 * Admits an account that isn't an assistant's when the owner's verification has passed or this
 * device is listed as the owner's; otherwise, and on a failure, it redirects to the account tab.
 */
import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';

import { AuthService } from '@session/auth/auth.service';
import { OwnerValidationService } from './owner-validation.service';
import { ValidationOwnerService } from './validation-owner.service';

/** Whoever holds the owner's phone manages the assistants only as the owner. */
export const ownerGuard: CanActivateFn = async () => {
  // Injected before the first await, because inject works only in the synchronous part of the
  // guard.
  const account = new RedirectCommand(inject(Router).parseUrl('/tabs/account'), { replaceUrl: true });
  const authService = inject(AuthService);
  const ownerValidationService = inject(OwnerValidationService);
  const validationOwnerService = inject(ValidationOwnerService);
  try {
    const { user_metadata } = await authService.getProfile();
    if (user_metadata?.user_type?.toLowerCase() === 'assistant') return account;
    return ownerValidationService.hasPassed || (await validationOwnerService.isOwnersDevice()) || account;
  } catch {
    return account;
  }
};
