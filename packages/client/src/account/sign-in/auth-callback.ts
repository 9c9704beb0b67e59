/**
 * The link by which the site's sign-in page comes back to the app.
 *
 * It is read as text: for a scheme that they don't know, older web views give a `URL` without a host.
 */
import { isBase64UrlSecret } from './proof-key.ts';

/** The identifiers of the phone builds, each of which registers its own as a scheme. */
export const APP_IDS = { release: 'app.tavrinel.timer', debug: 'app.tavrinel.timer.debug' } as const;

export const callbackAddressOf = (appId: string): string => `${appId}://auth/callback`;

export const isAuthCallbackAddress = (address: string): boolean =>
  Object.values(APP_IDS).some((appId) => address === callbackAddressOf(appId));

export function parseAuthCallback(address: string): { ticket: string; state: string } | undefined {
  const [, callback = '', queryText] = /^([^?#]*)\?([^#]*)#?$/.exec(address) ?? [];
  const query = new URLSearchParams(queryText);
  if (!isAuthCallbackAddress(callback) || [...query].length !== 2) return undefined;
  const ticket = query.get('ticket')?.trim();
  const state = query.get('state')?.trim();
  return isBase64UrlSecret(ticket) && isBase64UrlSecret(state) ? { ticket, state } : undefined;
}
