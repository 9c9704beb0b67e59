/*
 * Checks the readers of sign-in data against good and spoiled input: sessions, users, callback
 * links and token expiry, plus the PKCE challenge. Most cases start from one valid value and
 * change a single thing, so a failure points at the rule concerned.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { APP_IDS, parseAuthCallback } from './auth-callback.ts';
import { jwtExpiresAt, parseAuthSession } from './auth-records.ts';
import { pkceChallenge } from './proof-key.ts';

/**
 * Twenty characters is the shortest token accepted, so `token.slice(1)` below fails by length
 * alone. It has no dots either, and so serves as a token without claims in the last test.
 */
const token = 't'.repeat(20);
const user = { uid: 7, wcaId: ' ', name: ' Ann ', avatar: '' };

test('a session is read into its plain form', () => {
  expect(parseAuthSession({ token, user, more: 1 })).toEqual({
    token,
    user: { uid: 7, wcaId: null, name: 'Ann', avatar: '', avatarSource: 'auto', avatarPreset: null, isAdmin: false },
  });
  for (const bad of [token.slice(1), ` ${token}`, `${token}\nx`])
    expect(parseAuthSession({ token: bad, user })).toBeUndefined();
});

// Each change is laid over the valid `user`. A preset must come with the source "clawd" and with
// no other, and a missing `wcaId` is refused although null or blank text is taken.
test.each<[object, boolean]>([
  [{ avatarSource: 'clawd', avatarPreset: 'wake' }, true],
  [{ avatarSource: 'clawd', avatarPreset: `pet-${'8e'.repeat(12)}` }, true],
  [{ name: '选手 🧊' }, true],
  [{ avatarSource: 'clawd', avatarPreset: 'Idle' }, false],
  [{ avatarSource: 'clawd', avatarPreset: null }, false],
  [{ avatarSource: 'upload', avatarPreset: 'wake' }, false],
  [{ wcaId: undefined }, false],
  [{ uid: '7' }, false],
  [{ isAdmin: 'true' }, false],
  [{ name: 'a\u007f' }, false],
])('a user with %j is taken: %s', (change, isTaken) => {
  expect(parseAuthSession({ token, user: { ...user, ...change } }) !== undefined).toBe(isTaken);
});

const [ticket, state] = ['a'.repeat(43), 'b'.repeat(43)];
const callback = `${APP_IDS.release}://auth/callback`;

// "%20" and "+" both decode to a space, which is trimmed away. The doubled ticket passes the count
// of two parameters and fails for want of a state.
test.each([
  [`${callback}?state=%20${state}&ticket=${ticket}+`, true],
  [`${callback}?ticket=${ticket}&state=${state}&more=1`, false],
  [`${callback}?ticket=${ticket}&ticket=${ticket}`, false],
  [`${callback}?ticket=${ticket}&state=${state}#x`, false],
  [`${callback}?ticket=${ticket.slice(1)}&state=${state}`, false],
  [`${callback}/x?ticket=${ticket}&state=${state}`, false],
  [`https://auth/callback?ticket=${ticket}&state=${state}`, false],
])('%s is a callback: %s', (address, isCallback) => {
  expect(parseAuthCallback(address)).toEqual(isCallback ? { ticket, state } : undefined);
});

test('the challenge is that of the example in RFC 7636', async () => {
  const digest = async (bytes: Uint8Array) => createHash('sha256').update(bytes).digest();
  const challenge = await pkceChallenge('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk', digest);
  expect(challenge).toBe('E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM');
});

test('only a token with a numeric "exp" tells when it ends', () => {
  // The text "???>" makes the encoded claims contain both "_" and "-", so the first token is read
  // only if both are turned back for `atob`. Its `exp` of 5 seconds becomes 5000 ms.
  const withClaims = (claims: string) => `x.${Buffer.from(claims).toString('base64url')}.y`;
  const tokens = [withClaims('{"exp":5,"n":"???>"}'), withClaims('{"exp":"5"}'), 'x.!.y', token];
  expect(tokens.map(jwtExpiresAt)).toEqual([5000, undefined, undefined, undefined]);
});
