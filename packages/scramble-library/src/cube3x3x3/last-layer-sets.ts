/** The two sets of last-layer cases that follow a rule, and are counted out rather than listed. */

import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { CubieCube } from '@tavrinel/puzzle-math/library-cubie.ts';
import { getNOri, getNParity, getNPerm, setNOri, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';

/** A hexadecimal digit for each entry, the first one lowest. */
const codeOf = (list: readonly number[]) => list.reduce((code, entry, place) => code | (entry << (4 * place)), 0);
export const digitOf = (code: number, place: number) => (code >> (4 * place)) & 15;

const cornerGroups = [
  ['FBar', 0x32410],
  ['2Opp', 0x32401],
  ['ROpp', 0x31420],
  ['RBar', 0x31402],
  ['2Bar', 0x30421],
  ['FOpp', 0x30412],
] as const;

/** The DFR corner is on top. `cp` has five digits; each comes with the twelve orders of the edges that fit its parity. */
export const ttll_map = cornerGroups.flatMap(([group, cp]) =>
  Array.from({ length: 24 }, (_, rank) => rank)
    .filter((rank) => getNParity(rank, 4) === Number(group.endsWith('Opp')))
    .map((rank) => codeOf(setNPerm([], rank, 4)))
    .sort((a, b) => b - a)
    .map((ep, i) => ({ name: `${group}-${i + 1}`, weight: 1, cp, ep })),
);

export interface ZbllCase {
  readonly name: string;
  readonly weight: number;
  readonly cp: number;
  readonly co: number;
  readonly ep: number;
  readonly picture: string;
}

/** All last layers with oriented edges but the solved one, up to turns of U before and after. */
export const zbllCases = lazy(genZBLLMap);

const twistGroups = new Map([
  [0x0000, 'O'],
  [0x0012, 'U'],
  [0x0021, 'T'],
  [0x0102, 'L'],
  [0x0111, 'aS'],
  [0x0222, 'S'],
  [0x1122, 'Pi'],
  [0x1212, 'H'],
]);

function genZBLLMap(): ZbllCase[] {
  const cases: ZbllCase[] = [];
  const met = new Set<number>();
  for (let index = 0; index < 27 * 24 * 24; index++) {
    const [cornerRank, edgeRank] = [Math.floor(index / 24) % 24, index % 24];
    if (met.has(index) || getNParity(cornerRank, 4) !== getNParity(edgeRank, 4)) continue;
    const co = setNOri([], Math.floor(index / 576), 4, -3);
    const cp = setNPerm([], cornerRank, 4);
    const ep = setNPerm([], edgeRank, 4);
    const metBefore = met.size;
    for (let way = 0; way < 16; way++) {
      const turned = (list: number[]) => list.map((_, place) => list[(place + 4 - (way >> 2)) % 4]!);
      const rank = (list: number[]) => getNPerm(turned(list).map((piece) => (piece + way) % 4));
      met.add((getNOri(turned(co), 4, -3) * 24 + rank(cp)) * 24 + rank(ep));
    }
    if (index === 0) continue;
    const codes = { cp: codeOf(cp), co: codeOf(co), ep: codeOf(ep) };
    cases.push({
      name: nextName(cases, codes),
      weight: met.size - metBefore,
      ...codes,
      picture: pictureOf(cp, co, ep),
    });
  }
  return cases;
}

/** The twists' group, the corners' order as numbered in it, and the case's number under that order. */
function nextName(earlier: readonly ZbllCase[], { cp, co }: { cp: number; co: number }): string {
  const orders = [...earlier.filter((other) => other.co === co).map((other) => other.cp), cp];
  return `${twistGroups.get(co)}${[...new Set(orders)].indexOf(cp) + 1}-${orders.filter((order) => order === cp).length}`;
}

const shownStickers = [0, 1, 2, 3, 4, 5, 6, 7, 8, 18, 19, 20, 9, 10, 11, 45, 46, 47, 36, 37, 38];

function pictureOf(cp: readonly number[], co: readonly number[], ep: readonly number[]): string {
  const cube = new CubieCube();
  for (let place = 0; place < 4; place++) {
    cube.ca[place] = co[place]! * 8 + cp[place]!;
    cube.ea[place] = ep[place]! * 2;
  }
  const stickers = cube.toPerm();
  return shownStickers.map((place) => 'DLFURB'[Math.floor(stickers[place]! / 9)]).join('');
}
