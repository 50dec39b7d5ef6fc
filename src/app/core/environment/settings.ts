/** What a deployment sets in `settings.js`, which the start page loads before the app. */
export interface Settings {
  /** A production build starts the login by itself on devices and registers the service worker. */
  production?: boolean;
  /** Adds the invisible twins of inputs that test automation types into. */
  automation?: boolean;
  /** Base address of the operator's API, with its country path and without a "/" at the end. */
  apiBase?: string;
  auth?: { domain?: string; audience?: string; clientId?: string };
  mixpanel?: { key?: string; server?: string; sourceNameWeb?: string; sourceNameAndroid?: string };
  /** `repository` serves the Android build alone: where it finds the survey SDK. */
  medallia?: { script?: string; apiKey?: string; repository?: string };
  braze?: {
    apiKey?: string;
    apiKeyWeb?: string;
    apiEndpoint?: string;
    apiEndpointWeb?: string;
    /** Address of the script that shows push messages in browsers. */
    pushWorker?: string;
  };
  firebase?: {
    apiKey?: string;
    authDomain?: string;
    projectId?: string;
    storageBucket?: string;
    messagingSenderId?: string;
    appId?: string;
    measurementId?: string;
  };
  /** Former and final web address of each country edition, by its lower-case code. */
  webOrigins?: Record<string, { source: string; target: string }>;
  /** First label of a second host that serves the app, such as "www.": the wallet may return there. */
  webHostPrefix?: string;
  /** Origins whose scripts may bring remote components; the API's own origin when left out. */
  componentOrigins?: string[];
  /** Origins whose script may recognise the device that pays by card; none when left out. */
  fingerprintScriptOrigins?: string[];
}

declare global {
  var kalvoraSettings: Settings | undefined;
}

export const settings: Readonly<Settings> = globalThis.kalvoraSettings ?? {};
