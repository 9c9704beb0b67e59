/** Hands the app's session to the account page. The page never sees the token, only a ticket that works once. */
import { createRandomId } from '../../base/timer-environment.ts';
import type { WebSessionTicket } from '../sign-in/auth-records.ts';
import type { EmbeddedPage } from './embedded-page.ts';
import { type WebSessionResult, webSessionMessage } from './surface-messages.ts';

/** For the ticket and the page's answer together. */
const WEB_SESSION_TICKET_TIMEOUT_MS = 10_000;

export interface TicketSource {
  readonly token: string;
  issue(): Promise<WebSessionTicket>;
}

export class TicketDelivery {
  private pending: { readonly requestId: string; readonly token: string } | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private deliveredToken: string | undefined;

  /** `source` gives nothing while nobody is signed in. */
  constructor(
    private readonly page: EmbeddedPage,
    private readonly source: () => TicketSource | undefined,
    private readonly onFailure: () => void,
  ) {
    page.listeners.add((event) => {
      if (event === 'answered') this.deliverWebSessionTicket();
      else if (event === 'retried') this.clear();
      else this.dropPending();
    });
  }

  /** Does nothing when the page has this session, or is about to. */
  deliverWebSessionTicket(): void {
    const source = this.source();
    if (!source || !this.page.surfaceReady || [this.deliveredToken, this.pending?.token].includes(source.token)) return;
    this.dropPending();
    const delivery = { requestId: createRandomId(), token: source.token };
    const fail = () => this.pending === delivery && this.fail();
    this.pending = delivery;
    this.timer = setTimeout(fail, WEB_SESSION_TICKET_TIMEOUT_MS);
    source.issue().then(({ ticket }) => {
      if (this.pending === delivery) this.page.post(webSessionMessage(ticket, delivery.requestId));
    }, fail);
  }

  hear({ requestId, ok }: WebSessionResult): void {
    if (!this.pending || this.pending.requestId !== requestId) return;
    if (ok) {
      this.deliveredToken = this.pending.token;
      this.dropPending();
    } else this.fail();
  }

  clear(): void {
    this.dropPending();
    this.deliveredToken = undefined;
  }

  private fail(): void {
    this.dropPending();
    this.page.markFailed();
    this.onFailure();
  }

  private dropPending(): void {
    clearTimeout(this.timer);
    this.pending = undefined;
  }
}
