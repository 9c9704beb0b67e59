/** The scramble library: a scramble type's key goes in, a scramble comes out. */

import { register as registerAssortedMoves } from './assorted-moves.ts';
import { register as registerClock } from './clock.ts';
import { createContext, type HeavyParts, type LibraryContext, type Registrar, seedContext } from './context.ts';
import { register as registerCube2x2x2 } from './cube2x2x2.ts';
import { register as registerCube3x3x3 } from './cube3x3x3/scramblers.ts';
import { register as registerCube4x4x4 } from './cube4x4x4/scramblers.ts';
import { register as registerFto } from './fto.ts';
import { register as registerMasterPyraminx } from './master-pyraminx/scramblers.ts';
import { register as registerMegaminxLastSlot } from './megaminx/last-slot.ts';
import { register as registerMegaminx } from './megaminx/scramblers.ts';
import { createPictures, type LibraryPictures } from './pictures/image.ts';
import { register as registerPyraminx } from './pyraminx.ts';
import { register as registerRandomMoves } from './random-moves.ts';
import type { CaseState } from './registry.ts';
import { register as registerSkewb } from './skewb.ts';
import { register as registerCuboids } from './small-puzzles/cuboids.ts';
import { register as registerGearCube } from './small-puzzles/gear-cube.ts';
import { register as registerLastSixEdges } from './small-puzzles/last-six-edges.ts';
import { register as registerRedi } from './small-puzzles/redi.ts';
import { register as registerSlidingPuzzles } from './small-puzzles/sliding-puzzles.ts';
import { register as registerSquare1 } from './square1/scramblers.ts';

/** The order in which `getScrambleTypes` lists the keys. */
const registrars: readonly Registrar[] = [
  registerRandomMoves,
  registerCube3x3x3,
  registerCube4x4x4,
  registerSquare1,
  registerPyraminx,
  registerMasterPyraminx,
  registerSkewb,
  registerCube2x2x2,
  registerGearCube,
  registerCuboids,
  registerClock,
  registerLastSixEdges,
  registerMegaminxLastSlot,
  registerMegaminx,
  registerFto,
  registerRedi,
  registerSlidingPuzzles,
  registerAssortedMoves,
];

export interface ScrambleLibraryApi {
  /** Every key once: whole numbers first, in rising order. */
  getScrambleTypes(): string[];
  getScramble(type: string, length?: number, state?: CaseState, neut?: number): string;
  /** The same seed gives the same scrambles from here on; an empty one changes nothing. */
  setSeed(seed: string | number): void;
  setGlobal(key: string, value: unknown): void;
  /** The state that a scramble leaves, as SVG text; false for a type without a picture. No type means the 3x3x3. */
  getImage(scramble: string, type?: string): string | false;
}

export interface ScrambleLibrary extends ScrambleLibraryApi {
  readonly context: LibraryContext;
  readonly image: LibraryPictures;
}

export function createScrambleLibrary(parts?: HeavyParts): ScrambleLibrary {
  const context = createContext(parts);
  const { scrMgr, properties } = context;
  for (const register of registrars) register(context);
  const image = createPictures(properties);
  return {
    context,
    image,
    // An object lists its whole-number keys first, in rising order, then the others as they were added.
    getScrambleTypes: () => Object.keys(scrMgr.scramblers),
    getScramble: (...request) => scrMgr.toTxt(scrMgr.scramble(...request)),
    setSeed: (seed) => seedContext(context, seed.toString()),
    setGlobal: properties.setProp,
    getImage(scramble, type) {
      const picture = image.draw([type || '333', scramble]);
      return picture ? picture.render() : false;
    },
  };
}
