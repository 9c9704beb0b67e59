/** Who there is, and who is signed in. The people are made up, and say so. */
import { randomBytes } from 'node:crypto';
import type { Context } from 'hono';
import { refuse } from './requests.ts';

const userOf = (uid: number, wcaId: string | null, name: string) => ({
  ...{ uid, wcaId, name },
  ...{ avatar: '', avatarSource: 'auto', avatarPreset: null, isAdmin: false },
});

export type User = ReturnType<typeof userOf>;

/** The sign-in page lets the first one in. */
export const USERS = [
  userOf(1, '2099MADE01', 'Made-up Solver (虚构选手)'),
  userOf(2, null, 'Made-up Newcomer'),
] as const;

export const TICKET_SECONDS = 120;
const SESSION_SECONDS = 90 * 24 * 3600;

const randomSecret = () => randomBytes(32).toString('base64url');

/** Secrets that stand for something for a while. */
class Secrets<Value> {
  readonly #issued = new Map<string, { value: Value; until: number }>();

  constructor(readonly seconds: number) {}

  issue(value: Value, secret = randomSecret()): string {
    this.#issued.set(secret, { value, until: Date.now() + this.seconds * 1000 });
    return secret;
  }

  read(secret: string): Value | undefined {
    const entry = this.#issued.get(secret);
    return entry && Date.now() < entry.until ? entry.value : undefined;
  }

  /** Reads it for the last time. */
  redeem(secret: string): Value | undefined {
    const value = this.read(secret);
    this.#issued.delete(secret);
    return value;
  }
}

export class Accounts {
  readonly sessions = new Secrets<User>(SESSION_SECONDS);
  /** From the sign-in page to the app that can answer the challenge. */
  readonly signInTickets = new Secrets<{ user: User; challenge: string }>(TICKET_SECONDS);
  /** From the app to the embedded account page. */
  readonly webTickets = new Secrets<User>(TICKET_SECONDS);

  /** The token has the form of a JSON web token, from which the app reads when it ends. */
  openSession(user: User): { token: string; user: User } {
    const parts = [{ typ: 'JWT' }, { sub: String(user.uid), exp: Math.floor(Date.now() / 1000) + SESSION_SECONDS }];
    const token = [...parts.map((part) => Buffer.from(JSON.stringify(part)).toString('base64url')), randomSecret()];
    return { token: this.sessions.issue(user, token.join('.')), user };
  }

  /** The user whose bearer token the request carries; without one, the route ends here with a 401. */
  signedIn(context: Context): User {
    const token = /^Bearer (\S+)$/.exec(context.req.header('Authorization') ?? '')?.[1];
    return this.sessions.read(token ?? '') ?? refuse(401, 'unauthorized');
  }
}
