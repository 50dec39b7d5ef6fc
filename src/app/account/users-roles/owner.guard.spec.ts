/*
 * Checks whom ownerGuard lets in to the users, with a table of profiles, a known device id and the
 * hasPassed flag. A refusal is expected to redirect to the account tab.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, RedirectCommand, RouterStateSnapshot } from '@angular/router';

import { ModalsService } from '@core/modals/modals.service';
import { Identity } from '@core/ports/ports';
import { AuthService } from '@session/auth/auth.service';
import { BiometricService } from '@session/lock/biometric.service';
import { OwnerValidationService } from './owner-validation.service';
import { ownerGuard } from './owner.guard';

/**
 * Builds a getProfile function for a user type and the phones recorded as the owner's.
 */
const owners =
  (user_type: string, ...devices: string[]) =>
  async () => ({
    user_metadata: { user_type, owner_device: devices.map((device_id) => ({ device_id })) },
  });

// The columns are name, getProfile, hasPassed and the expected admission. The phone's own id is
// 'this', so 'other' alone means an unknown phone.
it.each([
  ['an owner on a known phone', owners('owner', 'other', 'this'), false, true],
  ['an owner who has passed the check', owners('owner', 'other'), true, true],
  ['an owner on an unknown phone', owners('owner', 'other'), false, false],
  ['an assistant on the known phone', owners('Assistant', 'this'), true, false],
  ['nobody knows who', () => Promise.reject(new Error('offline')), true, false],
])('admits to the users: %s', async (_, getProfile, hasPassed, admits) => {
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: { getProfile } },
      { provide: BiometricService, useValue: { getDeviceId: async () => 'this' } },
      { provide: Identity, useValue: {} },
      { provide: ModalsService, useValue: {} },
      { provide: OwnerValidationService, useValue: { hasPassed } },
    ],
  });
  const snapshots = [{} as ActivatedRouteSnapshot, {} as RouterStateSnapshot] as const;
  // Lets the guard use inject() without a router running it.
  const answer = await TestBed.runInInjectionContext(() => ownerGuard(...snapshots));
  // A redirect is compared by its address: false || '/tabs/account' gives the path, while true
  // stays true.
  expect(answer instanceof RedirectCommand ? answer.redirectTo.toString() : answer).toBe(admits || '/tabs/account');
});
