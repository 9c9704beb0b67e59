/** The pieces of the megaminx, whose corners alone are the kilominx. Faces are numbered as in `minx`. */

import { detectFacelet, fillFacelet } from '@tavrinel/puzzle-math/library-cubie.ts';
import { minx } from '@tavrinel/puzzle-math/minx.ts';
import { permOriMult } from '@tavrinel/puzzle-math/permutations.ts';

type Facelets = readonly (readonly number[])[];

/** Home stickers, ten to a face: its five corner stickers, then its five edge stickers. */
// biome-ignore format: five pieces a row
const cornerFacelets: Facelets = [
  [2, 13, 24], [3, 23, 34], [4, 33, 44], [0, 43, 54], [1, 53, 14],
  [113, 90, 81], [112, 100, 91], [111, 60, 101], [110, 70, 61], [114, 80, 71],
  [63, 20, 12], [30, 22, 73], [40, 32, 83], [50, 42, 93], [10, 52, 103],
  [94, 41, 82], [104, 51, 92], [64, 11, 102], [74, 21, 62], [84, 31, 72],
];
// biome-ignore format: ten pieces a row
const edgeFacelets: Facelets = [
  [6, 18], [7, 28], [8, 38], [9, 48], [5, 58], [118, 85], [117, 95], [116, 105], [115, 65], [119, 75],
  [29, 17], [25, 67], [39, 27], [35, 77], [49, 37], [45, 87], [59, 47], [55, 97], [57, 19], [107, 15],
  [99, 86], [98, 46], [109, 96], [108, 56], [69, 106], [68, 16], [79, 66], [78, 26], [89, 76], [88, 36],
];

/** Ten stickers of each colour, a hexadecimal digit for each. */
const tenOfEach = 0xaaaaaaaaaaaa;

const identity = (length: number) => Array.from({ length }, (_, i) => i);
const [solvedCorners, solvedEdges] = [identity(20), identity(30)];

/** A state, by position: which piece sits there and how it is turned. A new one is solved. */
export class MgmCubie {
  static readonly SOLVED = new MgmCubie();

  corn = solvedCorners.slice();
  twst = new Array<number>(20).fill(0);
  edge = solvedEdges.slice();
  flip = new Array<number>(30).fill(0);

  /** a, then b. The result must be neither of them. */
  static MgmMult(a: MgmCubie, b: MgmCubie, result = new MgmCubie()): MgmCubie {
    permOriMult(a.corn, b.corn, result.corn, a.twst, b.twst, result.twst, 3);
    permOriMult(a.edge, b.edge, result.edge, a.flip, b.flip, result.flip, 2);
    return result;
  }

  static MgmMult3(a: MgmCubie, b: MgmCubie, c: MgmCubie, result = new MgmCubie()): MgmCubie {
    return MgmCubie.MgmMult(MgmCubie.MgmMult(a, b), c, result);
  }

  toFaceCube(corners = cornerFacelets, edges = edgeFacelets): number[] {
    const colours = new Array<number>(120).fill(0);
    fillFacelet(corners, colours, this.corn, this.twst, 10);
    fillFacelet(edges, colours, this.edge, this.flip, 10);
    return colours;
  }

  /** −1 when the colours show no pieces. Whether the state can be solved is not asked. */
  fromFacelet(colours: readonly number[], corners = cornerFacelets, edges = edgeFacelets): this | -1 {
    if (colours.reduce((count, colour) => count + 16 ** colour, 0) !== tenOfEach) return -1;
    if (detectFacelet(corners, colours, this.corn, this.twst, 10) === -1) return -1;
    return detectFacelet(edges, colours, this.edge, this.flip, 10) === -1 ? -1 : this;
  }

  /** Leaves out the last ten edges. The solver tells its results apart by this, so seeded scrambles depend on it. */
  hashCode(): number {
    let hash = 0;
    for (let i = 0; i < 20; i++) {
      hash = (Math.imul(hash, 31) + 3 * this.corn[i]! + this.twst[i]!) | 0;
      hash = (Math.imul(hash, 31) + 2 * this.edge[i]! + this.flip[i]!) | 0;
    }
    return hash;
  }

  isEqual(other: MgmCubie): boolean {
    const lists = ['corn', 'twst', 'edge', 'flip'] as const;
    return lists.every((list) => this[list].every((value, i) => value === other[list][i]));
  }

  /** Turns a face (`wide` 0) or the whole puzzle (1) by way of its stickers: slow, and how the moves are found. */
  faceletMove(face: number, power: number, wide: number): this {
    const colours = this.toFaceCube();
    const stickers = identity(12).flatMap((f) => [...colours.slice(10 * f, 10 * f + 10), 0]);
    minx.doMove(stickers, face, power, wide);
    this.fromFacelet(stickers.filter((_, i) => i % 11 !== 10));
    return this;
  }
}
