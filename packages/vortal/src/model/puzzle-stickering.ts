/** Picks pieces of a puzzle by what moves do to them, and gives the picked pieces their stickering. */
import type { Move } from '../notation/alg.ts';
import type { KPuzzle } from './kpuzzle.ts';
import type { KOrbitDefinition } from './puzzle-definition.ts';
import { type PiecePreset, type StickeringMask, stickeringMaskPreset } from './stickering-mask.ts';

/** One flag for each piece, by orbit in the definition's order. */
export type PieceSelection = ReadonlyMap<string, readonly boolean[]>;

export class StickeringManager {
  readonly kpuzzle: KPuzzle;

  constructor(kpuzzle: KPuzzle) {
    this.kpuzzle = kpuzzle;
  }

  /** The pieces that are in every selection; all of them when there is none. */
  and(selections: readonly PieceSelection[]): PieceSelection {
    return this.#select(({ orbitName }, i) => selections.every((selection) => selection.get(orbitName)![i]));
  }

  /** The pieces that are in at least one selection. */
  or(selections: readonly PieceSelection[]): PieceSelection {
    return this.#select(({ orbitName }, i) => selections.some((selection) => selection.get(orbitName)![i]));
  }

  not(selection: PieceSelection): PieceSelection {
    return this.#select(({ orbitName }, i) => !selection.get(orbitName)![i]);
  }

  all(): PieceSelection {
    return this.#select(() => true);
  }

  /** The pieces that the move takes elsewhere or twists. */
  move(move: Move | string): PieceSelection {
    const { transformationData } = this.kpuzzle.moveToTransformation(move);
    return this.#select(({ orbitName }, i) => {
      const { permutation, orientationDelta } = transformationData[orbitName]!;
      return permutation[i] !== i || orientationDelta[i] !== 0;
    });
  }

  moves(moves: readonly (Move | string)[]): PieceSelection[] {
    return moves.map((move) => this.move(move));
  }

  orbits(orbitNames: readonly string[]): PieceSelection {
    return this.#select(({ orbitName }) => orbitNames.includes(orbitName));
  }

  orbitPrefix(prefix: string): PieceSelection {
    return this.#select(({ orbitName }) => orbitName.startsWith(prefix));
  }

  #select(isSelected: (orbit: KOrbitDefinition, piece: number) => boolean): PieceSelection {
    return new Map(
      this.kpuzzle.definition.orbits.map((orbit) => [
        orbit.orbitName,
        Array.from({ length: orbit.numPieces }, (_, i) => isSelected(orbit, i)),
      ]),
    );
  }
}

export class PuzzleStickering {
  readonly #presets: Map<string, PiecePreset[]>;

  constructor(kpuzzle: KPuzzle) {
    this.#presets = new Map(
      kpuzzle.definition.orbits.map(({ orbitName, numPieces }) => [
        orbitName,
        new Array<PiecePreset>(numPieces).fill('Regular'),
      ]),
    );
  }

  /** Later calls win. */
  set(selection: PieceSelection, preset: PiecePreset): this {
    for (const [orbitName, presets] of this.#presets) {
      selection.get(orbitName)!.forEach((isSelected, i) => {
        if (isSelected) presets[i] = preset;
      });
    }
    return this;
  }

  toStickeringMask(): StickeringMask {
    const orbits = Array.from(this.#presets, ([orbitName, presets]) => [
      orbitName,
      { pieces: presets.map(stickeringMaskPreset) },
    ]);
    return { orbits: Object.fromEntries(orbits) };
  }
}
