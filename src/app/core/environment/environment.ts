/*
 * Builds the app's constant configuration record from values fixed for this country and from the
 * deployment's settings. All of it is worked out once, when the module loads, so the settings have
 * to be in place before that; only the login return address is put together on call. Each setting
 * that is read here has a fallback, so a deployment may leave out any of them.
 */
import { Capacitor } from '@capacitor/core';

import { version } from '../../../../package.json';
import { createEndpoints } from './endpoints';
import { settings } from './settings';

const appId = 'com.orvaneni.kalvora';
/**
 * Chooses between the app's own scheme and the web origin for login returns, and switches `pwa`
 * off in the native shell.
 */
const native = Capacitor.isNativePlatform();
const origin = globalThis.location?.origin ?? 'http://localhost';
/**
 * Has to be absolute unless `componentOrigins` is set, because `new URL(apiBase)` below throws on
 * a relative address. Only null or undefined falls back to the page's origin; an empty text would
 * be kept.
 */
const apiBase = settings.apiBase ?? `${origin}/ni`;
/**
 * Stands outside the record because `redirectUri` reads the domain from it, without its leading
 * scheme if it has one.
 */
const auth = {
  domain: settings.auth?.domain ?? '',
  audience: settings.auth?.audience ?? '',
  clientId: settings.auth?.clientId ?? '',
};
/** The segment by which the native shell recognises the identity provider's returns. */
const nativeReturnSegment = 'android';

/** The record of this country edition: everything that the backend doesn't configure. */
export const environment = {
  production: settings.production ?? true,
  native,
  config: { appId },
  version,
  indicative: '+505',
  /** Kept as text; readers convert it. */
  phoneNumberLength: '8',
  /** Seconds. */
  cacheTime: 2592000,
  endpoints: createEndpoints(apiBase),
  country: 'NI',
  automation: settings.automation ?? false,
  pwa: !native,
  auth: {
    ...auth,
    text: 'Ingresa para poder vender recargas o paquetes a tus clientes.',
    country: 'ni',
    scope: 'read:current_user',
    /** Where the identity provider returns to; the same addresses are registered there. */
    redirectUri: (route: string): string =>
      native
        ? `${appId}://${auth.domain.replace(/^https?:\/\//, '')}/${nativeReturnSegment}/${appId}/${route}`
        : `${origin}/${route}`,
    connections: { pdv: 'NI-POS-Conn', pda: 'NI-POA-Conn' },
  },
  mixpanel: {
    key: settings.mixpanel?.key ?? '',
    server: settings.mixpanel?.server ?? '',
    sourceNameWeb: settings.mixpanel?.sourceNameWeb ?? 'Kalvora NI Web',
    sourceNameAndroid: settings.mixpanel?.sourceNameAndroid ?? 'Kalvora NI Android',
  },
  medallia: { script: settings.medallia?.script ?? '', apiKey: settings.medallia?.apiKey ?? '' },
  braze: {
    apiKey: settings.braze?.apiKey ?? '',
    apiKeyWeb: settings.braze?.apiKeyWeb ?? '',
    apiEndpoint: settings.braze?.apiEndpoint ?? '',
    apiEndpointWeb: settings.braze?.apiEndpointWeb ?? '',
  },
  firebase: settings.firebase ?? {},
  webOrigins: settings.webOrigins ?? {},
  webHostPrefix: settings.webHostPrefix ?? '',
  componentOrigins: settings.componentOrigins ?? [new URL(apiBase).origin],
  fingerprintScriptOrigins: settings.fingerprintScriptOrigins ?? [],
} as const;
