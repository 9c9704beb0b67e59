/*
 * Supplies drill scrambles for the case selected in root state, which is read anew at each call.
 */
import { late } from '../../base/late.ts';
import { isDrillEvent } from '../../catalogue/practice-events.ts';
import type { DrillSource } from '../../scramble/scramble-sources.ts';
import type { RootStore } from '../core/root-store.ts';

const generator = late(() => import('../../trainers/drill-scramble.ts'));

export const createDrillSource = (root: RootStore): DrillSource => ({
  active: (event) => (isDrillEvent(event) ? root.getState().drillSelection : undefined),
  // When the generator returns nothing, the result is undefined and no error is thrown.
  generate: async (drill, cnMode) => (await generator()).generateDrillScramble(drill, Math.random, cnMode)?.scramble,
});
