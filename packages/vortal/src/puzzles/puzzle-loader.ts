/** What an entry of the catalogue offers. Everything heavy is behind a function, and loaded when that is called. */
import type { PuzzleGeometry } from '../geometry/puzzle-geometry.ts';
import type { KPuzzle } from '../model/kpuzzle.ts';
import type { StickeringMask } from '../model/stickering-mask.ts';
import { Move } from '../notation/alg.ts';
import type { PuzzleSpecificSimplifyOptions, SimplifyOptions } from '../notation/cancel-moves.ts';
import type { KeyMapping } from './key-maps.ts';
import { lazyFromFunction, type PLazy } from './lazy-value.ts';
import type { AlgTransformData } from './mirror-rules.ts';

export interface PuzzleFacts {
  readonly id: string;
  readonly fullName: string;
  readonly inventedBy?: readonly string[] | undefined;
  readonly inventionYear?: number | undefined;
}

export interface PuzzleLoader extends PuzzleFacts {
  readonly kpuzzle: () => Promise<KPuzzle>;
  /** Picture templates: of the whole puzzle, of its last layer, and of that layer's face alone. */
  readonly svg: () => Promise<string>;
  readonly llSVG?: () => Promise<string>;
  readonly llFaceSVG?: () => Promise<string>;
  /** The geometry with all moves, oriented centres and rotations. */
  readonly pg?: () => Promise<PuzzleGeometry>;
  /** The geometry with the generator's own defaults. */
  readonly basePG?: () => Promise<PuzzleGeometry>;
  readonly stickeringMask?: (stickering: string) => Promise<StickeringMask>;
  readonly stickerings?: () => Promise<readonly string[]>;
  readonly puzzleSpecificSimplifyOptions?: PuzzleSpecificSimplifyOptions;
  readonly puzzleSpecificSimplifyOptionsPromise?: PLazy<PuzzleSpecificSimplifyOptions>;
  readonly keyMapping?: () => Promise<KeyMapping>;
  readonly algTransformData?: AlgTransformData;
}

/** Options that ask the model how often each move must be done to return to the start. */
export const puzzleSpecificSimplifyOptionsPromise = (loadKPuzzle: () => Promise<KPuzzle>) =>
  lazyFromFunction(async (): Promise<PuzzleSpecificSimplifyOptions> => {
    const kpuzzle = await loadKPuzzle();
    return { quantumMoveOrder: (quantum) => kpuzzle.moveToTransformation(new Move(quantum)).repetitionOrder() };
  });

export async function simplifyOptionsForLoader(loader: PuzzleLoader): Promise<SimplifyOptions> {
  const puzzleSpecificSimplifyOptions =
    loader.puzzleSpecificSimplifyOptions ?? (await loader.puzzleSpecificSimplifyOptionsPromise);
  return puzzleSpecificSimplifyOptions ? { puzzleLoader: { puzzleSpecificSimplifyOptions } } : {};
}
