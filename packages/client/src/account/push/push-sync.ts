/** When the push registrar looks after things. */
import type { PushRegistrar, PushSession } from './push-registrar.ts';

const SYNC_EVERY_MS = 30_000;

export interface PushBinding {
  readonly registrar: PushRegistrar;
  /** For the app's returns to the foreground. */
  listenActive(onActive: () => void): Promise<{ remove(): unknown }>;
}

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
