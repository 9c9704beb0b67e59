/**
 * The sign-in state over the client: restores the session at the start, and takes the links that finish a sign-in.
 *
 * The stored session counts from the moment it is read (and renewed, if that is due), and the server is asked about it
 * afterwards, so that a slow network keeps nobody waiting.
 */
import type { Language } from '../../base/localized-text.ts';
import type { AuthActions, AuthState } from '../auth-state.ts';
import type { PushBinding } from '../push/push-sync.ts';
import type { AuthProvider, AuthSession } from './auth-records.ts';
import type { AuthClient } from './late-auth-client.ts';

export interface InstalledAuthBinding {
  readonly client: AuthClient;
  /** The address that launched the app, if one did. */
  getLaunchUrls(): Promise<string[]>;
  /** For those that reach it while it runs. */
  listen(onAddress: (address: string) => void): Promise<{ remove(): unknown }>;
  /** On a phone. */
  readonly push?: PushBinding | undefined;
}

const settled = { busy: false, error: false, loading: false };

export class InstalledAuth implements AuthActions {
  /** A sign-in or sign-out has happened since the start, so what the start finds is old news. */
  private isOvertaken = false;

  constructor(
    private readonly binding: InstalledAuthBinding,
    private readonly language: () => Language,
    private readonly tell: (change: Partial<AuthState>) => void,
  ) {}

  begin(): () => void {
    const listener = this.binding.listen((address) => void this.receive(address)).catch(this.failed);
    this.restore().catch((error) => {
      this.failed(error);
      this.tell({ loading: false });
    });
    return () => void listener.then((handle) => handle?.remove());
  }

  async login(provider?: AuthProvider): Promise<void> {
    this.tell({ busy: true, error: false });
    await this.binding.client.start(this.language(), provider).then(() => this.tell({ busy: false }), this.failed);
  }

  async logout(): Promise<void> {
    const { client, push } = this.binding;
    this.tell({ busy: true, error: false });
    // A withdrawal needs no session, so nobody waits for the network; one that fails is tried again by the next sync.
    void push?.registrar.logout().catch(() => {});
    await client.logout().then(() => {
      this.isOvertaken = true;
      this.tell({ ...settled, session: undefined });
    }, this.failed);
  }

  issueWebSessionTicket() {
    const ticket = this.binding.client.issueWebSessionTicket();
    ticket.catch(() => this.forgetRefusedSession()).catch(this.failed);
    return ticket;
  }

  /** The client drops a session whose token the server refuses; nobody may be shown as signed in after that. */
  private async forgetRefusedSession(): Promise<void> {
    if (await this.binding.client.readSession()) return;
    this.isOvertaken = true;
    this.tell({ session: undefined });
  }

  private async restore(): Promise<void> {
    const { client } = this.binding;
    for (const address of await this.binding.getLaunchUrls()) await this.receive(address);
    const show = (session: AuthSession | undefined) => {
      if (!this.isOvertaken) this.tell({ session, loading: false });
    };
    if (!this.isOvertaken) show(await client.restore(show));
  }

  private async receive(address: string): Promise<void> {
    const session = await this.binding.client.finish(address).catch(async (error: Error) => {
      // A phone may hand over the link that once launched the app at each later start, also while a new sign-in waits.
      const isStray = error.message === 'mobile auth state mismatch';
      return isStray && (await this.binding.getLaunchUrls()).includes(address) ? undefined : this.failed(error);
    });
    if (!session) return;
    this.isOvertaken = true;
    this.tell({ ...settled, session });
  }

  /** Logs the kind of failure alone: a parser's message may quote an answer, token and all. */
  private readonly failed = (error: unknown): undefined => {
    console.warn('[account] failed:', error instanceof SyntaxError ? error.name : String(error));
    this.tell({ busy: false, error: true });
  };
}
