/**
 * The app's scramble sources, a line each.
 *
 * A source stands in the first load only with what tells its identity from the settings. Its generator comes by
 * `late` (base/late.ts) when a scramble is first asked of it.
 */
import { absentScrambleSources, type ScrambleSources } from '../../scramble/scramble-sources.ts';
import { isSolo } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';

export interface SourceServices {
  readonly root: RootStore;
  readonly changes: StoreChanges;
}

export const createScrambleSources = (services: SourceServices): ScrambleSources => ({
  ...absentScrambleSources,
  isSolo: () => isSolo(services.root.getState()),
});
