/** A whole 4x4x4 on its way through the search, with every move made since it was drawn. */

import { moveCube } from '../cube3x3x3/cubie-cube.ts';
import { setNPerm } from '../permutations.ts';
import { type CenterColors, centerTurns, solvedCenters } from './centers.ts';
import { identity, type Permutation } from './moves.ts';
import { type WingEdges, wingTurns } from './wings.ts';

/** Corners at URF UFL ULB UBR DFR DLF DBL DRB, and their twists. */
export interface CornerState {
  readonly cp: Uint8Array;
  readonly co: Uint8Array;
}

/** A uniform whole number from 0 to below the bound. */
export type RandomBelow = (bound: number) => number;

/** Inner layers carry no corners: a wide turn does what the outer layer alone does on a 3x3x3. */
function turnCorners({ cp, co }: CornerState, move: number): void {
  const [cpBefore, coBefore] = [cp.slice(), co.slice()];
  moveCube[move % 18]!.ca.forEach((corner, place) => {
    cp[place] = cpBefore[corner & 7]!;
    co[place] = (coBefore[corner & 7]! + (corner >> 3)) % 3;
  });
}

const scratch = new Uint8Array(24);

function turnPieces(pieces: Uint8Array, turn: Permutation): void {
  scratch.set(pieces);
  for (let place = 0; place < 24; place++) pieces[place] = scratch[turn[place]!]!;
}

/**
 * Moves are only noted; a kind of piece catches up when it is read, since most cubes of a search
 * are thrown away before anyone looks at all their pieces.
 */
export class FullCube {
  readonly moveBuffer = new Uint8Array(100);
  moveLength = 0;
  /** The estimated length of a whole solution through this cube. */
  value = 0;
  length1 = 0;
  length2 = 0;
  /** Whether two moves that turn the whole cube follow those of phase 1. */
  isRotated = false;
  /** The symmetry through which the moves after phase 1 were made. */
  sym = 0;

  readonly #center: CenterColors = solvedCenters.slice();
  readonly #edge: WingEdges = identity(24);
  readonly #corner: CornerState = { cp: identity(8), co: new Uint8Array(8) };
  #centerAvail = 0;
  #edgeAvail = 0;
  #cornerAvail = 0;

  /** A cube with these pieces and no moves yet. */
  static of(center: CenterColors, edge: WingEdges, corner: CornerState): FullCube {
    const cube = new FullCube();
    cube.#center.set(center);
    cube.#edge.set(edge);
    cube.#corner.cp.set(corner.cp);
    cube.#corner.co.set(corner.co);
    return cube;
  }

  /** Every arrangement of the wings, the centres and the corners is equally likely. */
  static random(random: RandomBelow): FullCube {
    const shuffled = (pieces: Uint8Array) => {
      for (let i = 0; i < 23; i++) {
        const j = i + random(24 - i);
        [pieces[i], pieces[j]] = [pieces[j]!, pieces[i]!];
      }
      return pieces;
    };
    const edge = shuffled(identity(24));
    const center = shuffled(solvedCenters.slice());
    const cp = setNPerm(new Uint8Array(8), random(40320), 8);
    const co = new Uint8Array(8);
    let twists = random(2187);
    let sum = 0;
    for (let i = 6; i >= 0; i--) {
      co[i] = twists % 3;
      sum += co[i]!;
      twists = Math.floor(twists / 3);
    }
    co[7] = (15 - sum) % 3;
    return FullCube.of(center, edge, { cp, co });
  }

  push(...moves: number[]): void {
    for (const move of moves) this.moveBuffer[this.moveLength++] = move;
  }

  get center(): CenterColors {
    while (this.#centerAvail < this.moveLength)
      turnPieces(this.#center, centerTurns[this.moveBuffer[this.#centerAvail++]!]!);
    return this.#center;
  }

  get edge(): WingEdges {
    while (this.#edgeAvail < this.moveLength) turnPieces(this.#edge, wingTurns[this.moveBuffer[this.#edgeAvail++]!]!);
    return this.#edge;
  }

  get corner(): CornerState {
    while (this.#cornerAvail < this.moveLength) turnCorners(this.#corner, this.moveBuffer[this.#cornerAvail++]!);
    return this.#corner;
  }

  copyFrom(other: FullCube): this {
    this.moveBuffer.set(other.moveBuffer);
    this.moveLength = other.moveLength;
    this.value = other.value;
    this.length1 = other.length1;
    this.length2 = other.length2;
    this.isRotated = other.isRotated;
    this.sym = other.sym;
    this.#center.set(other.#center);
    this.#edge.set(other.#edge);
    this.#corner.cp.set(other.#corner.cp);
    this.#corner.co.set(other.#corner.co);
    this.#centerAvail = other.#centerAvail;
    this.#edgeAvail = other.#edgeAvail;
    this.#cornerAvail = other.#cornerAvail;
    return this;
  }
}
