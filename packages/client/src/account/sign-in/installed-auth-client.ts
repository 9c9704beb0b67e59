/**
 * Signs in through the system's browser, keeps the session in secure storage, and renews it.
 *
 * An answer may come seconds after the person has signed out, or in as somebody else. So whatever touches the stored
 * session takes its turn, and an answer changes it only while it still holds the token that was asked about.
 */
import { siteOrigin } from '../../base/build-addresses.ts';
import type { Language } from '../../base/localized-text.ts';
import type { SecureStorage } from '../../base/secure-storage.ts';
import { mobileApiUrl } from '../../server/addresses.ts';
import { type Fetcher, type RequestOptions, requestWithTimeout } from '../../server/request.ts';
import { callbackAddressOf, isAuthCallbackAddress, parseAuthCallback } from './auth-callback.ts';
import {
  type AuthProvider,
  type AuthSession,
  jsonOrNothing,
  jwtExpiresAt,
  type PendingAuthRequest,
  parseAuthSession,
  parseMeResponse,
  parsePendingAuthRequest,
  parseWebSessionTicket,
  SESSION_KEY,
  type WebSessionTicket,
} from './auth-records.ts';
import { type Digest, encodeBase64Url, pkceChallenge, SECRET_BYTES } from './proof-key.ts';

const PENDING_KEY = 'pending_auth';
const PENDING_LIFETIME_MS = 600_000;
const REFRESH_WINDOW_MS = 30 * 24 * 3_600_000;

export interface InstalledAuthRuntime {
  readonly storage: SecureStorage;
  readonly fetcher: Fetcher;
  now(): number;
  randomBytes(count: number): Uint8Array;
  readonly digestSha256: Digest;
  getAppId(): Promise<string>;
  openBrowser(address: string): Promise<unknown>;
  closeBrowser(): Promise<unknown>;
}

interface Answer {
  readonly isRefused: boolean;
  readonly ok: boolean;
  /** Of an OK answer. */
  readonly body?: unknown;
}

const bearing = (token: string) => ({ headers: { Authorization: `Bearer ${token}` } });

/** Without an answer a session stays as it is: most phones are out of reach now and then. */
const unanswered = (): Answer => ({ isRefused: false, ok: false });

export class InstalledAuthClient {
  private starting: Promise<void> | undefined;
  private finishing: Promise<AuthSession | undefined> | undefined;
  private lastTurn: Promise<unknown> = Promise.resolve();
  private signOuts = 0;

  constructor(
    private readonly runtime: InstalledAuthRuntime,
    private readonly site = siteOrigin,
  ) {}

  readSession(): Promise<AuthSession | undefined> {
    return this.inTurn(() => this.storedSession());
  }

  async refreshIfNeeded(session: AuthSession): Promise<AuthSession | undefined> {
    const { token } = session;
    if ((jwtExpiresAt(token) ?? Infinity) - this.runtime.now() > REFRESH_WINDOW_MS) return session;
    const { isRefused, body } = await this.ask('refresh', { method: 'POST', ...bearing(token) }).catch(unanswered);
    return this.replaceSession(token, isRefused ? undefined : (parseAuthSession(body) ?? session));
  }

  /**
   * The stored session, as the server sees it now. `meanwhile` gets it as soon as its token is the one to use: a token
   * that is being renewed may be refused elsewhere, and that would sign the person out.
   */
  async restore(meanwhile?: (session: AuthSession) => void): Promise<AuthSession | undefined> {
    const stored = await this.readSession();
    const session = stored && (await this.refreshIfNeeded(stored));
    if (!session) return undefined;
    meanwhile?.(session);
    const { isRefused, body } = await this.ask('me', bearing(session.token)).catch(unanswered);
    return this.replaceSession(session.token, isRefused ? undefined : { ...session, ...parseMeResponse(body) });
  }

  /** Ends when the sign-in page shows. */
  start(language: Language, provider?: AuthProvider): Promise<void> {
    this.starting ??= this.startOnce(language, provider).finally(() => {
      this.starting = undefined;
    });
    return this.starting;
  }

  /** Nothing for an address that is no callback. One that launched the app also comes as a link, and counts once. */
  finish(address: string): Promise<AuthSession | undefined> {
    const callback = parseAuthCallback(address);
    if (!callback) return Promise.resolve(undefined);
    this.finishing ??= this.finishOnce(callback.ticket, callback.state).finally(() => {
      this.finishing = undefined;
    });
    return this.finishing;
  }

  async issueWebSessionTicket(): Promise<WebSessionTicket> {
    const session = await this.readSession();
    if (!session) throw new Error('mobile auth session unavailable');
    const answer = await this.ask('web-session/ticket', {
      method: 'POST',
      cache: 'no-store',
      ...bearing(session.token),
    });
    if (answer.isRefused) await this.replaceSession(session.token, undefined);
    if (!answer.ok) throw new Error('web session ticket request failed');
    const ticket = parseWebSessionTicket(answer.body);
    if (!ticket) throw new Error('invalid web session ticket response');
    return ticket;
  }

  /** Also voids a sign-in that is under way. */
  async logout(): Promise<void> {
    this.signOuts++;
    await this.inTurn(() => Promise.all([this.clearSession(), this.runtime.storage.removeItem(PENDING_KEY)]));
  }

  private async startOnce(language: Language, provider: AuthProvider | undefined): Promise<void> {
    const { runtime, signOuts } = this;
    const callback = callbackAddressOf(await runtime.getAppId());
    if (!isAuthCallbackAddress(callback)) throw new Error('unsupported app identity');
    if (!this.site) throw new Error('no site to sign in at');

    // Attempts in a row share one request, so that the page of an earlier one still leads back here.
    const earlier = await this.readPending();
    const request = earlier && !this.hasExpired(earlier) ? earlier : this.newRequest();
    const query = new URLSearchParams({
      callback_url: callback,
      code_challenge: await pkceChallenge(request.codeVerifier, runtime.digestSha256),
      lang: language,
      state: request.state,
      ...(provider && { provider }),
    });
    if (signOuts !== this.signOuts) return;
    if (request !== earlier) await this.inTurn(() => runtime.storage.setItem(PENDING_KEY, JSON.stringify(request)));
    try {
      await runtime.openBrowser(`${this.site}/auth/mobile?${query}`);
    } catch (error) {
      if (request !== earlier) await runtime.storage.removeItem(PENDING_KEY);
      throw error;
    }
  }

  private async finishOnce(ticket: string, state: string): Promise<AuthSession | undefined> {
    const { runtime, signOuts } = this;
    const request = await this.readPending();
    // A phone may hand over the link that once launched the app at each later start too, signed in or out. That is no
    // failure, nor is it one when all that waits is a sign-in given up long ago.
    if (!request) return undefined;
    const isAnswer = request.state === state;
    if (this.hasExpired(request)) {
      await runtime.storage.removeItem(PENDING_KEY);
      if (!isAnswer) return undefined;
      throw new Error('mobile auth request expired');
    }
    if (!isAnswer) throw new Error('mobile auth state mismatch');

    const answer = await this.ask('mobile-session/exchange', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ ticket, codeVerifier: request.codeVerifier }),
    });
    if (signOuts !== this.signOuts) return undefined;
    if (answer.isRefused) await runtime.storage.removeItem(PENDING_KEY);
    if (!answer.ok) throw new Error('mobile auth exchange failed');
    const session = parseAuthSession(answer.body);
    if (!session) throw new Error('invalid mobile auth session');

    await this.inTurn(async () => {
      await this.saveSession(session);
      await runtime.storage.removeItem(PENDING_KEY);
    });
    await runtime.closeBrowser().catch(() => {}); // on some phones the link itself has closed it
    return signOuts === this.signOuts ? session : undefined;
  }

  private newRequest(): PendingAuthRequest {
    const secret = () => encodeBase64Url(this.runtime.randomBytes(SECRET_BYTES));
    return { codeVerifier: secret(), createdAt: this.runtime.now(), state: secret() };
  }

  private async readPending(): Promise<PendingAuthRequest | undefined> {
    return parsePendingAuthRequest(await this.inTurn(() => this.runtime.storage.getItem(PENDING_KEY)));
  }

  private hasExpired({ createdAt }: PendingAuthRequest): boolean {
    return this.runtime.now() - createdAt > PENDING_LIFETIME_MS;
  }

  private async ask(path: string, options: RequestOptions): Promise<Answer> {
    const response = await requestWithTimeout(this.runtime.fetcher, mobileApiUrl(`/v1/auth/${path}`), options);
    const { ok, status } = response;
    return { ok, isRefused: status === 401, body: ok ? await response.json() : undefined };
  }

  /** Gives what is stored afterwards: something else, if the token has gone meanwhile. */
  private replaceSession(token: string, next: AuthSession | undefined): Promise<AuthSession | undefined> {
    return this.inTurn(async () => {
      const stored = await this.storedSession();
      if (stored?.token !== token) return stored;
      if (!next) await this.clearSession();
      else if (JSON.stringify(next) !== JSON.stringify(stored)) await this.saveSession(next);
      return next;
    });
  }

  private async storedSession(): Promise<AuthSession | undefined> {
    const text = await this.runtime.storage.getItem(SESSION_KEY);
    if (text === null) return undefined;
    const session = parseAuthSession(jsonOrNothing(text));
    if (!session) await this.clearSession();
    return session;
  }

  private saveSession(session: AuthSession): Promise<void> {
    return this.runtime.storage.setItem(SESSION_KEY, JSON.stringify(session));
  }

  private clearSession(): Promise<void> {
    return this.runtime.storage.removeItem(SESSION_KEY);
  }

  private inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.lastTurn.then(work);
    this.lastTurn = turn.catch(() => undefined); // the caller received it
    return turn;
  }
}
