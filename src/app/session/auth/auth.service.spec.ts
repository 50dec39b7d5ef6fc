import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { RolesService } from '@core/access/roles.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { Identity } from '@core/ports/ports';
import { StorageService } from '@core/storage/storage.service';
import { AuthService } from './auth.service';

const { baseUrl, getRoles, userProfile } = environment.endpoints;

describe('the next user on the same open app', () => {
  it.each([
    { what: 'profile', address: userProfile, read: () => TestBed.inject(AuthService).getProfile() },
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
  ])('gets $what of their own, also while the last user’s are on the way', async ({ address, read }) => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideIonicAngular(),
        { provide: Identity, useExisting: AuthService },
      ],
    });
    const backend = TestBed.inject(HttpTestingController);
    const asked = () => vi.waitFor(() => backend.expectOne(address));
    void read();
    const last = await asked();
    await TestBed.inject(StorageService).clear();
    const own = read();
    (await asked()).flush({ response: { data: ['own'] } });
    last.flush({ response: { data: ['last'] } });
    expect(await own).toEqual(['own']);
  });
});
