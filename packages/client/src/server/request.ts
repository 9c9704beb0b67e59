/**
 * The one way in which the app asks a server.
 *
 * The time-out runs until the last byte of the body: a phone that walks out of range mostly stalls after the headers.
 */

export type Fetcher = (address: string, options?: RequestInit) => Promise<Response>;

/** The web view's own request function, safe to keep in a field. */
export const platformFetcher: Fetcher = (address, options) => fetch(address, options);

export interface RequestOptions extends Omit<RequestInit, 'signal'> {
  signal?: AbortSignal | undefined;
  timeoutMs?: number;
  /** The body may be many megabytes: the browser gathers it, and it never passes through this thread. */
  isBulky?: boolean;
}

export class HttpStatusError extends Error {
  override readonly name = 'HttpStatusError';

  constructor(readonly status: number) {
    super(`HTTP ${status}`);
  }
}

export const isAbort = (error: unknown): boolean => error instanceof Error && error.name === 'AbortError';

/**
 * The response with its whole body at hand, whatever its status. Fails with the signal's reason when that aborts, and
 * with a "TimeoutError" when time is up, so that a caller can tell its own wish from a slow server.
 */
export async function requestWithTimeout(
  fetcher: Fetcher,
  address: string,
  { signal, timeoutMs = 12_000, isBulky, ...options }: RequestOptions = {},
): Promise<Response> {
  signal?.throwIfAborted();
  const request = new AbortController();
  const ended = new Promise<never>((_, reject) => {
    request.signal.addEventListener('abort', () => reject(request.signal.reason));
  });
  const passOnAbort = () => request.abort(signal?.reason);
  signal?.addEventListener('abort', passOnAbort);
  const timer = setTimeout(() => request.abort(new DOMException('request timed out', 'TimeoutError')), timeoutMs);

  async function receive(): Promise<Response> {
    const response = await fetcher(address, { ...options, signal: request.signal });
    const body = await (isBulky ? response.blob() : response.arrayBuffer());
    const size = 'size' in body ? body.size : body.byteLength;
    const { status, statusText, headers } = response;
    return new Response(size > 0 ? body : null, { status, statusText, headers });
  }

  try {
    return await Promise.race([ended, receive()]);
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', passOnAbort);
  }
}

/** The JSON of an OK answer, as far as `parse` believes it; that answers nothing for what it does not. */
export async function requestJson<Answer>(
  fetcher: Fetcher,
  address: string,
  parse: (body: unknown) => Answer | undefined,
  options?: RequestOptions,
): Promise<Answer> {
  const response = await requestWithTimeout(fetcher, address, options);
  if (!response.ok) throw new HttpStatusError(response.status);
  const answer = parse(await response.json());
  if (answer === undefined) throw new Error('invalid server answer');
  return answer;
}
