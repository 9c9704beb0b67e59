/** Keeps the screen lit while somebody inspects or solves, through whatever switch the platform has. */

export interface WakeLockHandle {
  readonly released: boolean;
  addEventListener(type: 'release', listener: () => void): void;
  release(): Promise<unknown>;
}

/** Asks for one lock; nothing when none can be had. */
export type WakeLockRequest = () => Promise<WakeLockHandle | undefined>;

/** The web view's own lock. */
export const requestScreenWakeLock: WakeLockRequest = async () => {
  if (!('wakeLock' in navigator) || document.visibilityState !== 'visible') return undefined;
  return navigator.wakeLock.request('screen').catch(() => undefined); // low battery may refuse it
};

/**
 * Holds one lock until it is stopped: lets go while the page is hidden, and takes a new one when the page
 * is back or the system took the old one away.
 */
export function startTimerScreenWakeLock(
  request: WakeLockRequest = requestScreenWakeLock,
  page: Pick<Document, 'visibilityState' | 'addEventListener' | 'removeEventListener'> = document,
): () => void {
  let stopped = false;
  let requesting = false;
  let retryWanted = false;
  let current: WakeLockHandle | undefined;
  const visible = () => page.visibilityState === 'visible';
  const letGo = (handle: WakeLockHandle | undefined) => void handle?.release().catch(() => {}); // gone already

  async function acquire(): Promise<void> {
    if (stopped || requesting || !visible() || (current && !current.released)) return;
    current = undefined;
    requesting = true;
    const handle = await request().catch(() => undefined);
    requesting = false;
    const retry = retryWanted;
    retryWanted = false;
    if (stopped || !visible()) return letGo(handle);
    if (!handle || handle.released) {
      letGo(handle);
      return retry ? acquire() : undefined;
    }
    current = handle;
    handle.addEventListener('release', () => {
      if (current === handle) current = undefined;
      void acquire();
    });
  }

  function follow(): void {
    if (!visible()) {
      const handle = current;
      current = undefined;
      letGo(handle);
    } else if (requesting) retryWanted = true;
    else void acquire();
  }

  page.addEventListener('visibilitychange', follow);
  void acquire();
  return () => {
    stopped = true;
    page.removeEventListener('visibilitychange', follow);
    const handle = current;
    current = undefined;
    letGo(handle);
  };
}
