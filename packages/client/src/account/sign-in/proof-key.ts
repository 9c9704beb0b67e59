/** The proof that the app which redeems a sign-in ticket is the one that asked for it (RFC 7636, S256). */
import { isText } from '../../base/value-checks.ts';

export const SECRET_BYTES = 32;

export type Digest = (bytes: Uint8Array) => Promise<Uint8Array>;

/** Tickets, states, verifiers and challenges all are 32 bytes in base64url. */
export const isBase64UrlSecret = (value: unknown): value is string => isText(value) && /^[\w-]{43}$/.test(value);

export function encodeBase64Url(bytes: Uint8Array): string {
  if (bytes.length !== SECRET_BYTES) throw new Error('auth randomness unavailable');
  const base64 = btoa(String.fromCharCode(...bytes));
  return base64.replaceAll('=', '').replaceAll('+', '-').replaceAll('/', '_');
}

export async function pkceChallenge(verifier: string, digest: Digest): Promise<string> {
  if (!isBase64UrlSecret(verifier)) throw new Error('invalid auth verifier');
  return encodeBase64Url(await digest(new TextEncoder().encode(verifier)));
}
