import { Injectable, inject } from '@angular/core';

import { EnableService } from '@core/access/enable.service';
import { RolesService } from '@core/access/roles.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { script } from '@core/scripts';
import { WcModalService } from './wc-modal.service';
import { WebComponentEntry, WebComponentSection } from './web-component';

/** The operator's components that reach the app without a release: which there are, and their scripts. */
@Injectable({ providedIn: 'root' })
export class WebComponentService {
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);
  private readonly rolesService = inject(RolesService);
  private readonly enableService = inject(EnableService);
  private readonly modalService = inject(WcModalService);
  private readonly failures = new Map<string, number>();

  /** Brings the scripts into the browser's cache, so that a component opened later is there at once. */
  async preloadComponents(): Promise<void> {
    const components = await this.getComponentsPreload();
    await Promise.allSettled(components.map(({ script_url }) => this.preloadComponent(script_url)));
  }

  /** What the user may see of a section, in the document's order. */
  async getComponentsBySection(sectionName: string, sectionType: string): Promise<WebComponentEntry[] | undefined> {
    const section = await this.findSection(sectionName);
    return section && this.admitted(section.components.filter((entry) => entry.section_type === sectionType));
  }

  /** Whoever places a component decides that it shows: neither access nor versions count here. */
  async getComponentConfig(
    componentId: string,
    sectionName: string,
    sectionType: string,
  ): Promise<WebComponentEntry | undefined> {
    const section = await this.findSection(sectionName);
    return section?.components.find(
      (entry) => entry.component_id === componentId && entry.section_type === sectionType,
    );
  }

  /** Runs the script unless the page holds it already. Rejects for an address that isn't trusted. */
  async loadComponent(componentId: string, scriptUrl: string): Promise<void> {
    const id = this.scriptId(componentId);
    if (document.getElementById(id)) return;
    const address = trustedAddress(scriptUrl);
    // Browsers remember that a module failed and don't ask for the same address again.
    const failures = this.failures.get(scriptUrl);
    if (failures) address.hash = `retry-${failures}`;

    const script = document.createElement('script');
    script.id = id;
    script.type = 'module';
    script.src = address.href;
    await new Promise<void>((resolve, reject) => {
      script.onload = () => resolve();
      script.onerror = () => {
        script.remove();
        this.failures.set(scriptUrl, (failures ?? 0) + 1);
        reject(new Error(`The script of ${componentId} did not load`));
      };
      document.body.append(script);
    });
  }

  removeScript(componentId: string): void {
    document.getElementById(this.scriptId(componentId))?.remove();
  }

  async openWcModal(componentId: string, sectionName: string, sectionType: string, title?: string): Promise<void> {
    const { WcFullScreenComponent } = await script(import('./wc-full-screen.component'));
    const modal = await this.modalService.create({
      id: `wc-modal-${componentId}`,
      component: WcFullScreenComponent,
      componentProps: { sectionName, sectionType, componentId, title },
    });
    await modal.present();
  }

  private async getComponentsConfig(): Promise<WebComponentSection[] | undefined> {
    const address = environment.endpoints.webComponent.getConfig;
    try {
      const answer = await this.httpService.getCache<{ config: WebComponentSection[] }>(address, {
        key: this.utilsService.getPath(address),
        cacheTime: environment.cacheTime,
        showToast: false,
      });
      return answer.response.config;
    } catch {
      // Screens do without the components.
      return undefined;
    }
  }

  private async getComponentsPreload(): Promise<WebComponentEntry[]> {
    const sections = await this.getComponentsConfig();
    return this.admitted((sections ?? []).flatMap((section) => section.components).filter((entry) => entry.preload));
  }

  private async preloadComponent(scriptUrl: string): Promise<void> {
    await fetch(trustedAddress(scriptUrl));
  }

  private async findSection(name: string): Promise<WebComponentSection | undefined> {
    return (await this.getComponentsConfig())?.find((section) => section.section_name === name);
  }

  private async admitted(components: WebComponentEntry[]): Promise<WebComponentEntry[]> {
    const rolesUser = await this.rolesService.getRoles();
    return components.filter(
      ({ enabled, access, min_version, max_version }) =>
        enabled &&
        this.enableService.getEnabledSync({ rolesUser, access, minVersion: min_version, maxVersion: max_version }),
    );
  }

  private scriptId(componentId: string): string {
    return `wc-script-${componentId}`;
  }
}

/** A component's script can do whatever the app can, so it has to come from where the deployment says. */
function trustedAddress(scriptUrl: string): URL {
  const address = new URL(scriptUrl);
  const secure = address.protocol === 'https:' || address.hostname === 'localhost';
  if (!secure || !environment.componentOrigins.includes(address.origin)) {
    throw new Error(`Scripts of ${address.origin} are not allowed`);
  }
  return address;
}
