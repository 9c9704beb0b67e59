/**
 * Keeps the server's list of phones to notify in line with who is signed in.
 *
 * Passes run one after another and each may be repeated, so callers sync as often as they like. A withdrawal is noted
 * before it is sent, and needs no session: one that fails is made up for, even after a restart.
 */
import type { SecureStorage } from '../../base/secure-storage.ts';
import { asRecord, isText } from '../../base/value-checks.ts';
import { jsonOrNothing } from '../sign-in/auth-records.ts';

const IDENTITY_KEY = 'record_push_device';
const DEVICE_PATH = '/notifications/push/device';
const REGISTRATION_LASTS_MS = 3_600_000;

export interface PushSession {
  readonly token: string;
  readonly user: { readonly uid: number };
}

export interface PushIdentity {
  readonly installationId: string;
  readonly secret: string;
  readonly uid: number;
  /** Its withdrawal has yet to reach the server. */
  readonly revoke: boolean;
}

export interface PushStatus {
  /** The phone has a push provider. */
  readonly configured: boolean;
  /** Allowed and started. */
  readonly enabled: boolean;
  /** The provider's name for this phone. */
  readonly clientId?: string | undefined;
  readonly provider?: string | undefined;
  readonly environment?: string | undefined;
}

export interface PushPort {
  readonly storage: SecureStorage;
  appId(): Promise<string>;
  /** A new one at each call. */
  identity(): Pick<PushIdentity, 'installationId' | 'secret'>;
  start(): Promise<PushStatus>;
  status(): Promise<PushStatus>;
  stop(): Promise<unknown>;
  request(method: string, path: string, body?: object, token?: string): Promise<unknown>;
}

export class PushRegistrar {
  private desired: PushSession | undefined;
  private queue: Promise<unknown> = Promise.resolve();
  /**
   * The uid for which the provider was last started. A stop clears it, so that the next pass with
   * a target starts the provider again.
   */
  private startedFor: number | undefined;
  /**
   * Made of uid, provider, environment and clientId once a PUT has succeeded. It lives in memory
   * only, so after a restart the phone is registered again.
   */
  private registered = '';
  private registeredAt = 0;
  private loggedOutToken: string | undefined;

  constructor(private readonly port: PushPort) {}

  async sync(session: PushSession | undefined): Promise<void> {
    // A late sync that still brings the signed-out token must not register the phone again. It
    // leaves desired alone and only waits for the passes already queued.
    if (session && session.token === this.loggedOutToken) return void (await this.queue);
    this.desired = session;
    // Chained to the pass before, so two passes never work on the stored identity at once. The
    // queue itself swallows failures, or one of them would keep all later passes from running.
    const pass = this.queue.then(() => this.reconcile());
    this.queue = pass.catch(() => undefined); // the caller receives it
    await pass;
  }

  async logout(): Promise<void> {
    this.loggedOutToken = this.desired?.token ?? this.loggedOutToken;
    // Cleared before the first await, so a pass under way notices at its next check that its
    // target is gone.
    this.desired = undefined;
    try {
      await this.port.stop();
    } finally {
      await this.sync(undefined);
    }
  }

  private async reconcile(): Promise<void> {
    const { port, desired: target } = this;
    let stored = await this.read();
    // A withdrawal comes first when one is outstanding, when nobody is signed in, or when the
    // identity belongs to someone else: stored uid 1 with target uid 2 deletes the old
    // installation before a new one is made.
    if (stored && (stored.revoke || stored.uid !== target?.user.uid)) {
      await this.revoke(stored);
      stored = undefined;
    }
    if (!target) return this.stop();
    // Every await lets a sync or logout change desired, so this is checked again after each longer
    // step. The comparison is by object: even an equal session in a new object ends this pass, and
    // the newer call queues its own.
    if (this.desired !== target) return;

    const appId = await port.appId();
    let status = await port.status();
    if (!status.configured) return;
    if (!(await this.doesServerSend(appId, status, target))) return this.stop();
    if (this.desired !== target) return;

    const { uid } = target.user;
    if (this.startedFor !== uid || (status.enabled && !status.clientId)) {
      status = await port.start();
      this.startedFor = uid;
    }
    // By now the provider may be running for a target that is gone, so it has to be stopped as
    // well.
    if (this.desired !== target) return this.stop();
    if (!status.enabled) return stored && this.revoke(stored);
    if (!status.clientId) return;

    // Stored before it is sent: if the app ends right after the PUT, the id and secret that a
    // withdrawal needs are still there.
    const { installationId, secret } = stored ?? (await this.write({ ...port.identity(), uid, revoke: false }));
    const { provider, environment, clientId } = status;
    const key = [uid, provider, environment, clientId].join(':');
    const isFresh = key === this.registered && Date.now() - this.registeredAt < REGISTRATION_LASTS_MS;
    if (isFresh || this.desired !== target) return;
    const device = { installationId, secret, appId, clientId, ...(provider && { provider, environment }) };
    await port.request('PUT', DEVICE_PATH, device, target.token);
    // Noted only after the PUT has succeeded, so a failed one is tried again at the next pass.
    this.registered = key;
    this.registeredAt = Date.now();
  }

  private async doesServerSend(appId: string, status: PushStatus, { token }: PushSession): Promise<boolean> {
    const { provider = 'getui', environment = 'production' } = status;
    const query = new URLSearchParams({ appId, provider, environment });
    const config = await this.port.request('GET', `/notifications/push/config?${query}`, undefined, token);
    return asRecord(config).enabled === true;
  }

  private async stop(): Promise<void> {
    this.startedFor = undefined;
    await this.port.stop();
  }

  private async revoke(identity: PushIdentity): Promise<void> {
    this.registered = '';
    // The entry is marked first and removed only after the DELETE has succeeded. If a step between
    // them throws, the mark brings the next pass back here.
    const { installationId, secret } = await this.write({ ...identity, revoke: true });
    await this.stop();
    await this.port.request('DELETE', DEVICE_PATH, { installationId, secret });
    await this.port.storage.removeItem(IDENTITY_KEY);
  }

  private async read(): Promise<PushIdentity | undefined> {
    const text = await this.port.storage.getItem(IDENTITY_KEY);
    if (text === null) return undefined;
    const { installationId, secret, uid, revoke } = asRecord(jsonOrNothing(text));
    if (!isText(installationId) || !isText(secret) || !Number.isSafeInteger(uid)) {
      throw new Error('Invalid stored push identity');
    }
    return { installationId, secret, uid: uid as number, revoke: revoke === true };
  }

  private async write(identity: PushIdentity): Promise<PushIdentity> {
    await this.port.storage.setItem(IDENTITY_KEY, JSON.stringify(identity));
    return identity;
  }
}
