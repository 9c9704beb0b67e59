/** How a puzzle is described: orbits of interchangeable positions, the solved pattern, and what each move does. */
import type { KPattern } from './kpuzzle.ts';

export interface KOrbitDefinition {
  readonly orbitName: string;
  readonly numPieces: number;
  /** 1 when the orbit's pieces cannot be told apart by how they are twisted. */
  readonly numOrientations: number;
}

/** Position i receives the piece from position `permutation[i]`, twisted further by `orientationDelta[i]`. */
export interface KOrbitTransformationData {
  readonly permutation: readonly number[];
  readonly orientationDelta: readonly number[];
}

export interface KOrbitPatternData {
  readonly pieces: readonly number[];
  readonly orientation: readonly number[];
  /** For each position the modulus of its piece's twist: 1 ignores the twist, 0 stands for the orbit's own. */
  readonly orientationMod?: readonly number[];
}

export type KTransformationData = Readonly<Record<string, KOrbitTransformationData>>;
export type KPatternData = Readonly<Record<string, KOrbitPatternData>>;

export interface SolvedOptions {
  ignorePuzzleOrientation?: boolean;
  ignoreCenterOrientation?: boolean;
}

export interface KPuzzleDefinition {
  readonly name: string;
  readonly orbits: readonly KOrbitDefinition[];
  /** Loaders may still mark pieces as interchangeable before the puzzle is handed out. */
  defaultPattern: KPatternData;
  readonly moves: Readonly<Record<string, KTransformationData>>;
  readonly derivedMoves?: Readonly<Record<string, string>> | undefined;
  experimentalIsPatternSolved?: ((pattern: KPattern, options: SolvedOptions) => boolean) | undefined;
}
