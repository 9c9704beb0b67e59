/** The methods that the stage solver offers, and what the engine calls them. */
import type { SolverNeed } from '@tavrinel/cross-engine/tables/catalogue.ts';
import { STEP_SETS } from '../../difficulty/step-sets.ts';

interface Method {
  readonly need: SolverNeed;
  /** The stages of the cross family solve as many F2L slots as their number, and their moves can be restricted. */
  readonly family?: 'cross' | 'cross-and-pair';
  readonly variant?: number;
}

const table = {
  std: { need: 'cross', family: 'cross' },
  daisy: { need: 'daisy' },
  first_layer: { need: 'first_layer' },
  eo: { need: 'variant', family: 'cross', variant: 1 },
  pair: { need: 'variant', family: 'cross-and-pair', variant: 0 },
  pseudo: { need: 'variant', family: 'cross', variant: 2 },
  pseudo_pair: { need: 'variant', family: 'cross-and-pair', variant: 3 },
  f2leo: { need: 'f2leo', family: 'cross' },
  pseudo_f2leo: { need: 'f2leo', family: 'cross' },
  block: { need: 'roux223' },
  eoline: { need: 'eodr' },
  dr: { need: 'eodr' },
  htr: { need: 'htr' },
  htr2: { need: 'htr2' },
  fr: { need: 'fr' },
} as const satisfies Record<string, Method>;

export type SolverMethod = keyof typeof table;
const methods: Readonly<Record<SolverMethod, Method>> = table;

export const SOLVER_METHODS = Object.keys(methods) as SolverMethod[];

export const stagesOf = (method: SolverMethod): readonly string[] => STEP_SETS.get(method)!;
export const poolNeedOf = (method: SolverMethod) => table[method].need;
export const variantOf = (method: SolverMethod): number => methods[method].variant ?? 0;
export const isSlotMethod = (method: SolverMethod): boolean => methods[method].family !== undefined;
export const isPairMethod = (method: SolverMethod): boolean => methods[method].family === 'cross-and-pair';
export const slotCountOf = (method: SolverMethod, stage: number): number => (isSlotMethod(method) ? stage : 0);

/** Which pair of the pool's operations answers a stage. */
export function solveKindOf(method: SolverMethod, stage: number) {
  const need = poolNeedOf(method);
  if (need === 'cross') return 'std';
  return stagesOf(method)[stage] === 'block222' ? 'block222' : need;
}
