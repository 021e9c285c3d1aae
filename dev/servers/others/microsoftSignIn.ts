/*
 * Plays the server side of an OAuth authorization code flow with PKCE: discovery, choice of
 * account and token endpoint. authorize trades a chosen account for a code tied to the redirect
 * address and challenge; token takes that code with the verifier, or a refresh token, and
 * tokensFor turns the account it yields into an answer. Codes, tokens and the switches that make
 * consent or renewal fail live in world.outlook.accounts. Failures at the token endpoint are JSON
 * that the app can read, unlike those of faultyApp.
 */
import { fieldOf, html, pageResponse, redirect } from '../html';
import { applicationId, directoryId, type MicrosoftAccount } from '../life/microsoftAccounts';
import type { Site } from '../sites';
import type { World } from '../world';

const host = 'https://microsoft.test';

/**
 * The endpoints repeat the tenant of the request, so an app that began with 'organizations' stays
 * with it. The issuer keeps {tenantid} literally, as those braces have no dollar sign; the real
 * directory appears only in the token's iss.
 */
const description = (tenant: string) => ({
  authorization_endpoint: `${host}/${tenant}/oauth2/v2.0/authorize`,
  token_endpoint: `${host}/${tenant}/oauth2/v2.0/token`,
  end_session_endpoint: `${host}/${tenant}/oauth2/v2.0/logout`,
  jwks_uri: `${host}/${tenant}/discovery/v2.0/keys`,
  issuer: `${host}/{tenantid}/v2.0`,
});

/** What is wrong with an app's own settings ends here: nothing comes back to it. */
const faultyApp = (code: string, meaning: string): Response =>
  pageResponse(
    html`<h1>Bei Ihrem Konto anmelden</h1>
      <p>${code}: ${meaning}</p>`,
    400,
  );

/** The port doesn't count, the path does. */
function isRegistered(address: string | null): address is string {
  // new URL throws on text it can't parse, hence the check first. Null becomes an empty string,
  // which fails it, and the comparison below then yields false.
  const url = URL.canParse(address ?? '') ? new URL(address ?? '') : undefined;
  return url?.protocol === 'http:' && url.hostname === 'localhost' && url.pathname === '/';
}

/** The choice of accounts, and the way back with a code once one is chosen. */
function authorize({ searchParams: asked, href }: URL, { outlook: { accounts } }: World): Response {
  const back = asked.get('redirect_uri');
  const challenge = asked.get('code_challenge') ?? '';
  if (asked.get('client_id') !== applicationId) return faultyApp('AADSTS700016', 'Application was not found.');
  // This must precede the first use of answer, which redirects to back; the type guard also
  // narrows back from null to a string.
  if (!isRegistered(back)) return faultyApp('AADSTS50011', 'The redirect URI does not match.');
  if (asked.get('response_type') !== 'code' || asked.get('code_challenge_method') !== 'S256' || challenge === '')
    return faultyApp('AADSTS900144', 'The request is not complete.');
  const state = asked.get('state') ?? '';
  // state goes back as it came, so that the app can match the answer to its own request. It is
  // spread last and wins over a field of the same name.
  const answer = (fields: Readonly<Record<string, string>>): Response =>
    redirect(`${back}?${new URLSearchParams({ ...fields, state }).toString()}`);
  // The first visit names no account and gets the list. Each link there repeats the full address
  // with the account added, so the second visit passes the same checks again and gets past this
  // point.
  const account = accounts.all.find(({ id }) => id === asked.get('account'));
  if (!account) {
    return pageResponse(
      html`<!DOCTYPE html>
        <title>Bei Ihrem Konto anmelden</title>
        <h1>Konto auswählen</h1>
        <ul>
          ${accounts.all.map(
            ({ id, name, address }) => html`<li><a href="${href}&account=${id}">${name}</a> ${address}</li>`,
          )}
        </ul>`,
    );
  }
  if (accounts.consent === 'refused') return answer({ error: 'access_denied', error_subcode: 'cancel' });
  return answer({
    code: accounts.giveCode({ account, redirect: back, challenge }),
    session_state: '7d5c1c1e-0d0b-4b8e-9c53-5f3b0f7a7f10',
  });
}

const encoded = (value: object): string => Buffer.from(JSON.stringify(value)).toString('base64url');

function tokensFor(account: MicrosoftAccount, scope: string, { outlook: { accounts } }: World): Response {
  const { access, renewal } = accounts.giveTokens(account);
  const now = Math.floor(Date.now() / 1000);
  // Milliseconds are rounded down to whole seconds: 1500 becomes 1, and 900 becomes 0. The
  // identity's exp doesn't follow this value but stays one hour after now.
  const seconds = Math.floor(accounts.tokensLastMs / 1000);
  const identity = {
    aud: applicationId,
    iss: `${host}/${directoryId}/v2.0`,
    iat: now,
    nbf: now,
    exp: now + 3600,
    name: account.name,
    oid: account.id,
    preferred_username: account.address,
    sub: `${account.id}-tovilo`,
    tid: directoryId,
    ver: '2.0',
  };
  return Response.json({
    token_type: 'Bearer',
    scope,
    expires_in: seconds,
    ext_expires_in: seconds,
    access_token: access,
    refresh_token: renewal,
    id_token: `${encoded({ typ: 'JWT', alg: 'RS256', kid: 'local' })}.${encoded(identity)}.c2lnbmVk`,
    client_info: encoded({ uid: account.id, utid: directoryId }),
  });
}

/**
 * A code of 65001 gives an error_description starting with 'AADSTS65001:' and error_codes of
 * [65001]. suberror is present only when passed in.
 */
const refusedToken = (code: number, description: string, suberror?: string): Response =>
  Response.json(
    {
      error: 'invalid_grant',
      error_description: `AADSTS${code}: ${description}`,
      error_codes: [code],
      ...(suberror === undefined ? {} : { suberror }),
    },
    { status: 400 },
  );

async function token(request: Request, world: World): Promise<Response> {
  const { accounts } = world.outlook;
  const form = await request.formData();
  const scope = fieldOf(form, 'scope');
  if (fieldOf(form, 'client_id') !== applicationId) return refusedToken(700016, 'Application was not found.');
  // The renewals switch is looked at before the refresh token itself, so a good token is refused
  // too while it is set to fail. Any value but 'given' that isn't handled above ends as
  // 'bad_token'.
  if (fieldOf(form, 'grant_type') === 'refresh_token') {
    if (accounts.renewals === 'consent_required')
      return refusedToken(65001, 'The user has not consented to use the application.', 'consent_required');
    if (accounts.renewals === 'expired')
      return refusedToken(700082, 'The refresh token has expired due to inactivity.');
    const account = accounts.renewals === 'given' ? accounts.useRenewal(fieldOf(form, 'refresh_token')) : undefined;
    return account ? tokensFor(account, scope, world) : refusedToken(50173, 'The grant was revoked.', 'bad_token');
  }
  // Every other grant type is handled as a code.
  const account = accounts.useCode(
    fieldOf(form, 'code'),
    fieldOf(form, 'redirect_uri'),
    fieldOf(form, 'code_verifier'),
  );
  return account ? tokensFor(account, scope, world) : refusedToken(54005, 'The code was already redeemed.');
}

/** Microsoft's sign-in for apps: who somebody is, and what an app may do for them. */
export const microsoftSignIn: Site = (request, world) => {
  const url = new URL(request.url);
  // '/organizations/oauth2/v2.0/token' splits into the tenant 'organizations' and the rest
  // 'oauth2/v2.0/token'. A path without a second slash doesn't match, leaves both empty and is
  // answered as an unknown tenant.
  const [, tenant = '', rest = ''] = /^\/([^/]+)\/(.*)$/.exec(url.pathname) ?? [];
  if (tenant !== 'organizations' && tenant !== directoryId) return faultyApp('AADSTS90002', 'Tenant not found.');
  if (rest === 'v2.0/.well-known/openid-configuration') return Response.json(description(tenant));
  if (rest === 'oauth2/v2.0/authorize') return authorize(url, world);
  if (rest === 'oauth2/v2.0/token' && request.method === 'POST') return token(request, world);
  return new Response('Not found', { status: 404 });
};
