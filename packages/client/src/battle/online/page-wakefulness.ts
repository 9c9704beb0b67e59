export interface Wakefulness {
  visible(): boolean;
  subscribeWake(listener: () => void): () => void;
}

/** Acts at intervals and on waking, while the page can be seen. Returns what ends it. */
export function repeatWhileVisible(act: () => unknown, everyMs: number, page: Wakefulness): () => void {
  const tick = () => page.visible() && act();
  const interval = setInterval(tick, everyMs);
  const unsubscribe = page.subscribeWake(tick);
  return () => {
    clearInterval(interval);
    unsubscribe();
  };
}

/** The page wakes when it is shown again, and when the network is back. */
export const pageWakefulness: Wakefulness = {
  visible: () => !document.hidden,
  subscribeWake(listener) {
    const listening = new AbortController();
    document.addEventListener('visibilitychange', listener, { signal: listening.signal });
    window.addEventListener('online', listener, { signal: listening.signal });
    return () => listening.abort();
  },
};
