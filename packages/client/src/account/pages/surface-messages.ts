/**
 * The window messages between the app and the two site pages that it embeds: builders for what the app says, and
 * readers for what the pages say, which give a fresh record or nothing. Who sent a message is the router's question.
 */
import { asRecord, isBoolean, isText, isWholeNumberIn } from '../../base/value-checks.ts';
import { AUTH_PROVIDERS, type AuthProvider, isAuthProvider } from '../sign-in/auth-records.ts';
import { urlOrNothing } from './site-addresses.ts';

/**
 * Both the `Surface` type and the check in `isSurface` come from this list, so a name added here
 * is at once accepted by the parsers that take either surface.
 */
export const EMBEDDED_SURFACES = ['tools', 'account'] as const;
export type Surface = (typeof EMBEDDED_SURFACES)[number];

/** The frames' names, by which the pages know that they are in the app. */
export const SURFACE_IDS = { tools: 'tavrinel-mobile-tools', account: 'tavrinel-mobile-account' } as const;

export const isSurface = (value: unknown): value is Surface => EMBEDDED_SURFACES.includes(value as Surface);

/**
 * Takes only `bluetooth` out of what it is given, so EmbeddedPage can pass its whole setting
 * without the rest reaching the page.
 */
export const surfaceInitMessage = (surface: Surface, { bluetooth }: { bluetooth: boolean }) => ({
  surface,
  type: 'tavrinel:mobile:init',
  authProviders: AUTH_PROVIDERS,
  accountManagement: true,
  bluetooth,
});

export const surfaceBackMessage = (surface: Surface) => ({ surface, type: 'tavrinel:mobile:back' });

/**
 * The page has to send `requestId` back in its result: TicketDelivery ignores a result whose id is
 * not that of the pending ticket.
 */
export const webSessionMessage = (ticket: string, requestId: string) => ({
  requestId,
  surface: 'account',
  ticket,
  type: 'tavrinel:mobile:web-session',
});

export const authClearMessage = () => ({ surface: 'account', type: 'tavrinel:mobile:auth-clear' });

export const accountManageResultMessage = (ok: boolean, requestId: string) => ({
  surface: 'account',
  type: 'tavrinel:mobile:account-manage-result',
  requestId,
  ok,
});

/**
 * The length counts, not the characters: `request1` with 8 passes, `request` with 7 does not.
 */
export const isRequestId = (value: unknown): value is string => isText(value) && isWholeNumberIn(value.length, 8, 128);

/**
 * The length is checked before the address is parsed. A relative address such as `/account` does
 * not parse, so its protocol becomes the empty text and fails the pattern. The colon is in the
 * pattern because `protocol` includes it.
 */
export const isExternalHref = (value: unknown): value is string =>
  isText(value) && value.length <= 2048 && /^(https?|mailto):$/.test(urlOrNothing(value)?.protocol ?? '');

/** No fields at all unless the message is of that type. */
const fieldsOf = (data: unknown, type: string) => asRecord(asRecord(data).type === type ? data : undefined);

export function parseSurfaceNavigation(data: unknown): { surface: Surface; href: string; depth: number } | undefined {
  const { surface, href, depth } = fieldsOf(data, 'tavrinel:mobile:navigation');
  // `href` need only be text here; EmbeddedPage compares its origin with the site before it
  // believes it. A depth of 0 is valid, a negative or broken one voids the whole message.
  return isSurface(surface) && isText(href) && isWholeNumberIn(depth, 0) ? { surface, href, depth } : undefined;
}

export function parseSurfaceExternal(data: unknown): { surface: Surface; href: string } | undefined {
  const { surface, href } = fieldsOf(data, 'tavrinel:mobile:external');
  return isSurface(surface) && isExternalHref(href) ? { surface, href } : undefined;
}

export function parseAuthRequest(data: unknown): { provider: AuthProvider | null } | undefined {
  const { surface, provider } = fieldsOf(data, 'tavrinel:mobile:auth-request');
  // `null` is a valid provider and is passed on, while a missing one is `undefined` and voids the
  // message. Callers must therefore test the returned record, not its `provider`.
  return surface === 'account' && (provider === null || isAuthProvider(provider)) ? { provider } : undefined;
}

/**
 * Gives a newly built message, so extra fields in `data` go no further.
 */
export const parseAuthClear = (data: unknown) =>
  fieldsOf(data, 'tavrinel:mobile:auth-clear').surface === 'account' ? authClearMessage() : undefined;

export interface WebSessionResult {
  readonly requestId: string | undefined;
  readonly ok: boolean;
}

export function parseWebSessionResult(data: unknown): WebSessionResult | undefined {
  const { surface, requestId, ok } = fieldsOf(data, 'tavrinel:mobile:web-session-result');
  if (surface !== 'account' || !isBoolean(ok)) return undefined;
  // A missing id is let through as `undefined`, which matches no pending ticket; an id of the
  // wrong form voids the message.
  return requestId === undefined || isRequestId(requestId) ? { requestId, ok } : undefined;
}

export interface AccountManageRequest {
  readonly provider: 'apple';
  readonly expectedUid: number;
  readonly requestId: string;
}

/** As the Me page says it. */
export const accountManageMessage = (expectedUid: number, requestId: string) => ({
  surface: 'account',
  type: 'tavrinel:mobile:account-manage',
  provider: 'apple',
  intent: 'link',
  expectedUid,
  requestId,
});

export function parseAccountManageRequest(data: unknown): AccountManageRequest | undefined {
  const { surface, provider, intent, expectedUid, requestId } = fieldsOf(data, 'tavrinel:mobile:account-manage');
  // Besides refusing other requests, this narrows `provider` to the literal type that the returned
  // record needs.
  if (surface !== 'account' || provider !== 'apple' || intent !== 'link') return undefined;
  return isWholeNumberIn(expectedUid, 1) && isRequestId(requestId) ? { provider, expectedUid, requestId } : undefined;
}

/** The port on which the Tools page, and nobody else, asks to borrow Bluetooth. */
export function takeBleOpenPort(
  { origin, source, data, ports }: MessageEvent,
  toolsWindow: Window | undefined,
  site: string,
): MessagePort | undefined {
  // The origin alone would not do, since the account page comes from the same site; the sender
  // must also be the Tools window. While that window is absent, nothing is accepted.
  const isFromTools = origin === site && toolsWindow !== undefined && source === toolsWindow;
  // A message with no port, or with several, is refused rather than having its first one taken.
  return isFromTools && asRecord(data).type === 'tavrinel:mobile:ble-open' && ports.length === 1 ? ports[0] : undefined;
}
