/**
 * The Tools and Me pages as the root screen hosts them: what they are told of its state, and what they may ask.
 *
 * A message counts only from the site's exact origin and from the window of the frame that it speaks for.
 */
import { linkAccountInBrowser } from '../../account/pages/account-linking.ts';
import { BluetoothProxy } from '../../account/pages/bluetooth/bluetooth-proxy.ts';
import { pickDeviceByScan } from '../../account/pages/bluetooth/pick-device.ts';
import { EmbeddedPage } from '../../account/pages/embedded-page.ts';
import { accountPageUrl, siteHomeUrl, sitePageUrl } from '../../account/pages/site-addresses.ts';
import {
  type AccountManageRequest,
  accountManageResultMessage,
  authClearMessage,
  EMBEDDED_SURFACES,
  isSurface,
  parseAccountManageRequest,
  parseAuthClear,
  parseAuthRequest,
  parseSurfaceExternal,
  parseSurfaceNavigation,
  parseWebSessionResult,
  type Surface,
  takeBleOpenPort,
} from '../../account/pages/surface-messages.ts';
import { TicketDelivery, type TicketSource } from '../../account/pages/ticket-delivery.ts';
import type { DeviceSwitch } from '../../devices/center/device-switch.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf, signedInSession } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';
import { isInAppSitePath } from '../core/site-paths.ts';
import { hasJustFailed } from './account-failure.ts';
import { noteWebSignOut, recallWebSignOut } from './sign-out.ts';

export type PageServices = Pick<AppServices, 'root' | 'host' | 'changes' | 'commands' | 'handles'>;

/**
 * `join` and `switchTo` must both use this name for the device switch to see one holder.
 */
const RADIO_HOLDER = 'tools-page';

const tokenOf = (state: RootState) => signedInSession(state)?.token;

/**
 * Owns the two page frames and ties them to the root state. State changes arrive through `follow`,
 * which moves, shows or informs the pages; messages from the frames arrive through
 * `routeSurfaceMessage`, which turns them into navigation, sign-in, account linking or a Bluetooth
 * connection.
 */
export class EmbeddedPages {
  readonly tools: EmbeddedPage;
  readonly account: EmbeddedPage;
  private readonly tickets: TicketDelivery;
  private readonly bluetooth: BluetoothProxy;
  private isLinking = false;

  constructor(
    private readonly on: PageServices,
    readonly site: string,
    devices: DeviceSwitch,
  ) {
    const { root, host, changes } = on;
    const network = () => root.getState().networkState;
    // The tools page is told of Bluetooth just when the host can create a transport; the account
    // page gets none.
    this.tools = new EmbeddedPage({ surface: 'tools', site, network, bluetooth: Boolean(host.createBleTransport) });
    this.account = new EmbeddedPage({ surface: 'account', site, network, bluetooth: false });
    // Before the tickets listen: a page is signed out first, and only then in.
    this.account.listeners.add((event) => event === 'answered' && this.passOnSignOut());
    this.tickets = new TicketDelivery(this.account, this.ticketSource, () => changes.showToast(changes.copy.authError));
    this.bluetooth = new BluetoothProxy({
      createTransport: host.createBleTransport,
      isToolsShown: () => root.getState().view === 'tools',
      // The task is empty because the switch to this holder is itself what is wanted.
      disconnectAllDevices: () => devices.switchTo(RADIO_HOLDER, async () => {}),
      // Putting the request in the root state is what makes `DeviceChooser` appear.
      pickDevice: (...choice) =>
        pickDeviceByScan(...choice, (deviceChooserRequest) => root.setState({ deviceChooserRequest })),
    });
    devices.join(RADIO_HOLDER, () => this.bluetooth.releaseBluetoothProxy());
    // A newly loaded document has no hold on the port that the previous one opened, so the old
    // connection is let go.
    this.tools.listeners.add((event) => event === 'loaded' && void this.bluetooth.releaseBluetoothProxy());
  }

  start(): () => void {
    const { root, handles } = this.on;
    const listening = new AbortController();
    window.addEventListener('message', this.routeSurfaceMessage, { signal: listening.signal });
    handles.dismissals['device-chooser'] = () => {
      root.getState().deviceChooserRequest?.cancel();
      return true;
    };
    recallWebSignOut(root);
    // `follow` acts on differences between two states, so the starting addresses and view have to
    // be set by the calls below.
    const unsubscribe = root.subscribe(this.follow);
    this.goToStart('tools');
    this.goToStart('account');
    this.showView();
    return () => {
      listening.abort();
      unsubscribe();
      this.tickets.clear();
      void this.bluetooth.releaseBluetoothProxy();
    };
  }

  private readonly follow = (state: RootState, before: RootState): void => {
    const isTranslated = languageOf(state) !== languageOf(before);
    // Requests are compared by identity: a new request object for the same path sends the page
    // there again.
    if (isTranslated || state.toolsRequest !== before.toolsRequest) this.goToStart('tools');
    if (isTranslated) this.goToStart('account');
    if (state.view !== before.view) this.showView();
    if (state.networkState !== before.networkState)
      for (const page of [this.tools, this.account]) page.networkChanged();
    if (hasJustFailed(state, before)) this.account.markFailed();
    if (state.webSignOutDue && !before.webSignOutDue) this.passOnSignOut();
    // Without a session, waiting tickets are dropped; a changed token, as after a switch of
    // accounts, has a new ticket delivered.
    if (!state.account.session) this.tickets.clear();
    else if (tokenOf(state) !== tokenOf(before)) this.tickets.deliverWebSessionTicket();
  };

  /**
   * The address contains the language, which is why a change of language comes through here too. A
   * tools request that still stands in the state wins over the home page.
   */
  private goToStart(surface: Surface): void {
    const state = this.on.root.getState();
    const language = languageOf(state);
    if (surface === 'account') this.account.goTo(accountPageUrl(this.site, language));
    else if (state.toolsRequest) this.tools.goTo(sitePageUrl(this.site, language, state.toolsRequest.path));
    else this.tools.goTo(siteHomeUrl(this.site, language));
  }

  private showView(): void {
    const { view } = this.on.root.getState();
    // The view's name doubles as the property name: 'tools' gives `this.tools`, and a view that is
    // no surface gives undefined, which clears `shownPage`.
    const page = isSurface(view) ? this[view] : undefined;
    this.on.handles.shownPage = page;
    page?.open();
    if (view !== 'tools') void this.bluetooth.releaseBluetoothProxy();
  }

  /** A page that is not there to hear it is told when it next answers, unless somebody has signed in since. */
  private passOnSignOut(): void {
    const { root } = this.on;
    if (!root.getState().webSignOutDue) return;
    if (!signedInSession(root.getState())) {
      // Tickets go first, so that one still waiting can't sign the page in again after the
      // message.
      this.tickets.clear();
      this.account.post(authClearMessage());
    }
    // Until the page is ready the note stays due, and the 'answered' listener tries again.
    if (this.account.surfaceReady) noteWebSignOut(root, false);
  }

  /**
   * Undefined when nobody is signed in or the actions haven't arrived yet.
   */
  private readonly ticketSource = (): TicketSource | undefined => {
    const state = this.on.root.getState();
    const token = tokenOf(state);
    const { actions } = state.account;
    return token && actions ? { token, issue: () => actions.issueWebSessionTicket() } : undefined;
  };

  /**
   * An arrow property, so `this` holds when the window calls it. The sender is worked out from the
   * window and then compared with the surface that the message names: a message from the tools
   * frame that names 'account' navigates nothing.
   */
  private readonly routeSurfaceMessage = (event: MessageEvent): void => {
    const { data, origin, source } = event;
    const sender = EMBEDDED_SURFACES.find((surface) => this[surface].window === source);
    if (origin !== this.site || !sender) return;
    if (sender === 'account') this.hearAccountPage(data);

    const external = parseSurfaceExternal(data);
    if (external?.surface === sender) this.openOutside(external.href);
    const navigation = parseSurfaceNavigation(data);
    if (navigation?.surface === sender) this[sender].navigated(navigation.href, navigation.depth);
    // Takes the whole event, because a port travels beside the data and not in it.
    const port = takeBleOpenPort(event, this.tools.window, this.site);
    if (port) void this.bluetooth.open(port);
  };

  private hearAccountPage(data: unknown): void {
    const { actions } = this.on.root.getState().account;
    const linking = parseAccountManageRequest(data);
    if (linking) void this.link(linking);
    const signIn = parseAuthRequest(data);
    // A request without a provider carries null, which `login` receives as undefined.
    if (signIn) void actions?.login(signIn.provider ?? undefined);
    if (parseAuthClear(data)) {
      this.tickets.clear();
      void actions?.logout();
    }
    const result = parseWebSessionResult(data);
    if (result) this.tickets.hear(result);
  }

  private openOutside(href: string): void {
    const { changes, commands } = this.on;
    // Addresses that belong inside the app are refused with a toast and not sent to the browser.
    if (isInAppSitePath(href, this.site)) changes.showToast(changes.copy.actionFailed);
    else void commands.openExternalLink(href);
  }

  /** The page hears whether it worked, not why it didn't. */
  private async link(request: AccountManageRequest): Promise<void> {
    const { root, host } = this.on;
    const answer = (ok: boolean) => this.account.post(accountManageResultMessage(ok, request.requestId));
    // A second request is answered with a failure at once, under its own id, and the first one
    // carries on.
    if (this.isLinking) return answer(false);
    this.isLinking = true;
    // Both outcomes are turned into an answer, so a failed link still gets to the reset of
    // `isLinking`. The session is passed as a function, to be read when it is needed and not fixed
    // at the start.
    await linkAccountInBrowser(request, accountPageUrl(this.site, languageOf(root.getState())), {
      site: this.site,
      currentSession: () => signedInSession(root.getState()),
      openExternal: (address) => host.openExternal(address),
    }).then(
      () => answer(true),
      () => answer(false),
    );
    this.isLinking = false;
  }
}
