/** A solver's buffers and letter orders. They belong to the device, not to the stored solves and their backups. */
import { createStore } from 'zustand/vanilla';
import { asRecord, isFiniteNumber, isText, oneOf } from '../../base/value-checks.ts';

export const CORNER_BUFFERS: readonly string[] = [...'JAGDWORX'];
export const EDGE_BUFFERS: readonly string[] = [...'AGECIKMOQSWY'];

export interface BldHelperConfig {
  readonly cBuf: string;
  readonly eBuf: string;
  readonly cOrder: string;
  readonly eOrder: string;
  readonly keepHueC: boolean;
  readonly keepHueE: boolean;
  /** 1 for a fixed buffer. */
  readonly skipC: 0 | 1;
  readonly skipE: 0 | 1;
  /** These two are only kept: there is one scheme, and one way to hold the cube. */
  readonly scheme: string;
  readonly orientation: number;
}

export const DEFAULT_BLD_HELPER_CONFIG: BldHelperConfig = Object.freeze({
  ...{ cBuf: 'J', eBuf: 'A', cOrder: 'GADXWRO', eOrder: 'GECIKMOQSWY', keepHueC: false, keepHueE: false },
  ...({ skipC: 0, skipE: 0, scheme: 'chichu', orientation: 0 } as const),
});

const STORAGE_KEY = 'bld-config';

export const orderLetters = (text: string): string => text.toUpperCase().replace(/[^A-Z]/g, '');

function checkedConfig(stored: Record<string, unknown>): BldHelperConfig {
  const defaults = DEFAULT_BLD_HELPER_CONFIG;
  return {
    cBuf: oneOf(stored.cBuf, CORNER_BUFFERS, defaults.cBuf),
    eBuf: oneOf(stored.eBuf, EDGE_BUFFERS, defaults.eBuf),
    cOrder: isText(stored.cOrder) ? orderLetters(stored.cOrder) : defaults.cOrder,
    eOrder: isText(stored.eOrder) ? orderLetters(stored.eOrder) : defaults.eOrder,
    keepHueC: stored.keepHueC === true,
    keepHueE: stored.keepHueE === true,
    skipC: stored.skipC === 1 ? 1 : 0,
    skipE: stored.skipE === 1 ? 1 : 0,
    scheme: isText(stored.scheme) ? stored.scheme : defaults.scheme,
    orientation: isFiniteNumber(stored.orientation) ? stored.orientation : defaults.orientation,
  };
}

/** The storage is asked for each time, since a web view may refuse even that. */
export function createBldHelperConfigStore(storage: () => Pick<Storage, 'getItem' | 'setItem'>) {
  const store = createStore(() => DEFAULT_BLD_HELPER_CONFIG);
  let isRead = false;
  return {
    read: store.getState,
    subscribe: store.subscribe,
    hydrate(): void {
      if (isRead) return;
      isRead = true;
      try {
        const stored: unknown = JSON.parse(storage().getItem(STORAGE_KEY) ?? '{}');
        store.setState(checkedConfig(asRecord(asRecord(asRecord(stored).state).config)));
      } catch {
        // What can't be read leaves the defaults.
      }
    },
    setConfig(change: Partial<BldHelperConfig>): void {
      store.setState(change);
      try {
        storage().setItem(STORAGE_KEY, JSON.stringify({ state: { config: store.getState() }, version: 0 }));
      } catch {
        // The change still holds until the app ends.
      }
    },
  };
}

export const bldHelperConfigStore = createBldHelperConfigStore(() => localStorage);
