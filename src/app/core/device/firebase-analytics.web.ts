/*
 * Sends events, screens and the user id to Firebase Analytics, and loads its SDK on first use. The
 * calls go through withSdk, which waits for the one shared start and drops the call when that gave
 * no analytics, be it for want of an API key or because the SDK doesn't support the browser.
 */
import type { Analytics } from 'firebase/analytics';

import { environment } from '../environment/environment';
import type { FirebaseAnalyticsPlugin } from './plugins';

/** App analytics in a browser. Without the cloud project's settings it stays quiet, and its SDK is never loaded. */
export class FirebaseAnalyticsWeb implements FirebaseAnalyticsPlugin {
  private started?: Promise<Analytics | undefined>;

  async logEvent({ name, params }: { name: string; params: Record<string, unknown> }): Promise<void> {
    await this.withSdk((sdk, analytics) => sdk.logEvent(analytics, name, params));
  }

  async setUserId({ userId }: { userId: string | null }): Promise<void> {
    await this.withSdk((sdk, analytics) => sdk.setUserId(analytics, userId));
  }

  async setCurrentScreen(options: { screenName: string; screenClassOverride: string }): Promise<void> {
    await this.withSdk((sdk, analytics) =>
      sdk.logEvent(analytics, 'screen_view', {
        firebase_screen: options.screenName,
        firebase_screen_class: options.screenClassOverride,
      }),
    );
  }

  /**
   * Takes only the user id away; the started SDK stays in use for later events.
   */
  async resetAnalyticsData(): Promise<void> {
    await this.setUserId({ userId: null });
  }

  /** Starts the SDK with the cloud project of the deployment. */
  start(): Promise<Analytics | undefined> {
    // Keeps the promise, not its result, so calls that arrive during the load share it and the app
    // is initialized once.
    return (this.started ??= this.load());
  }

  private async load(): Promise<Analytics | undefined> {
    if (!environment.firebase.apiKey) return undefined;
    const [{ initializeApp }, { getAnalytics, isSupported }] = await Promise.all([
      import('firebase/app'),
      import('firebase/analytics'),
    ]);
    return (await isSupported()) ? getAnalytics(initializeApp(environment.firebase)) : undefined;
  }

  private async withSdk(use: (sdk: typeof import('firebase/analytics'), analytics: Analytics) => void): Promise<void> {
    const analytics = await this.start();
    // The start has loaded this module already, so the import just hands it over again.
    if (analytics) use(await import('firebase/analytics'), analytics);
  }
}
