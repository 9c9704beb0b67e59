/** Clock scrambles that set every dial to a drawn hour with as few turns as 14 of the 18 pin settings allow. */

import { Cnk } from '@tavrinel/puzzle-math/permutations.ts';
import type { LibraryContext } from './context.ts';

const hours = 12;
const dials = 14;
const settings = 18;

/** The pins up, seen from either side. */
const turns = ['UR', 'DR', 'DL', 'UL', 'U', 'R', 'D', 'L', 'ALL'] as const;

/**
 * What one unit of each pin setting adds to the 14 dials: nine settings from the front, nine from the back.
 *
 * The front's dials come first, row by row; then the back's own: top, left, centre, right, bottom. The corner dials
 * are shared, and a turn seen from the back moves them the other way.
 */
export const moveArr: readonly (readonly number[])[] = [
  [0, 1, 1, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0],
  [0, 0, 0, 0, 1, 1, 0, 1, 1, 0, 0, 0, 0, 0],
  [0, 0, 0, 1, 1, 0, 1, 1, 0, 0, 0, 0, 0, 0],
  [1, 1, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0],
  [1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0],
  [0, 1, 1, 0, 1, 1, 0, 1, 1, 0, 0, 0, 0, 0],
  [0, 0, 0, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0],
  [1, 1, 0, 1, 1, 0, 1, 1, 0, 0, 0, 0, 0, 0],
  [1, 1, 1, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0],
  [11, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 1, 0],
  [0, 0, 0, 0, 0, 0, 11, 0, 0, 0, 0, 1, 1, 1],
  [0, 0, 0, 0, 0, 0, 0, 0, 11, 0, 1, 1, 0, 1],
  [0, 0, 11, 0, 0, 0, 0, 0, 0, 1, 1, 1, 0, 0],
  [11, 0, 11, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 0],
  [11, 0, 0, 0, 0, 0, 11, 0, 0, 1, 0, 1, 1, 1],
  [0, 0, 0, 0, 0, 0, 11, 0, 11, 0, 1, 1, 1, 1],
  [0, 0, 11, 0, 0, 0, 0, 0, 11, 1, 1, 1, 0, 1],
  [11, 0, 11, 0, 0, 0, 11, 0, 11, 1, 1, 1, 1, 1],
];

/** Sets of settings, one bit each, that depend on each other: no choice that holds one whole can reach every state. */
const ld_list = [7695, 42588, 47187, 85158, 86697, 156568, 181700, 209201, 231778] as const;

/** The inverse modulo 12 of each number that has one. */
const invert = [0, 1, 0, 0, 0, 5, 0, 7, 0, 0, 0, 11] as const;

const columns = dials + 1;

export function register({ random, scrMgr }: LibraryContext): void {
  const { rn } = random;

  scrMgr.reg('clko', () => {
    const state = Array.from({ length: dials }, () => rn(hours));
    const amounts = solveIn(state);
    const side = (first: number) =>
      turns.map((name, i) => {
        const amount = amounts[first + i]!;
        if (amount === 0) return '';
        return amount <= 6 ? `${name}${amount}+ ` : `${name}${hours - amount}- `;
      });
    const pins = turns.slice(0, 4).filter(() => rn(2) === 1);
    return `${side(0).join('')}y2 ${side(turns.length).join('')}${pins.join(' ')}`;
  });
}

/** How far to turn each pin setting so that a solved clock shows these dials. */
export function solveIn(state: readonly number[]): number[] {
  const rows = new Uint8Array(dials * columns);
  let best: number[] = [];
  let fewest = dials + 1;
  for (const chosen of choices()) {
    for (let dial = 0; dial < dials; dial++) {
      for (let i = 0; i < dials; i++) rows[dial * columns + i] = moveArr[chosen[i]!]![dial]!;
      rows[dial * columns + dials] = state[dial]!;
    }
    if (!eliminate(rows)) continue;
    let used = 0;
    for (let i = dials - 1; i >= 0 && used < fewest; i--) {
      const amount = rows[i * columns + dials]!;
      if (amount === 0) continue;
      used++;
      for (let above = 0; above < i; above++) addRow(rows, i, above, hours - rows[above * columns + i]!, dials);
    }
    if (used >= fewest) continue;
    fewest = used;
    best = new Array(settings).fill(0);
    for (let i = 0; i < dials; i++) best[chosen[i]!] = rows[i * columns + dials]!;
  }
  return best;
}

/** Every choice of 14 settings without a dependent set, in the order of combination numbers. */
let independentChoices: number[][] | undefined;
function choices(): number[][] {
  if (independentChoices) return independentChoices;
  independentChoices = [];
  for (let index = 0; index < Cnk[settings]![dials]!; index++) {
    const chosen: number[] = [];
    let mask = 0;
    let rest = index;
    for (let i = settings - 1, left = dials; i >= 0; i--) {
      const without = Cnk[i]![left]!;
      if (rest < without || left === 0) continue;
      rest -= without;
      left--;
      mask |= 1 << i;
      chosen.unshift(i);
    }
    if (!ld_list.some((set) => (mask & set) === set)) independentChoices.push(chosen);
  }
  return independentChoices;
}

function addRow(rows: Uint8Array, from: number, to: number, factor: number, firstColumn: number): void {
  for (let column = firstColumn; column < columns; column++) {
    const sum = rows[to * columns + column]! + rows[from * columns + column]! * factor;
    rows[to * columns + column] = sum % hours;
  }
}

/** Brings the system to upper triangular form with ones on its diagonal; false when it has no single solution. */
function eliminate(rows: Uint8Array): boolean {
  for (let i = 0; i < dials; i++) {
    if (!bringUnit(rows, i)) return false;
    const inverse = invert[rows[i * columns + i]!]!;
    for (let column = i; column < columns; column++) {
      rows[i * columns + column] = (rows[i * columns + column]! * inverse) % hours;
    }
    for (let below = i + 1; below < dials; below++) {
      const entry = rows[below * columns + i]!;
      if (entry !== 0) addRow(rows, i, below, hours - entry, i);
    }
  }
  return true;
}

/** Puts a row whose entry in column i has an inverse in place i, adding two rows if no single one will do. */
function bringUnit(rows: Uint8Array, i: number): boolean {
  const entry = (row: number) => rows[row * columns + i]!;
  let taken = i;
  while (taken < dials && !invert[entry(taken)]) taken++;
  if (taken === dials) {
    taken = -1;
    for (let first = i; first < dials && taken < 0; first++) {
      for (let second = first + 1; second < dials; second++) {
        if (!invert[(entry(first) + entry(second)) % hours]) continue;
        addRow(rows, second, first, 1, i);
        taken = first;
        break;
      }
    }
    if (taken < 0) return false;
  }
  if (taken === i) return true;
  for (let column = i; column < columns; column++) {
    const held = rows[i * columns + column]!;
    rows[i * columns + column] = rows[taken * columns + column]!;
    rows[taken * columns + column] = held;
  }
  return true;
}
