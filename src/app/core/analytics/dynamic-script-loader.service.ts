import { Injectable } from '@angular/core';

import { environment } from '../environment/environment';

export interface ScriptLoadResult {
  script: string;
  /** The script is in the page and ran. */
  loaded: boolean;
  status: 'Loaded' | 'Already Loaded';
}

/** Loads outside scripts into the page, by name from a fixed list. */
@Injectable({ providedIn: 'root' })
export class DynamicScriptLoaderService {
  readonly scripts: Record<string, { loaded: boolean; src: string }> = {
    medallia: { loaded: false, src: environment.medallia.script },
  };

  load(...names: string[]): Promise<ScriptLoadResult[]> {
    return Promise.all(names.map((name) => this.loadScript(name)));
  }

  async loadScript(script: string): Promise<ScriptLoadResult> {
    const entry = this.scripts[script];
    if (!entry) throw new Error(`Unknown script "${script}"`);
    if (entry.loaded) return { script, loaded: true, status: 'Already Loaded' };
    // A deployment without the service has no address for it.
    if (entry.src) entry.loaded = await this.append(entry.src);
    return { script, loaded: entry.loaded, status: 'Loaded' };
  }

  private append(src: string): Promise<boolean> {
    return new Promise((resolve) => {
      const element = document.createElement('script');
      element.src = src;
      element.onload = () => resolve(true);
      element.onerror = () => {
        element.remove();
        resolve(false);
      };
      document.head.append(element);
    });
  }
}
