/*
 * Decides whether a configured item is shown, by holding its rule against the user's roles and
 * connections. `getUserAccess` collects the user's side; a caller with many items fetches it once
 * and passes it along with each item to `getEnabledSync`, while `getEnabled` fetches it per call.
 * The conditions add up: each list that isn't empty has to be met.
 */
import { Injectable, inject } from '@angular/core';

import { liesBetween } from '../config/versions';
import { injectLate } from '../late';
import { Identity } from '../ports/ports';
import { AccessRule, RoleEntry } from './access-rule';
import { RolesService } from './roles.service';

/**
 * A missing list counts as an empty one, so a rule that asks for roles or connections then denies.
 */
export interface UserAccess {
  rolesUser?: RoleEntry[];
  connectionsUser?: string[];
}

/**
 * Makes ` ni-pos-conn ` and `NI-POS-Conn` the same name.
 */
const plain = (name: string) => name.trim().toLowerCase();

/** Whether the signed-in user gets to see a configured item. */
@Injectable({ providedIn: 'root' })
export class EnableService {
  private readonly rolesService = inject(RolesService);
  private readonly identity = injectLate(Identity);

  getEnabledSync(item: AccessRule & UserAccess): boolean {
    return this.admits(item) && this.admitsVersion(item);
  }

  async getEnabled(item: AccessRule): Promise<boolean> {
    // The user's side is spread last, so it wins over fields of the same name in the item.
    return this.getEnabledSync({ ...item, ...(await this.getUserAccess()) });
  }

  /** The permission that admits must also apply to one of the user's connections; versions don't count. */
  async getEnabledV2(item: AccessRule): Promise<boolean> {
    const user = await this.getUserAccess();
    return (
      this.admits({ ...item, ...user }) &&
      (!item.access?.length || this.rolesService.checkAccessV2(user.rolesUser, item.access, user.connectionsUser))
    );
  }

  /** The user's side of a decision, for callers that decide about many items. */
  async getUserAccess(): Promise<Required<UserAccess>> {
    const rolesUser = await this.rolesService.getRoles();
    return { rolesUser, connectionsUser: await this.identity().getAllConnections() };
  }

  private admits({ access, connections, roles, rolesUser, connectionsUser }: AccessRule & UserAccess): boolean {
    // Roles and permissions are checked in `RolesService`, which denies an empty list, hence the
    // look at the length first.
    if (access?.length && !this.rolesService.checkAccess(rolesUser, access)) return false;
    if (connections?.length) {
      const own = new Set((connectionsUser ?? []).map(plain));
      if (!connections.some(({ name }) => own.has(plain(name)))) return false;
    }
    return !roles?.length || this.rolesService.checkRoles(rolesUser, roles);
  }

  private admitsVersion({ minVersion, maxVersion }: AccessRule): boolean {
    return !minVersion || !maxVersion || liesBetween(minVersion, maxVersion);
  }
}
