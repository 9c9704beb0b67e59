/** Follows a real cube turn by turn. Whatever a device reports, it keeps a possible state and never throws. */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../cube/facelet-cube.ts';
import {
  applyCubieAlg,
  faceletsToPackedCubie,
  type PackedCubieState,
  packedCubieToFacelets,
  solvedPackedCubie,
} from './packed-cubie.ts';

export class CubieTracker {
  state: PackedCubieState = solvedPackedCubie;

  reset(): void {
    this.state = solvedPackedCubie;
  }

  /** Says whether the stickers were those of a cube. */
  adoptFacelets(facelets: string): boolean {
    const adopted = faceletsToPackedCubie(facelets);
    if (adopted) this.state = adopted;
    return adopted !== undefined;
  }

  /** Says whether the cube is solved afterwards. */
  applyMove(text: string): boolean {
    try {
      this.state = applyCubieAlg(this.state, text);
    } catch {
      // A garbled report is dropped whole; the device's next full state puts us right.
    }
    return this.isSolved();
  }

  isSolved(): boolean {
    return this.getFacelets() === SOLVED_FACELETS;
  }

  getFacelets(): FaceletString {
    return packedCubieToFacelets(this.state);
  }
}
