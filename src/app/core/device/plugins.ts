/*
 * Declares the calls of the analytics and telephony plugins and registers them with Capacitor,
 * which picks an implementation by platform. Browsers get the web classes, created when a plugin
 * is first called.
 */
import { registerPlugin } from '@capacitor/core';

import { environment } from '../environment/environment';
import { FirebaseAnalyticsWeb } from './firebase-analytics.web';
import { MixpanelWeb } from './mixpanel.web';

/** Native plugins that the shell brings. Those without a web version are asked on devices only. */
export interface MixpanelPlugin {
  initialize(options: { token: string; serverURL: string }): Promise<void>;
  identify(options: { distinctId: string }): Promise<void>;
  setProfile(options: { properties: Record<string, unknown> }): Promise<void>;
  /**
   * In the web class a call replaces the earlier set instead of adding to it, and reset empties
   * it.
   */
  registerSuperProperties(options: { properties: Record<string, unknown> }): Promise<void>;
  track(options: { event: string; properties: Record<string, unknown> }): Promise<void>;
  reset(): Promise<void>;
}

export interface FirebaseAnalyticsPlugin {
  logEvent(options: { name: string; params: Record<string, unknown> }): Promise<void>;
  setUserId(options: { userId: string | null }): Promise<void>;
  setCurrentScreen(options: { screenName: string; screenClassOverride: string }): Promise<void>;
  resetAnalyticsData(): Promise<void>;
}

export interface TelephonyPlugin {
  getInfo(): Promise<{ simOperatorName?: string; dataState?: string; signalStrengthLevel?: number }>;
  getNetworkType(options: { withBasicPermission: boolean }): Promise<{ type?: string }>;
}

/** The same client everywhere. On devices nobody starts it, so it comes started. */
export const Mixpanel = registerPlugin<MixpanelPlugin>('Mixpanel', {
  // Not initialized here: until the caller does so with a token, tracked events go nowhere.
  web: () => new MixpanelWeb(),
  // Capacitor waits for this promise before it passes the first call on, so that call finds the
  // client initialized.
  android: async () => {
    const mixpanel = new MixpanelWeb();
    const { key, server } = environment.mixpanel;
    await mixpanel.initialize({ token: key, serverURL: server });
    return mixpanel;
  },
});

export const FirebaseAnalytics = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics', {
  web: () => new FirebaseAnalyticsWeb(),
});

/**
 * Has no web version, so its calls reject in a browser.
 */
export const Telephony = registerPlugin<TelephonyPlugin>('Telephony');
