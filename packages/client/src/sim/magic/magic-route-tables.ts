/** The folds of the two folding-panel puzzles, one row a step. Tiles are numbered from 1, angles are in half turns. */

/** Eight tiles are a chain. Each hinge sits on one side of the tile before it and opens from one angle to another. */
export interface ChainStep {
  readonly sides: string;
  readonly from: readonly number[];
  readonly to: readonly number[];
}

export const MAGIC_ROUTE: readonly ChainStep[] = Object.freeze([
  { sides: 'RRRURRR', from: [0, 0, 0, 0, 0, 0, 0], to: [0, 0, 0, -1, 0, 0, 0] },
  { sides: 'RRRRRRR', from: [0, 0, 0, -1, 0, 0, 0], to: [0, 0, -1, 0, 0, 0, -1] },
  { sides: 'RRDRRRD', from: [0, 0, -1, 0, 0, 0, -1], to: [0, 0, 0, 0, 0, 0, 0] },
  { sides: 'RRDRRRD', from: [0, 0, 0, 0, 0, 0, 0], to: [0, -1, 0, -1, 0, -1, 0] },
  { sides: 'RUDURUD', from: [0, -1, 0, -1, 0, -1, 0], to: [0, 0, 0, 0, 0, 0, 0] },
  { sides: 'RUDURUD', from: [0, 0, 0, 0, 0, 0, 0], to: [0, 0, 0, 1, 0, 1, 0] },
  { sides: 'RUDLRUD', from: [0, 0, 0, 1, 0, 1, 0], to: [0, 0, 0, 0, -1, 1, 0] },
  { sides: 'RUDLDLD', from: [0, 0, 0, 0, -1, 1, 0], to: [0, 0, 1, 0, 0, 1, 0] },
  { sides: 'RUDLDLD', from: [0, 0, 1, 0, 0, 1, 0], to: [0, 0, 1, -1, 0, 0, 0] },
  { sides: 'RUDDDLD', from: [0, 0, 1, -1, 0, 0, 0], to: [0, 0, 1, 0, 1, 0, 0] },
  { sides: 'RULDLLD', from: [0, 0, 1, 0, 1, 0, 0], to: [0, 0, 0, 0, 0, 0, 0] },
]);

/** Some of twelve tiles turn about a line on the table that runs along `axis`, at `line` on the other axis. */
export interface Fold {
  readonly tiles: readonly number[];
  readonly axis: 'x' | 'y';
  readonly line: number;
  readonly sense: 1 | -1;
}

const fold = (tiles: number[], axis: Fold['axis'], line: number, sense: Fold['sense']) => ({
  tiles,
  axis,
  line,
  sense,
});

export interface FoldStep {
  readonly folds: readonly Fold[];
  readonly carried?: readonly number[];
}

export const MASTER_MAGIC_ROUTE: readonly FoldStep[] = Object.freeze([
  { folds: [fold([6, 7], 'y', 4.5, -1)] },
  { folds: [fold([7], 'x', 0.5, -1)] },
  { folds: [fold([7, 8], 'y', 3.5, -1)] },
  { folds: [fold([6, 7], 'x', 0.5, 1)] },
  { folds: [fold([7], 'y', 3.5, 1)] },
  { folds: [fold([7, 8], 'x', -0.5, 1)] },
  { folds: [fold([1, 12], 'y', 0.5, 1)] },
  { folds: [fold([1], 'x', 0.5, 1)] },
  { folds: [fold([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12], 'x', 0, 1)] },
  // The bridge: two tiles stay level, carried over by the folds on either side of them.
  { folds: [fold([12], 'y', 1.5, 1), fold([9, 8], 'y', 3.5, 1)], carried: [10, 11] },
  { folds: [fold([1, 12, 11, 10], 'x', -0.5, 1)] },
  { folds: [fold([8, 9, 10], 'y', 3.5, -1)] },
  { folds: [fold([1, 12, 11, 10], 'x', -0.5, -1)] },
  { folds: [fold([8, 9], 'y', 3.5, -1)] },
  { folds: [fold([9, 10], 'x', 0.5, 1)] },
  { folds: [fold([7], 'x', 0.5, 1)] },
  { folds: [fold([7, 8], 'y', 4.5, 1)] },
  { folds: [fold([1, 2], 'y', 1.5, 1)] },
  { folds: [fold([2], 'x', -0.5, -1)] },
  { folds: [fold([2, 3], 'y', 2.5, 1)] },
  { folds: [fold([1, 2], 'x', -0.5, 1)] },
  { folds: [fold([2], 'y', 2.5, -1)] },
  { folds: [fold([2, 3], 'x', -1.5, 1)] },
]);

/** By how many thicknesses each tile is lifted along its normal, at each point of the route, to clear the others. */
export const MAGIC_STACK_TABLE: readonly (readonly number[])[] = Object.freeze([
  [0, 0, 0, 0, 0, 0, 0, 0],
  [-1, -1, -1, -1, -1, -1, -1, -1],
  [-1, -1, -1, -1, -1, -1, -1, -1],
  [0, 0, 0, 0, 0, 0, 0, 0],
  [-1, -1, -1, -1, -1, -1, -1, -1],
  [0, 0, 0, 0, 0, 0, 0, 0],
  [1, 1, 1, 1, 1, 1, 1, 1],
  [0, 0, -1, -2, -2, 0, 2, 1],
  [1, 1, 1, 1, 1, 1, 1, 1],
  [1, 2, 2, 0, -2, -2, -1, 0],
  [1, 1, 1, 1, 1, 1, 1, 1],
  [0, 0, 0, 0, 0, 0, 0, 0],
]);

export const MASTER_MAGIC_STACK_TABLE: readonly (readonly number[])[] = Object.freeze([
  [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0],
  [0, 0, 0, 0, -1, -1, -1, -1, 0, 0, 0, 0],
  [0, 0, 0, 0, -2, 0, 2, 0, 0, 0, 0, 0],
  [0, 0, 0, -1, -1, -1, -1, -1, -1, 0, 0, 0],
  [0, 0, 0, 0, 0, 0, 2, 0, -2, 0, 0, 0],
  [0, 0, 0, 0, 0, -1, -1, -1, -1, 0, 0, 0],
  [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0],
  [-1, -1, 0, 0, 0, 0, 0, 0, 0, 0, -1, -1],
  [2, 0, 0, 0, 0, 0, 0, 0, 0, 0, -2, 0],
  [2, 0, 0, 0, 0, 0, 0, 0, 0, 0, -2, 0],
  [0, 0, 0, 0, 0, 2, 1, 1, 0, -2, 0, 0],
  [1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1],
  [1, 1, 1, 2, 0, 0, 0, 0, 0, -2, 0, 1],
  [0, 0, 0, 0, 0, 0, 0, 0, 2, 0, -2, 0],
  [0, 0, 0, 0, 0, -1, -1, -1, -1, -1, -1, 0],
  [0, 0, 0, 0, 0, 0, -2, 0, 2, 0, 0, 0],
  [0, 0, 0, 0, 0, 1, 1, 1, 1, 0, 0, 0],
  [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0],
  [1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 1],
  [0, -2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2],
  [1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 1, 1],
  [0, -2, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0],
  [1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0],
  [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0],
]);
