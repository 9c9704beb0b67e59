/** What the product's server says about video: whether there is any, and the grant to enter a room's. */
import { asRecord, isBoolean, isFiniteNumber, isText } from '../../../base/value-checks.ts';
import { platformFetcher, type RequestOptions, requestWithTimeout } from '../../../server/request.ts';
import { type ApiAccess, jsonPost, refusalOf } from '../room/battle-api.ts';

/**
 * Asks the server for the video config and for the grant to a room, and checks the shape of both
 * answers before passing them on. The two differ in failure: an unreadable config becomes
 * undefined, while a missing grant becomes a VideoDeniedError whose reason selects the text to
 * show.
 */
export interface VideoConfig {
  readonly enabled: boolean;
  readonly maxParticipants: number;
}

export interface VideoGrant {
  readonly url: string;
  readonly token: string;
  readonly room: string;
  readonly identity: string;
}

/**
 * Refusal texts are matched against this list word for word, and the denial type is derived from
 * it.
 */
const REASONS = [
  ...['auth', 'invalid', 'full', 'bandwidth', 'unavailable'],
  ...['not in room', 'changed', 'cancelled', 'video not configured'],
] as const;
export type VideoDenial = (typeof REASONS)[number];

export class VideoDeniedError extends Error {
  override readonly name = 'VideoDeniedError';

  constructor(readonly reason: VideoDenial) {
    super(reason);
  }
}

/**
 * Status 401 settles it without the body. "invalid player capability" becomes "invalid" by its
 * prefix, and an unknown or absent text becomes "unavailable".
 */
async function denialOf(response: Response): Promise<VideoDenial> {
  if (response.status === 401) return 'auth';
  const text = (await refusalOf(response)) ?? '';
  return text.startsWith('invalid') ? 'invalid' : (REASONS.find((reason) => reason === text) ?? 'unavailable');
}

/** A token travels unencrypted only where the page itself does. */
export function createRoomVideoClient(
  { apiUrl, fetcher = platformFetcher }: ApiAccess,
  pageProtocol = globalThis.location?.protocol,
) {
  // On an http page both ws and wss addresses pass; with any other protocol, or none, only wss
  // does.
  const videoAddress = pageProtocol === 'http:' ? /^wss?:\/\//i : /^wss:\/\//i;
  const ask = (path: string, options: RequestOptions) =>
    requestWithTimeout(fetcher, apiUrl(path), { ...options, timeoutMs: 20_000 });

  async function readConfig(signal?: AbortSignal): Promise<VideoConfig | undefined> {
    const response = await ask('/v1/video/config', { signal });
    // Thrown so that getConfig asks a second time. Other answers without a usable config give
    // undefined with no retry.
    if (response.status >= 500) throw new VideoDeniedError('unavailable');
    const { enabled, maxParticipants } = asRecord(response.ok && (await response.json()));
    return isBoolean(enabled) && isFiniteNumber(maxParticipants) ? { enabled, maxParticipants } : undefined;
  }

  return {
    /** Two tries. Where it stays unknown, video is offered all the same. */
    getConfig: (signal?: AbortSignal): Promise<VideoConfig | undefined> =>
      readConfig(signal)
        .catch(() => readConfig(signal))
        .catch(() => undefined),

    async getToken(code: string, pid: string, playerToken: string, signal?: AbortSignal): Promise<VideoGrant> {
      const response = await ask('/v1/video/token', { ...jsonPost({ code, pid }, playerToken), signal });
      if (!response.ok) throw new VideoDeniedError(await denialOf(response));
      const { url, token, room, identity } = asRecord(await response.json());
      // A grant with an empty token or an address of the wrong scheme is treated as if the service
      // were unavailable.
      if (isText(url) && videoAddress.test(url) && isText(token) && token && isText(room) && isText(identity)) {
        return { url, token, room, identity };
      }
      throw new VideoDeniedError('unavailable');
    },
  };
}

export type RoomVideoClient = ReturnType<typeof createRoomVideoClient>;
