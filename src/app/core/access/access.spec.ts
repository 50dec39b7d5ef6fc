/*
 * Checks who is admitted to a configured item and when fetched roles are kept. The decisions run
 * through the real `EnableService` and `RolesService`, with the user's roles fixed by a spy and
 * the connections by a stubbed `Identity`. The last two tests leave `getRoles` as it is and
 * replace the HTTP service beneath it, so that they cover the way from the answer into storage.
 */
import { TestBed } from '@angular/core/testing';

import { environment } from '../environment/environment';
import { ModalsService } from '../modals/modals.service';
import { Identity } from '../ports/ports';
import { StorageService } from '../storage/storage.service';
import { AccessRule, RoleEntry } from './access-rule';
import { EnableService } from './enable.service';
import { RolesService } from './roles.service';

/**
 * The cases with two bounds are built around the running version and need it to be above 2.9.0.
 */
const { version } = environment;

const owner: RoleEntry[] = [{ id: 1, permissions: [{ id: 'sell' }, { id: 'reverse' }] }];
const modals = { provide: ModalsService, useValue: {} };
/**
 * `& object` takes `undefined` out of the optional type, which a rest parameter couldn't have.
 */
const only = (id: string | number, ...permissions: RoleEntry['permissions'] & object): RoleEntry[] => [
  { id, permissions },
];

describe('access', () => {
  let enableService: EnableService;
  let rolesService: RolesService;

  beforeEach(() => {
    const identity = { getAllConnections: async () => ['NI-POS-Conn'] };
    TestBed.configureTestingModule({ providers: [modals, { provide: Identity, useValue: identity }] });
    enableService = TestBed.inject(EnableService);
    rolesService = TestBed.inject(RolesService);
    // Neither storage nor backend is asked for roles in this group.
    vi.spyOn(rolesService, 'getRoles').mockResolvedValue(owner);
  });

  // Each rule meets the owner, who has role 1 with `sell` and `reverse` and the connection
  // `NI-POS-Conn`. Role ids match as texts, so `'1'` finds 1. An upper bound that lacks the last
  // part covers all versions below it: for a version a.b.c, the bound a.b still admits. A minimum
  // of 99.0.0 alone changes nothing, because versions count only with both bounds.
  it.each<[string, AccessRule, boolean]>([
    ['nothing asked', {}, true],
    ['empty lists', { access: [], connections: [], roles: [] }, true],
    ['a role without permissions, its id as text', { access: only('1') }, true],
    ['a shared permission', { access: only(1, { id: 'reverse' }) }, true],
    ['another permission', { access: only(1, { id: 'activate' }) }, false],
    ['another role', { roles: only('assistant') }, false],
    ['a connection in other letters', { connections: [{ name: ' ni-pos-conn ' }] }, true],
    ['another connection', { connections: [{ name: 'NI-MFS-Conn' }] }, false],
    ['both bounds around this version', { minVersion: version, maxVersion: version }, true],
    ['both bounds below this version', { minVersion: '1.0.0', maxVersion: '2.9.0' }, false],
    ['an upper bound without its last part', { minVersion: '2', maxVersion: version.replace(/\.\d+$/, '') }, true],
    ['an upper bound that is no version', { minVersion: '1.0.0', maxVersion: 'latest' }, false],
    ['one bound alone', { minVersion: '99.0.0' }, true],
  ])('decides about %s', async (_name, rule, admitted) => {
    expect(await enableService.getEnabled(rule)).toBe(admitted);
  });

  // In the second case the owner also shares `reverse`, whose connection would fit, but `sell`
  // comes first in the rule and its connection decides.
  it.each([
    [
      'the first shared permission allows the connection',
      [{ id: 'sell', connections: [{ name: 'NI-POS-Conn' }] }],
      true,
    ],
    [
      'only a later one does',
      [
        { id: 'sell', connections: [{ name: 'NI-MFS-Conn' }] },
        { id: 'reverse', connections: [{ name: 'NI-POS-Conn' }] },
      ],
      false,
    ],
  ])('asks for the connection of the permission: %s', async (_name, permissions, admitted) => {
    expect(await enableService.getEnabledV2({ access: only(1, ...permissions) })).toBe(admitted);
  });

  // The same empty list admits when it goes through `EnableService`, which skips the check.
  it('denies an empty list when asked directly, and compares roles of tabs with their type', () => {
    expect(rolesService.checkAccess(owner, [])).toBe(false);
    expect(rolesService.checkRole(owner, [{ id: 1 }])).toBe(true);
    expect(rolesService.checkRole(owner, [{ id: '1' }])).toBe(false);
  });
});

it('keeps no roles where the answer has none, so that the next start asks again', async () => {
  TestBed.configureTestingModule({ providers: [modals, { provide: Identity, useValue: {} }] });
  const rolesService = TestBed.inject(RolesService);
  const get = vi
    .fn()
    .mockResolvedValueOnce(null)
    .mockResolvedValueOnce({ response: { data: null } });
  // Answers from the third call on; the two empty answers queued above are used up first.
  get.mockResolvedValue({ response: { data: owner } });
  Object.assign(rolesService, { httpService: () => ({ get }) });
  await expect(rolesService.getRoles()).rejects.toThrow();
  await expect(rolesService.getRoles()).rejects.toThrow();
  // Gets the owner's roles only if neither failed call left anything in storage.
  expect(await rolesService.getRoles()).toEqual(owner);
  // The third call stored its roles, which the next test must not find.
  await TestBed.inject(StorageService).clear();
});

it('keeps no roles that were fetched for the last user', async () => {
  TestBed.configureTestingModule({ providers: [modals, { provide: Identity, useValue: {} }] });
  const [rolesService, storageService] = [TestBed.inject(RolesService), TestBed.inject(StorageService)];
  // Empties the storage while the request is under way, so the roles arrive for a user whose data
  // is already gone.
  const http = { get: async () => (await storageService.clear(), { response: { data: owner } }) };
  Object.assign(rolesService, { httpService: () => http });
  // The caller still gets the answer; only the storing is skipped.
  expect(await rolesService.getRoles()).toEqual(owner);
  expect(await rolesService.getRolesFromStorage()).toBeNull();
});
