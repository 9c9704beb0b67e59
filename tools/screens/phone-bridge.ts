/**
 * A simulated Android phone under the built app: what the plugins' native sides would answer.
 *
 * It lives outside the page, so its keychain outlasts a reload or a new page of the same context, as a phone's
 * outlasts a restart of the app.
 */
import { APP_IDS } from '@tavrinel/client/account/sign-in/auth-callback.ts';
import type { Page } from 'playwright';
import { openSettings } from './data-settings.ts';

type Options = Record<string, string>;
type NativeSides = Record<string, Record<string, (options: Options, page: Page) => unknown>>;

interface BridgedWindow {
  askPhone(plugin: string, method: string, options: unknown): Promise<unknown>;
  hearPhone(event: string, data: unknown): void;
}

/** Runs in the page, before the app. */
function bridge(methodsByPlugin: Record<string, string[]>): void {
  if (window !== window.top) return;
  // Android's web view leaves full screen as soon as it is there.
  document.addEventListener('fullscreenchange', () => document.fullscreenElement && document.exitFullscreen());
  const listeners = new Map<number, { event: string; callback(data: unknown): void }>();
  let lastId = 0;
  const PluginHeaders = Object.entries(methodsByPlugin).map(([name, methods]) => ({
    name,
    methods: [
      ...methods.map((method) => ({ name: method, rtype: 'promise' })),
      ...[{ name: 'addListener' }, { name: 'removeListener' }],
    ],
  }));
  type Listening = { eventName: string; callbackId: number };
  Object.assign(window, {
    androidBridge: {},
    Capacitor: {
      PluginHeaders,
      nativePromise: (plugin: string, method: string, options: unknown) =>
        (window as unknown as BridgedWindow).askPhone(plugin, method, options),
      nativeCallback(_plugin: string, method: string, options: Listening, callback: (data: unknown) => void) {
        if (method === 'removeListener') return listeners.delete(options.callbackId);
        listeners.set(++lastId, { event: options.eventName, callback });
        return lastId;
      },
    },
    hearPhone(event: string, data: unknown) {
      for (const listener of listeners.values()) if (listener.event === event) listener.callback(data);
    },
  });
}

/** What a native side tells its listeners. */
export const emit = (page: Page, event: string, data: unknown = {}) =>
  page.evaluate(([name, sent]) => (window as unknown as BridgedWindow).hearPhone(name, sent), [event, data] as const);

export class SimulatedPhone {
  readonly keychain = new Map<string, string>();
  /** What the system's browser was asked to show. */
  readonly browsed: string[] = [];
  /** The link that the app is started by. */
  launchUrl: string | undefined;
  private connected = true;
  private onBrowse = (_address: string) => {};

  private readonly sides: NativeSides = {
    App: {
      getInfo: () => ({ id: APP_IDS.debug }),
      getLaunchUrl: () => this.launchUrl && { url: this.launchUrl },
      exitApp: () => {},
    },
    Browser: {
      open: ({ url }) => {
        this.browsed.push(url!);
        this.onBrowse(url!);
      },
      close: () => {},
    },
    Network: { getStatus: () => ({ connected: this.connected }) },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: this.keychain.get(prefixedKey!) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void this.keychain.set(prefixedKey!, data!),
      internalRemoveItem: ({ prefixedKey }) => ({ success: this.keychain.delete(prefixedKey!) }),
    },
    PushNotifications: {
      checkPermissions: () => ({ receive: 'granted' }),
      requestPermissions: () => ({ receive: 'granted' }),
      register: (_options, page) => emit(page, 'registration', { value: 'simulated-phone' }),
      unregister: () => {},
    },
    Clipboard: { write: () => {} },
    Haptics: { impact: () => {} },
    KeepAwake: { keepAwake: () => {}, allowSleep: () => {} },
  };

  /** Starts the page anew as the installed app. `moreSides`: the native sides of further plugins. */
  static async under(page: Page, moreSides: NativeSides = {}): Promise<SimulatedPhone> {
    const phone = new SimulatedPhone();
    const sides = { ...phone.sides, ...moreSides };
    const methods = Object.fromEntries(Object.entries(sides).map(([name, side]) => [name, Object.keys(side)]));
    await page.context().exposeBinding('askPhone', (source, plugin: string, method: string, options: Options) => {
      return sides[plugin]![method]!(options, source.page);
    });
    await page.context().addInitScript(bridge, methods);
    await page.reload();
    return phone;
  }

  /** Does what opens the sign-in page, and gives the link that the site would come back by. */
  async visitSignInPage(askToSignIn: () => Promise<unknown>): Promise<string> {
    const shown = new Promise<string>((resolve) => {
      this.onBrowse = resolve;
    });
    await askToSignIn();
    return (await fetch(await shown, { redirect: 'manual' })).headers.get('Location')!;
  }

  openLink(page: Page, url: string): Promise<void> {
    return emit(page, 'appUrlOpen', { url });
  }

  pressBack(page: Page): Promise<void> {
    return emit(page, 'backButton');
  }

  async setOnline(page: Page, connected: boolean): Promise<void> {
    this.connected = connected;
    await page.context().setOffline(!connected);
    await emit(page, 'networkStatusChange', { connected });
  }
}

export async function openAccountSettings(page: Page): Promise<void> {
  await openSettings(page, 'advanced', /^(Advanced|高级)$/);
  await page.locator('.account-actions').scrollIntoViewIfNeeded();
}

/** Starts the page anew as the installed app, and signs the stand-in's first user in, the way a person does. */
export async function signIn(page: Page, moreSides?: NativeSides): Promise<SimulatedPhone> {
  const phone = await SimulatedPhone.under(page, moreSides);
  await openAccountSettings(page);
  const link = await phone.visitSignInPage(() => page.getByRole('button', { name: /^(Sign in|登录)$/ }).click());
  await phone.openLink(page, link);
  await page.locator('.account-name').waitFor();
  await phone.pressBack(page);
  await page.locator('.settings-dialog').waitFor({ state: 'detached' });
  return phone;
}
