/*
 * Plays the identity provider of an OAuth sign-in with PKCE, offering ready accounts in place of
 * passwords. The sign-in page posts the chosen account back with the original query, and `signIn`
 * stores a grant under a one-time code and redirects with that code. `token` then trades the code,
 * or a refresh token, for signed tokens through `issueTokens`. Grants live in the world's keep, so
 * the code must be exchanged in the same world that issued it.
 */
import { createHash, randomUUID } from 'node:crypto';
import { escapeHtml, page, redirect, type Answer, type OutsideCall, type OutsidePages } from '../answers';
import type { ShopUser } from '../state';

const accessSeconds = 3600;
const refreshSeconds = 30 * 86400;

/**
 * What the authorization request asked for, held until its code is exchanged; the challenge,
 * client and return address are compared again at that point.
 */
interface Grant {
  user: string;
  nonce: string | null;
  challenge: string | null;
  redirectUri: string;
  client: string;
  scope: string;
  audience: string | null;
}

const createGrants = () => new Map<string, Grant>();

/** The registered return addresses: the app's scheme and this machine's own origins. */
function isRegistered(address: string | null): address is string {
  return !!address && /^(com\.orvaneni\.kalvora:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?(\/|$))/.test(address);
}

/**
 * Leaves out null values, so a request without `state` gets none back, and joins with `&` when the
 * address already has a query.
 */
function withParameters(address: string, parameters: Record<string, string | null>): string {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(parameters)) if (value !== null) query.set(name, value);
  return `${address}${address.includes('?') ? '&' : '?'}${query}`;
}

function refused(error: string, description: string): Answer {
  return { status: 403, body: { error, error_description: description } };
}

function accountButton(user: ShopUser): string {
  const store = user.profile.user_metadata.backend_info[0]?.kal_vora.store.name;
  // The store is named only where it differs from the account, so the button doesn't say the same
  // thing twice.
  const detail = store && store !== user.account ? `${user.profile.name} · ${store}` : user.profile.name;
  return `<button name="account" value="${escapeHtml(user.profile.user_id)}"><strong>${escapeHtml(user.account)}</strong><small>${escapeHtml(detail)}</small></button>`;
}

function signInPage({ world, query }: OutsideCall): Answer {
  const redirectUri = query.get('redirect_uri');
  if (!isRegistered(redirectUri))
    return { ...page('Dirección no registrada', '<h1>Dirección no registrada</h1>'), status: 400 };
  if (query.get('prompt') === 'none') {
    // The answer goes to the app's hidden frame. There is no session here that could be taken up silently.
    const answer = JSON.stringify({
      type: 'authorization_response',
      response: { error: 'login_required', error_description: 'Login required', state: query.get('state') },
    });
    // Escaping `<` keeps a `state` that contains `</script>` from ending the script early, and the
    // parsed value stays the same. The origin argument lets only a parent page of the return
    // address's origin receive the message.
    const script = `parent.postMessage(${answer.replace(/</g, '\\u003c')}, ${JSON.stringify(new URL(redirectUri).origin)})`;
    return page('', `<script>${script}</script>`);
  }
  const connection = query.get('connections');
  // With a connection the page serves account linking, and offers only linkable users who have an
  // identity of that connection.
  const accounts = connection
    ? world.state.linkable.filter((user) =>
        user.profile.identities.some((identity) => identity.connection === connection),
      )
    : world.state.users;
  const heading = connection ? 'Asocia tu punto de venta' : 'Ingresa a Kalvora';
  const text = connection ? 'Elige la cuenta que quieres asociar.' : 'Elige con qué cuenta quieres entrar.';
  return page(
    heading,
    `<h1>${heading}</h1><p>${text}</p>
<form method="post" action="/authorize?${escapeHtml(query.toString())}">${accounts.map(accountButton).join('')}</form>
<form method="post" action="/authorize?${escapeHtml(query.toString())}"><button class="quiet" name="cancel" value="1">Cancelar</button></form>
<p class="note">Cuentas de ejemplo del servidor local</p>`,
  );
}

/**
 * Reads the same query as the page, since the form's action repeats it. The cancel button sends no
 * `account`, so it ends in the same `access_denied` redirect as an unknown one.
 */
function signIn({ world, query, body }: OutsideCall): Answer {
  const redirectUri = query.get('redirect_uri');
  if (!isRegistered(redirectUri)) return { status: 400, body: 'redirect_uri' };
  const state = query.get('state');
  const user = body?.account && world.findUser(body.account);
  if (!user)
    return redirect(
      withParameters(redirectUri, { error: 'access_denied', error_description: 'User cancelled', state }),
    );
  const code = randomUUID();
  world.keep(createGrants).set(code, {
    user: user.profile.user_id,
    nonce: query.get('nonce'),
    challenge: query.get('code_challenge'),
    redirectUri,
    client: query.get('client_id') ?? '',
    scope: query.get('scope') ?? 'openid',
    audience: query.get('audience'),
  });
  return redirect(withParameters(redirectUri, { code, state }));
}

/**
 * Signs the tokens for a new sign-in and for a refresh alike. `signedInAt` is in milliseconds and
 * goes unchanged into the `session` claim, while `auth_time` needs whole seconds. A refresh token
 * is added only if the scope includes `offline_access`.
 */
function issueTokens(
  { world }: OutsideCall,
  session: Omit<Grant, 'challenge' | 'redirectUri'> & { signedInAt: number },
): Answer {
  const { user, client, scope, audience, nonce, signedInAt } = session;
  const profile = world.findUser(user)?.profile;
  if (!profile) return refused('invalid_grant', 'Unknown user');
  const common = { iss: `${world.outside}/`, sub: user };
  return {
    status: 200,
    body: {
      token_type: 'Bearer',
      expires_in: accessSeconds,
      scope,
      access_token: world.tokens.sign(
        { ...common, use: 'access', session: signedInAt, aud: audience, scope },
        accessSeconds,
      ),
      id_token: world.tokens.sign(
        {
          ...common,
          aud: client,
          auth_time: Math.floor(signedInAt / 1000),
          name: profile.name,
          nickname: profile.nickname,
          ...(nonce && { nonce }),
        },
        accessSeconds,
      ),
      ...(scope.includes('offline_access') && {
        refresh_token: world.tokens.sign(
          { ...common, use: 'refresh', session: signedInAt, client, scope, audience },
          refreshSeconds,
        ),
      }),
    },
  };
}

function token(call: OutsideCall): Answer {
  const { world, body } = call;
  if (body?.grant_type === 'refresh_token') {
    const given = String(body.refresh_token);
    if (!world.userOf(given, 'refresh')) return refused('invalid_grant', 'Unknown or invalid refresh token.');
    const { sub, client, scope, audience, session } = world.tokens.read(given);
    if (client !== body.client_id) return refused('invalid_grant', 'Unknown or invalid refresh token.');
    // The session keeps the time of the first sign-in, so refreshing doesn't count as signing in
    // again. Without a nonce, the new ID token leaves that claim out.
    return issueTokens(call, { user: sub, client, scope, audience, nonce: null, signedInAt: session });
  }
  const grants = world.keep(createGrants);
  const grant = grants.get(body?.code);
  // Deleted before the checks, so a code is used up even by a failed exchange.
  grants.delete(body?.code);
  // The verifier's SHA-256 in base64url must equal the challenge from the authorization request,
  // which ties the exchange to whoever began the sign-in.
  const challenge = createHash('sha256').update(String(body?.code_verifier)).digest('base64url');
  if (
    !grant ||
    grant.challenge !== challenge ||
    grant.client !== body.client_id ||
    grant.redirectUri !== body.redirect_uri
  ) {
    return refused('invalid_grant', 'Invalid authorization code');
  }
  return issueTokens(call, { ...grant, signedInAt: Date.now() });
}

export default {
  'GET /authorize': signInPage,
  'POST /authorize': signIn,
  'POST /oauth/token': token,
  'GET /.well-known/jwks.json': ({ world }) => ({ body: world.tokens.publicKeys() }),
  'GET /v2/logout': ({ query }) => {
    // Without a registered return address the browser stays on a plain page rather than being sent
    // elsewhere.
    const target = query.get('returnTo');
    return isRegistered(target) ? redirect(target) : page('Sesión cerrada', '<h1>Sesión cerrada</h1>');
  },
} satisfies OutsidePages;
