/** The loopover: 5 by 5 squares in reading order. `U` shifts the top row to the left, `R` the right column up. */
import { definitionFromRows, permutationFromCycles, upTo } from './definition-rows.ts';

const layerName = (depth: number, family: string) => `${depth === 0 ? '' : depth + 1}${family}`;

const shifts = (family: string, square: (depth: number, step: number) => number) =>
  upTo(5).map((depth) => {
    const cycle = upTo(5).map((step) => square(depth, step));
    return [layerName(depth, family), { SQUARES: { permutation: permutationFromCycles(25, [cycle]) } }];
  });

/** The same rows or columns, counted and shifted from the other side. */
const fromOpposite = (family: string, opposite: string) =>
  upTo(5).map((depth) => [layerName(depth, family), `${layerName(4 - depth, opposite)}'`]);

export const loopoverJSON = definitionFromRows({
  name: 'loopover',
  orbits: { SQUARES: [25, 1] },
  moves: Object.fromEntries([
    ...shifts('U', (row, column) => 5 * row + column),
    ...shifts('R', (depth, row) => 5 * row + 4 - depth),
  ]),
  derivedMoves: { ...Object.fromEntries([...fromOpposite('L', 'R'), ...fromOpposite('D', 'U')]), E: '3D', M: '3L' },
});
