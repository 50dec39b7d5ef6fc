/*
 * Checks, against Angular's HTTP testing backend, that a profile without a user id is refused, and
 * that data requested for one user doesn't reach the next. The tests let the services ask by
 * themselves, wait until a request turns up and then answer it by hand, which leaves the order of
 * the answers to the test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { RolesService } from '@core/access/roles.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { Identity } from '@core/ports/ports';
import { UserProfile } from '@core/ports/user-profile';
import { StorageService } from '@core/storage/storage.service';
import { AuthService } from './auth.service';

const { baseUrl, getRoles, userProfile } = environment.endpoints;

it('keeps no profile where the answer has none', async () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  const backend = TestBed.inject(HttpTestingController);
  const authService = TestBed.inject(AuthService);
  // The request goes out only after the storage has been read, so `expectOne` is retried until it
  // finds one.
  const ask = async (body: object | null) => {
    const profile = authService.getProfile();
    (await vi.waitFor(() => backend.expectOne(userProfile))).flush(body);
    return profile;
  };
  const none = [null, {}, { user_id: null, name: 'Rosa' }, { user_id: '', user_metadata: { backend_info: [] } }];
  await expect(ask(null)).rejects.toThrow();
  for (const data of none) await expect(ask({ response: { data } })).rejects.toThrow();
  expect(await ask({ response: { data: { user_id: 'me' } } })).toEqual({ user_id: 'me' });
  // An earlier version may have stored one.
  await authService.setProfileToStorage({} as UserProfile);
  // The backend is asked again although the storage holds a value: without a user id it doesn't
  // count. Had it been used, no request would turn up and `ask` would fail.
  expect(await ask({ response: { data: { user_id: 'me' } } })).toEqual({ user_id: 'me' });
  await TestBed.inject(StorageService).clear();
});

describe('the next user on the same open app', () => {
  it.each([
    {
      what: 'profile',
      address: userProfile,
      read: () => TestBed.inject(AuthService).getProfile(),
      dataOf: (user_id: string) => ({ user_id }),
    },
    { what: 'roles', address: getRoles, read: () => TestBed.inject(RolesService).getRoles() },
    {
      what: 'cached answers',
      address: `${baseUrl}/menu`,
      read: async () => {
        const answer = await TestBed.inject(HttpService).getCache<{ data: unknown }>(`${baseUrl}/menu`, {
          key: '/menu',
        });
        return answer.response.data;
      },
    },
  ])(
    'gets $what of their own, also while the last user’s are on the way',
    async ({ address, read, dataOf = (user: string) => [user] }) => {
      TestBed.configureTestingModule({
        providers: [
          provideHttpClient(),
          provideHttpClientTesting(),
          provideIonicAngular(),
          { provide: Identity, useExisting: AuthService },
        ],
      });
      const backend = TestBed.inject(HttpTestingController);
      // `expectOne` takes the request it matches off the open list, so the second call finds the
      // second request.
      const asked = () => vi.waitFor(() => backend.expectOne(address));
      void read();
      const last = await asked();
      // Clearing the storage marks the change of user. The first request is still open, and the
      // read that follows must send its own instead of sharing it.
      await TestBed.inject(StorageService).clear();
      const own = read();
      (await asked()).flush({ response: { data: dataOf('own') } });
      // The last user's answer comes after the new user's, when it could still replace it.
      last.flush({ response: { data: dataOf('last') } });
      expect(await own).toEqual(dataOf('own'));
    },
  );
});
