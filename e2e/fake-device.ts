import type { Page } from '@playwright/test';
import { version } from '../tools/packages.mjs';

type Method = (options: never) => unknown;

interface Listener {
  plugin: string;
  event: string;
  tell: (data: unknown) => void;
}

interface DeviceWindow {
  launchUrl?: string;
  callDevice: (plugin: string, method: string, options: unknown) => Promise<unknown>;
  deviceListeners: Record<string, Listener>;
  Capacitor: object;
  CapacitorCustomPlatform: object;
}

/** What every start of the app on a device asks of it. */
const everyDevice: Record<string, Record<string, Method>> = {
  App: { getInfo: () => ({ name: 'Kalvora', version }) },
  StatusBar: { setBackgroundColor: () => undefined, setStyle: () => undefined },
};

/**
 * Makes the app of a page believe that it runs on an Android phone. Plugins named here answer from the test, all
 * others by their browser version.
 */
export class FakeDevice {
  /** Every call of a plugin named here, in order, such as "BarcodeScanner.startScan". */
  readonly calls: { name: string; options: unknown }[] = [];

  private constructor(private readonly page: Page) {}

  /** Before the page opens the app. A method may be replaced in `plugins` later on. */
  static async in(page: Page, plugins: Record<string, Record<string, Method>> = {}): Promise<FakeDevice> {
    const device = new FakeDevice(page);
    const all = { ...everyDevice, ...plugins };
    await page.exposeFunction('callDevice', (plugin: string, method: string, options: never) => {
      device.calls.push({ name: `${plugin}.${method}`, options });
      return all[plugin][method](options);
    });
    const headers = Object.entries(all).map(([name, methods]) => ({
      name,
      methods: [
        ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
        { name: 'addListener' },
        { name: 'removeListener', rtype: 'promise' },
      ],
    }));
    await page.addInitScript((PluginHeaders) => {
      const shell = window as unknown as DeviceWindow;
      shell.deviceListeners = {};
      shell.CapacitorCustomPlatform = { name: 'android', plugins: {} };
      shell.Capacitor = {
        PluginHeaders,
        nativePromise: async (plugin: string, method: string, options: { callbackId: string }) => {
          if (method !== 'removeListener') return shell.callDevice(plugin, method, options);
          delete shell.deviceListeners[options.callbackId];
          return undefined;
        },
        nativeCallback: async (plugin: string, _: string, options: { eventName: string }, tell: Listener['tell']) => {
          const id = crypto.randomUUID();
          shell.deviceListeners[id] = { plugin, event: options.eventName, tell };
          // The link that started the app waits for whoever listens first.
          if (options.eventName === 'appUrlOpen' && shell.launchUrl) tell({ url: shell.launchUrl });
          return id;
        },
      };
    }, headers);
    return device;
  }

  /** The next start of the app comes from this link. */
  async launchBy(url: string): Promise<void> {
    await this.page.addInitScript((launchUrl) => Object.assign(window, { launchUrl }), url);
  }

  /** Another app opens a link while this one runs. */
  openUrl(url: string): Promise<void> {
    return this.emit('App', 'appUrlOpen', { url });
  }

  /** The names of the calls of one plugin. */
  callsOf(plugin: string): string[] {
    return this.calls.flatMap(({ name }) => (name.startsWith(`${plugin}.`) ? [name.slice(plugin.length + 1)] : []));
  }

  /** An event of a plugin, such as the return by a link. */
  async emit(plugin: string, event: string, data?: unknown): Promise<void> {
    await this.page.evaluate(
      ([name, type, detail]) => {
        const listeners = Object.values((window as unknown as DeviceWindow).deviceListeners);
        listeners.filter((one) => one.plugin === name && one.event === type).forEach((one) => one.tell(detail));
      },
      [plugin, event, data] as const,
    );
  }
}
