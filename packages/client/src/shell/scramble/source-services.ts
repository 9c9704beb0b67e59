import type { RootStore } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';

/** What the app's scramble sources may read and change. */
export interface SourceServices {
  readonly root: RootStore;
  readonly changes: StoreChanges;
}
