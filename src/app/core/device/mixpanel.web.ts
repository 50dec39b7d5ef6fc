import type { Mixpanel } from 'mixpanel-browser';

import type { MixpanelPlugin } from './plugins';

/** Product analytics in a browser. Without a project token it stays quiet, and its SDK is never loaded. */
export class MixpanelWeb implements MixpanelPlugin {
  private sdk?: Mixpanel;
  /** Kept here, as the SDK would go on sending what the last user had and this one lacks. */
  private superProperties: Record<string, unknown> = {};

  async initialize({ token, serverURL }: { token: string; serverURL: string }): Promise<void> {
    if (!token) return;
    const { default: mixpanel } = await import('mixpanel-browser/src/loaders/loader-module-core');
    mixpanel.init(token, {
      ...(serverURL && { api_host: serverURL }),
      persistence: 'localStorage',
      track_pageview: false,
      autocapture: false,
      // Addresses carry the codes of sign-ins.
      property_blacklist: ['$current_url', '$referrer', '$initial_referrer'],
    });
    this.sdk = mixpanel;
  }

  async identify({ distinctId }: { distinctId: string }): Promise<void> {
    this.sdk?.identify(distinctId);
  }

  async setProfile({ properties }: { properties: Record<string, unknown> }): Promise<void> {
    this.sdk?.people.set(properties);
  }

  async registerSuperProperties({ properties }: { properties: Record<string, unknown> }): Promise<void> {
    this.superProperties = properties;
  }

  async track({ event, properties }: { event: string; properties: Record<string, unknown> }): Promise<void> {
    this.sdk?.track(event, { ...this.superProperties, ...properties });
  }

  async reset(): Promise<void> {
    this.superProperties = {};
    this.sdk?.reset();
  }
}
