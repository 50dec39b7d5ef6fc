import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';

import { RolesService } from '@core/access/roles.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { Identity } from '@core/ports/ports';
import { WcModalService } from './wc-modal.service';
import { WebComponentEntry } from './web-component';
import { WebComponentService } from './web-component.service';

const [origin] = environment.componentOrigins;

function entry(component_id: string, changes: Partial<WebComponentEntry> = {}): WebComponentEntry {
  return {
    component_id,
    section_name: 'activations',
    section_type: 'list',
    enabled: true,
    preload: true,
    script_url: `${origin}/${component_id}.js`,
    tag_html: 'a-guide',
    ...changes,
  };
}

const components = [
  entry('open', { min_version: '99.0.0' }),
  entry('off', { enabled: false }),
  entry('foreign-role', { access: [{ id: 'assistant' }] }),
  entry('own-role', { access: [{ id: 'owner' }], preload: false }),
  entry('later-version', { min_version: '99.0.0', max_version: '100.0.0' }),
  entry('placed', { section_type: 'standalone' }),
  entry('foreign-origin', { section_type: 'standalone', script_url: 'https://elsewhere.example/x.js' }),
];

function createService(getCache: () => Promise<unknown>): WebComponentService {
  TestBed.configureTestingModule({
    providers: [
      { provide: HttpService, useValue: { getCache } },
      { provide: Identity, useValue: {} },
      { provide: ModalController, useValue: {} },
      { provide: WcModalService, useValue: {} },
    ],
  });
  vi.spyOn(TestBed.inject(RolesService), 'getRoles').mockResolvedValue([{ id: 'owner' }]);
  return TestBed.inject(WebComponentService);
}

describe('WebComponentService', () => {
  const answer = async () => ({ response: { config: [{ section_name: 'activations', components }] } });

  afterEach(() => vi.restoreAllMocks());

  it('lists what the user may see, and gives a screen whatever it places', async () => {
    const service = createService(answer);
    const listed = await service.getComponentsBySection('activations', 'list');
    expect(listed?.map(({ component_id }) => component_id)).toEqual(['open', 'own-role']);
    expect(await service.getComponentsBySection('unknown', 'list')).toBeUndefined();
    expect(await service.getComponentConfig('off', 'activations', 'list')).toBe(components[1]);
  });

  it('fetches ahead what may run, whatever else fails', async () => {
    const fetched = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('offline'));
    await createService(answer).preloadComponents();
    expect(fetched.mock.calls.map(([address]) => String(address))).toEqual([
      `${origin}/open.js`,
      `${origin}/placed.js`,
    ]);
  });

  it('does without the configuration', async () => {
    const service = createService(() => Promise.reject(new Error('offline')));
    await service.preloadComponents();
    expect(await service.getComponentsBySection('activations', 'list')).toBeUndefined();
  });
});
