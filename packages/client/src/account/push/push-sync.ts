/** When the push registrar looks after things, and how it asks the server. */
import { mobileApiUrl } from '../../server/addresses.ts';
import { type Fetcher, requestWithTimeout } from '../../server/request.ts';
import type { PushPort, PushRegistrar, PushSession } from './push-registrar.ts';

const SYNC_EVERY_MS = 30_000;

export interface PushBinding {
  readonly registrar: PushRegistrar;
  /** For the app's returns to the foreground. */
  listenActive(onActive: () => void): Promise<{ remove(): unknown }>;
}

export const pushRequestBy =
  (fetcher: Fetcher): PushPort['request'] =>
  async (method, path, body, token) => {
    const response = await requestWithTimeout(fetcher, mobileApiUrl(`/v1${path}`), {
      method,
      headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
      body: body ? JSON.stringify(body) : null,
    });
    if (!response.ok) throw new Error(`Push registration ${response.status}`);
    return response.body ? response.json() : undefined;
  };

/** Until the returned function is called. No failure matters, since another try is never far off. */
export function keepPushInSync({ registrar, listenActive }: PushBinding, session: PushSession | undefined): () => void {
  const sync = () => void registrar.sync(session).catch(() => {});
  const interval = setInterval(sync, SYNC_EVERY_MS);
  let isOver = false;
  const listener = listenActive(() => isOver || sync()).catch(() => undefined);
  sync();
  return () => {
    isOver = true;
    clearInterval(interval);
    void listener.then((handle) => handle?.remove());
  };
}
