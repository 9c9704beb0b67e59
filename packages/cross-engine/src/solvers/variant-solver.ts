/**
 * The cross family with a ready pair, with oriented edges, or solved but for a turn of the bottom ("pseudo").
 *
 * Pseudo goals have no large tables of their own: they are the plain goals with one move of slack. That is exact
 * beside the pseudo cross, since the only move that then finishes the cross is the turn of the bottom.
 */
import { range } from '../core/cube.ts';
import { allStages, checkedIndex, type Goal, LENGTH_ONLY, type OnFace, sixViews } from '../core/search.ts';
import {
  crossTable,
  eoCrossTable,
  pseudoCrossTable,
  readyCornerTable,
  readyEdgeTable,
  readyPairTable,
  readyPseudoPairTable,
  xcrossTable,
} from './cross-tables.ts';
import { onEitherAxis, slotGoal, slotProbes, slotSets, solveSlots } from './slots.ts';

const VARIANTS = [
  { stages: 4, pair: true, eo: false, pseudo: false },
  { stages: 5, pair: false, eo: true, pseudo: false },
  { stages: 4, pair: false, eo: false, pseudo: true },
  { stages: 4, pair: true, eo: false, pseudo: true },
] as const;

const variantAt = (variant: number) => VARIANTS[checkedIndex('variant', variant, VARIANTS.length)]!;

/**
 * With all four slots solved the axes agree about the edges that are left: one search, with two bounds.
 *
 * Eight moves from the goal the six probes add up to 39 or less for half the cubes and to 42 or less for 77 %; of
 * all cubes only 1 % and 6 % read so low. Two more for each further move proved the quickest.
 */
const fourPairsWithEo = (slots: readonly number[]): Goal => ({
  ...slotGoal(slots, [...slotProbes(slots, [xcrossTable]), ...slotProbes([2, 1], [eoCrossTable])]),
  shortcuts: [39, 42].map((atEight) => (left) => atEight + 2 * (left - 8)),
});

function goalsOf(variant: number, stage: number, combo = '', base = -1): Goal[] {
  const { stages, pair, eo, pseudo } = variantAt(variant);
  const slack = pseudo ? 1 : 0;
  const freeSlots = pair && base >= 0 ? [checkedIndex('base', base, 4)] : range(4);
  return slotSets(checkedIndex('stage', stage, stages), combo).flatMap((slots) => {
    const solved = [{ table: pseudo ? pseudoCrossTable : crossTable }, ...slotProbes(slots, [xcrossTable], slack)];
    if (eo && slots.length === 4) return fourPairsWithEo(slots);
    if (eo) return onEitherAxis(slotGoal(slots, solved), eoCrossTable);
    if (!pair) return slotGoal(slots, solved);
    return freeSlots
      .filter((free) => !slots.includes(free))
      .map((free) => ({
        ...slotGoal(
          [free, ...slots],
          [
            ...solved,
            ...slotProbes([free], [readyCornerTable, readyEdgeTable], slack),
            ...slotProbes([free], [pseudo ? readyPseudoPairTable : readyPairTable]),
          ],
        ),
        combo: slots.join(','),
      }));
  });
}

export class VariantSolver {
  constructor(
    pt_cross_C4E0: Uint8Array,
    pt_cross_ins_C4: Uint8Array,
    pt_pair_C4E0: Uint8Array,
    pt_cross: Uint8Array,
    pt_ep4eo12: Uint8Array,
    pt_pscross: Uint8Array,
  ) {
    xcrossTable.load(pt_cross_C4E0);
    readyCornerTable.load(pt_cross_ins_C4);
    readyPairTable.load(pt_pair_C4E0);
    crossTable.load(pt_cross);
    eoCrossTable.load(pt_ep4eo12);
    pseudoCrossTable.load(pt_pscross);
  }

  solve(scramble: string, variant: number): Uint32Array {
    return allStages(variantAt(variant).stages, (stage) => this.solve_stage_progress(scramble, variant, stage));
  }

  solve_stage_progress(scramble: string, variant: number, stage: number, onFace?: OnFace): Uint32Array {
    return sixViews((face) => solveSlots(scramble, face, goalsOf(variant, stage), LENGTH_ONLY).len, onFace);
  }

  solve_stage_masked(scramble: string, variant: number, stage: number, mask: number): Uint32Array {
    return sixViews((face) => solveSlots(scramble, face, goalsOf(variant, stage), LENGTH_ONLY, mask).len);
  }

  solve_moves(
    scramble: string,
    variant: number,
    face: number,
    stage: number,
    extra: number,
    cap: number,
    combo: string,
    base: number,
  ): string {
    return JSON.stringify(solveSlots(scramble, face, goalsOf(variant, stage, combo, base), { extra, cap }));
  }

  solve_moves_masked(
    scramble: string,
    variant: number,
    face: number,
    stage: number,
    extra: number,
    cap: number,
    combo: string,
    base: number,
    mask: number,
  ): string {
    return JSON.stringify(solveSlots(scramble, face, goalsOf(variant, stage, combo, base), { extra, cap }, mask));
  }
}
