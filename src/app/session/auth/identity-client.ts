import type { Auth0Client, AuthorizationParams } from '@auth0/auth0-spa-js';

import { environment } from '@core/environment/environment';

const secure = (host: string) => (/^https?:\/\//.test(host) ? host : `https://${host}`);

/** A client of the identity provider. Its code is loaded with the first one. */
export async function createIdentityClient(
  parameters: AuthorizationParams,
  cacheLocation: 'localstorage' | 'memory' = 'localstorage',
): Promise<Auth0Client> {
  const { Auth0Client } = await import('@auth0/auth0-spa-js');
  const { domain, clientId, audience, scope } = environment.auth;
  return new Auth0Client({
    domain,
    clientId,
    cacheLocation,
    useRefreshTokens: true,
    useRefreshTokensFallback: false,
    authorizationParams: { scope, audience: `${secure(audience)}/api/v2/`, ...parameters },
  });
}

const storedKeys = () => Object.keys(localStorage).filter((key) => key.startsWith('@@auth0spajs@@'));

/** Whether a client has stored a session here. Spares the signed-out start the client's code. */
export const hasSession = (): boolean => storedKeys().length > 0;

export function forgetClientSession(): void {
  storedKeys().forEach((key) => localStorage.removeItem(key));
}
