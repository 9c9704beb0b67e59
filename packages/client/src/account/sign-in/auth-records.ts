/** What signing in receives and stores. Each reader gives the record in its plain form, or nothing. */
import { asRecord, isBoolean, isFiniteNumber, isText, isWholeNumberIn } from '../../base/value-checks.ts';
import { type AvatarSource, isAvatarPresetId, isAvatarSource } from './avatar-presets.ts';
import { isBase64UrlSecret } from './proof-key.ts';

/** Where the secure storage keeps the session. */
export const SESSION_KEY = 'session';

export const AUTH_PROVIDERS = ['apple', 'wca', 'google', 'wechat', 'qq', 'alipay', 'douyin'] as const;
export type AuthProvider = (typeof AUTH_PROVIDERS)[number];

export const isAuthProvider = (value: unknown): value is AuthProvider => AUTH_PROVIDERS.includes(value as AuthProvider);

export interface SignedInUser {
  readonly uid: number;
  readonly wcaId: string | null;
  readonly name: string;
  readonly avatar: string;
  readonly avatarSource: AvatarSource;
  readonly avatarPreset: string | null;
  readonly isAdmin: boolean;
}

export interface AuthSession {
  readonly token: string;
  readonly user: SignedInUser;
}

/** A sign-in that has gone to the browser and not yet come back. */
export interface PendingAuthRequest {
  readonly codeVerifier: string;
  readonly createdAt: number;
  readonly state: string;
}

/** Lets the embedded account page open a session of its own, once. */
export interface WebSessionTicket {
  readonly ticket: string;
  readonly expiresIn: number;
}

const isPlainText = (value: unknown, maxLength: number): value is string =>
  isText(value) && value.length <= maxLength && !/[^ -~\u0080-\uffff]/.test(value);

/** What is not JSON is no record either. */
export function jsonOrNothing(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function parseSignedInUser(value: unknown): SignedInUser | undefined {
  const { uid, wcaId, name, avatar, avatarSource = 'auto', avatarPreset = null, isAdmin = false } = asRecord(value);
  if (!isWholeNumberIn(uid, 1) || !isPlainText(name, 200) || !isPlainText(avatar, 2048)) return undefined;
  if (wcaId !== null && !isPlainText(wcaId, 20)) return undefined;
  if (!isAvatarSource(avatarSource) || !isBoolean(isAdmin)) return undefined;
  if (avatarPreset !== null && !isAvatarPresetId(avatarPreset)) return undefined;
  if ((avatarSource === 'clawd') !== (avatarPreset !== null)) return undefined;
  return { uid, wcaId: wcaId?.trim() || null, name: name.trim(), avatar, avatarSource, avatarPreset, isAdmin };
}

export function parseMeResponse(value: unknown): { user: SignedInUser } | undefined {
  const user = parseSignedInUser(asRecord(value).user);
  return user && { user };
}

export function parseAuthSession(value: unknown): AuthSession | undefined {
  const { token } = asRecord(value);
  if (!isPlainText(token, 4096) || token.length < 20 || token !== token.trim()) return undefined;
  const me = parseMeResponse(value);
  return me && { token, ...me };
}

export function parseWebSessionTicket(value: unknown): WebSessionTicket | undefined {
  const { ticket, expiresIn } = asRecord(value);
  return isBase64UrlSecret(ticket) && isWholeNumberIn(expiresIn, 1) ? { ticket, expiresIn } : undefined;
}

export function parsePendingAuthRequest(text: string | null): PendingAuthRequest | undefined {
  const { codeVerifier, createdAt, state } = asRecord(jsonOrNothing(text ?? ''));
  const isValid = isBase64UrlSecret(codeVerifier) && isBase64UrlSecret(state) && isWholeNumberIn(createdAt, 1);
  return isValid ? { codeVerifier, createdAt, state } : undefined;
}

/** When a token says that it ends. Nobody is let in on its word: it only tells when to ask for a new one. */
export function jwtExpiresAt(token: string): number | undefined {
  try {
    const claims = atob((token.split('.')[1] ?? '').replaceAll('-', '+').replaceAll('_', '/'));
    const { exp } = asRecord(JSON.parse(claims));
    return isFiniteNumber(exp) ? exp * 1000 : undefined;
  } catch {
    return undefined; // a token may have any form
  }
}
