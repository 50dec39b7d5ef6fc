import { Injectable } from '@angular/core';

export interface ScriptLoadResult {
  script: string;
  loaded: boolean;
  htmlId?: string;
  status?: 'Loaded';
}

/** No screen waits longer for a script of somebody else's. */
const SCRIPT_LIMIT_MS = 5000;

/** Adds outside scripts to the page for as long as a screen needs them. */
@Injectable({ providedIn: 'root' })
export class DinamicScript {
  readonly scripts: Record<string, { loaded: boolean; src: string }> = {};

  /** Never rejects: a script that can't be had, or not soon, is one that isn't loaded. */
  loadScript(script: string, src: string, htmlId: string): Promise<ScriptLoadResult> {
    const entry: DinamicScript['scripts'][string] = (this.scripts[script] = { loaded: false, src });
    return new Promise((resolve) => {
      const element = document.createElement('script');
      element.id = htmlId;
      element.src = src;
      element.onload = () => {
        entry.loaded = true;
        resolve({ script, htmlId, loaded: true, status: 'Loaded' });
      };
      element.onerror = () => resolve({ script, loaded: false });
      setTimeout(() => resolve({ script, loaded: false }), SCRIPT_LIMIT_MS);
      document.head.append(element);
    });
  }

  unloadScript(htmlId: string): void {
    document.getElementById(htmlId)?.remove();
  }
}
