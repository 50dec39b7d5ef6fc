/*
 * Fetches the user's roles, keeps them in storage for a limited time and matches them against the
 * roles that a rule asks for. `getRoles` answers from storage and turns to the backend when
 * nothing usable is there or the caller insists; `validateChangeInRoles` insists, and restarts the
 * app if the answer differs. Both the storing and the restart depend on the storage's `epoch`: if
 * it changed during the wait, they are dropped.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { RequestsUnderWay } from '../http/requests-under-way';
import { withoutNulls } from '../http/response-envelope';
import { injectLate } from '../late';
import { whenBetweenCustomers } from '../modals/between-customers';
import { ModalsService } from '../modals/modals.service';
import { ExpiringStoredValue, expiringValue, readExpiring } from '../ports/user-profile';
import { StorageKeys } from '../storage/storage-keys';
import { StorageService } from '../storage/storage.service';
import { PermissionEntry, RoleEntry } from './access-rule';

/** Stored roles younger than this are not compared with the backend's. */
const FRESH_ROLES_MS = 30000;

/**
 * Rules may write an id as text where the user's role has a number: `'1'` and 1 are the same here.
 */
const sameId = (left: { id: string | number }, right: { id: string | number }) => String(left.id) === String(right.id);

@Injectable({ providedIn: 'root' })
export class RolesService {
  readonly keyStorage = StorageKeys.userRoles;

  private readonly storageService = inject(StorageService);
  private readonly httpService = injectLate(HttpService);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly requests = new RequestsUnderWay();

  async getRoles({ ignoreCache = false }: { ignoreCache?: boolean } = {}): Promise<RoleEntry[]> {
    const stored = await this.getRolesFromStorage();
    if (stored && !ignoreCache) return stored.value;
    // Forced and ordinary calls join under one key, so they aren't kept apart while a request is
    // under way.
    return this.requests.join(this.keyStorage, () => {
      console.log('roles from request');
      return this.getRolesRequest();
    });
  }

  async getRolesRequest(): Promise<RoleEntry[]> {
    // Read before the request, as the comparison below has to notice a change during it.
    const { epoch } = this.storageService;
    try {
      const answer = await this.httpService().get<{ data: RoleEntry[] }>(environment.endpoints.getRoles);
      const roles = withoutNulls(answer)?.response?.data;
      // Kept for a day, no roles at all would lock the user out for as long.
      if (!Array.isArray(roles)) throw new Error('No roles in the answer');
      // After a change the roles may belong to the last user. They still go to the caller but
      // aren't written.
      if (epoch === this.storageService.epoch) {
        await this.storageService.set({ key: this.keyStorage, value: JSON.stringify(expiringValue(roles)) });
      }
      return roles;
    } catch (error) {
      // A failed reload also takes away the roles stored earlier, so the next `getRoles` asks the
      // backend again.
      await this.storageService.remove({ key: this.keyStorage });
      throw error;
    }
  }

  async getRolesFromStorage(): Promise<ExpiringStoredValue<RoleEntry[]> | null> {
    const { value } = await this.storageService.get({ key: this.keyStorage });
    return readExpiring<RoleEntry[]>(value);
  }

  /** Compares ids with their type and looks at no permission. */
  checkRole(userRoles: RoleEntry[], required: RoleEntry[]): boolean {
    return required.some((role) => userRoles.some((userRole) => userRole.id === role.id));
  }

  /** An empty list denies here; `EnableService` lets it pass. */
  checkAccess(userRoles: RoleEntry[] | undefined, access: RoleEntry[] | undefined): boolean {
    // One role is enough. It needs an entry with its id and, if that entry lists permissions, one
    // in common: role 1 with `sell` and `reverse` fails an entry 1 that asks for `activate`.
    return (userRoles ?? []).some((userRole) => {
      const entry = access?.find((candidate) => sameId(candidate, userRole));
      return !!entry && (!entry.permissions?.length || !!this.sharedPermission(userRole, entry));
    });
  }

  /**
   * Permissions listed under `roles` count as well, unlike in `checkRole`.
   */
  checkRoles(userRoles: RoleEntry[] | undefined, roles: RoleEntry[] | undefined): boolean {
    return this.checkAccess(userRoles, roles);
  }

  /** Also asks for the connections of the permission; only the first shared permission decides. */
  checkAccessV2(
    userRoles: RoleEntry[] | undefined,
    access: RoleEntry[] | undefined,
    userConnections: string[] | undefined,
  ): boolean {
    return (userRoles ?? []).some((userRole) => {
      const entry = access?.find((candidate) => sameId(candidate, userRole));
      if (!entry) return false;
      if (!entry.permissions?.length) return true;
      const permission = this.sharedPermission(userRole, entry);
      if (!permission) return false;
      // A permission without connections applies to any. Otherwise the names must match exactly,
      // while `EnableService` ignores letter case and outer spaces in the connections of an item.
      return (
        !permission.connections?.length ||
        permission.connections.some(({ name }) => (userConnections ?? []).some((own) => String(own) === String(name)))
      );
    });
  }

  /** Restarts the app at the splash when the backend has changed the user's roles. */
  async validateChangeInRoles(): Promise<void> {
    const stored = await this.getRolesFromStorage();
    // Without stored roles there is nothing to compare, and the next `getRoles` fetches them
    // anyway.
    if (!stored) return;
    const age = Date.now() - stored.saveTimestamp;
    console.log('difference roles', age, age < FRESH_ROLES_MS);
    // Roles stored 12,000 ms ago end the check here; at 45,000 ms the backend is asked.
    if (age < FRESH_ROLES_MS) return;
    // Overwrites the stored roles, so the old ones must have been read before. If the request
    // fails, the error goes to the caller and the app isn't restarted.
    const roles = await this.getRoles({ ignoreCache: true });
    // Compares texts, so a different order of roles or fields counts as a change too.
    if (JSON.stringify(stored.value) === JSON.stringify(roles)) return;
    // Read only now, to cover the wait that follows, which may be long enough for the storage to
    // change hands.
    const { epoch } = this.storageService;
    await whenBetweenCustomers();
    if (epoch !== this.storageService.epoch) return;
    await this.modalsService.closeAll();
    // Replaces the current history entry, so going back doesn't lead to the page that was left.
    await this.router.navigate([''], { replaceUrl: true });
  }

  private sharedPermission(userRole: RoleEntry, entry: RoleEntry): PermissionEntry | undefined {
    // Goes through the rule's permissions in their order and returns the rule's own object, since
    // its `connections` are what `checkAccessV2` needs. If a rule lists `sell` before `reverse`
    // and the user has both, the result is `sell`, whatever the order in the user's role.
    return entry.permissions?.find((permission) => userRole.permissions?.some((own) => sameId(own, permission)));
  }
}
