/** In which order each stored chain places its puzzle's pieces. */
import type { KPuzzle } from '@tavrinel/vortal/model/kpuzzle.ts';
import { puzzles } from '@tavrinel/vortal/puzzles/catalogue.ts';
import {
  cachedMegaminxKPuzzleWithoutMO,
  skewbKPuzzleWithoutMOCached,
} from '@tavrinel/vortal/search/chains/chain-models.ts';

export interface ChainPlan {
  readonly model: () => Promise<KPuzzle>;
  /** What the algs that are searched for consist of. */
  readonly turns: string;
  /** A letter for each kind of piece, and the first of them to be placed; the turns lead from it to the others. */
  readonly kinds: Readonly<Record<string, readonly [orbit: string, piece: number]>>;
  /** For each stage the kinds of its pieces and its size. */
  readonly stages: string;
  /** Stages that need other moves, such as rotations, by number. */
  readonly given?: Readonly<Record<number, string>>;
}

export const plans: Readonly<Record<string, ChainPlan>> = {
  '2x2x2': {
    model: puzzles['2x2x2'].kpuzzle,
    turns: 'F D U B L R',
    kinds: { C: ['CORNERS', 4] },
    stages: 'C24 C21 C18 C15 C12 C9 C6',
  },
  pyraminx: {
    model: puzzles.pyraminx.kpuzzle,
    turns: 'L R U B',
    kinds: {
      B: ['CORNERS', 1],
      U: ['CORNERS', 0],
      L: ['CORNERS', 3],
      R: ['CORNERS', 2],
      E: ['EDGES', 1],
      b: ['CORNERS2', 1],
      l: ['CORNERS2', 3],
      r: ['CORNERS2', 2],
      u: ['CORNERS2', 0],
    },
    stages: 'B12 U9 E12 L3 E10 R3 E8 E6 E2 b3 l3 r3 u3',
    given: {
      0: "B, B', y, B y, B' y, y', B y', B' y', BR', B BR', B' BR'",
      1: "U, U', F, U F, U' F, F', U F', U' F'",
      9: "b, b'",
      10: "l, l'",
      11: "r, r'",
      12: "u, u'",
    },
  },
  skewb: {
    model: skewbKPuzzleWithoutMOCached,
    turns: 'U R L B',
    kinds: { F: ['CORNERS', 3], M: ['CENTERS', 3], P: ['CORNERS', 0], Q: ['CORNERS', 4] },
    stages: 'F24 M6 M5 P12 P9 P3 M4 Q9 Q3 M3',
    given: {
      0: `y, y2, y', F, F', F y, F y2, F y', F' y, F' y2, F' y', y U, y L, y2 B, y2 B',
        F y U, F y L, F y2 B, F y2 B', F' y U, F' y L, F' y2 B, F' y2 B'`,
    },
  },
  megaminx: {
    model: cachedMegaminxKPuzzleWithoutMO,
    turns: 'U R F L BR BL FR FL DR DL B D',
    kinds: { U: ['CENTERS', 0], F: ['CENTERS', 2], E: ['EDGES', 0], C: ['CORNERS', 0] },
    stages: `U12 F5 E60 E58 C60 E56 E54 C57 E52 E50 C54 E48 E46 C51 E44 E42 C48 E40 C45 E38 E36 C42 E34 E32 C39 E30 C36
      E28 E26 C33 E24 C30 E22 E20 C27 E18 C24 E16 E14 C21 E12 C18 E10 C15 E8 E6 E2 C12 C9 C3`,
    given: {
      0: "Rv, Rv2, Rv2', Rv', Lv', Lv2, Lv2', Fv, Fv', BRv2, Lv2 Rv'",
      1: "Uv, Uv2, Uv2', Uv'",
    },
  },
  fto: {
    model: puzzles.fto.kpuzzle,
    turns: 'U F BR BL D B R L',
    kinds: { E: ['EDGES', 8], A: ['CENTERS', 23], B: ['CENTERS', 10], C: ['C4RNER', 5] },
    stages: `E24 A12 E11 B12 C12 A11 E10 E9 B11 E8 A10 A9 E7 A8 B10 C10 E6 B9 B8 E5 A7 A6 A5 E4 A4 C8 B7 E3 B6 C6
      BBBAC360`,
    given: {
      0: `T, B, B T, B', B' T, U, U T, U', U' T, B BL, B BL T, B BL', B BL' T, B' BR, B' BR T, B' BR', B' BR' T,
        U R', U R' T, U' L, U' L T, B BL' D, B BL' D T`,
      1: "R, R', R D, R D', R BR, R BR', R' F, R' L, R' L', B L B', U L' U'",
    },
  },
};
