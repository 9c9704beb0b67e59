import type { WakeLockRequest } from './screen-wake-lock.ts';

/** Turns a plain on/off switch into locks that are counted: it goes off when the last one is released. */
export function createNativeScreenWakeLock(setEnabled: (enabled: boolean) => Promise<unknown>): WakeLockRequest {
  const holders = new Set<object>();
  let calls: Promise<unknown> = Promise.resolve();
  const apply = () => {
    const call = calls.then(() => setEnabled(holders.size > 0));
    calls = call.catch(() => {}); // its own caller hears of the failure; the next call must still come
    return call;
  };

  return async () => {
    const token = {};
    holders.add(token);
    try {
      await apply();
    } catch {
      holders.delete(token);
      await apply().catch(() => {}); // the switch may be beyond reach; no lock was given either way
      return undefined;
    }
    const listeners: (() => void)[] = [];
    let released = false;
    return {
      get released() {
        return released;
      },
      addEventListener: (_type, listener) => listeners.push(listener),
      async release() {
        if (released) return;
        released = true;
        holders.delete(token);
        await apply().catch(() => {}); // as above
        for (const listener of listeners.splice(0)) listener();
      },
    };
  };
}
