/** One thing to be solved first, such as the white cross or the yellow xcross in FR. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { type CubeRotation, inverseRotation, rotateCubieState } from './cube-rotations.ts';
import type { Random } from './random-states.ts';

export interface StateSample {
  readonly state: CubieState;
  readonly depth: number;
}

export interface StageGoal {
  /** The fewest face turns that reach it; −1 when that is more than `maxDepth`. */
  depth(state: CubieState, maxDepth: number): number;
  /** Any state from `lo` to `hi` moves away, each as likely. A goal that draws by trial gives up after `tries`. */
  sample(lo: number, hi: number, random: Random, tries: number): StateSample | undefined;
}

/** The goal that this rotation turns into the given one. */
export function rotatedGoal(goal: StageGoal, rotation: CubeRotation): StageGoal {
  const back = inverseRotation(rotation);
  return {
    depth: (state, maxDepth) => goal.depth(rotateCubieState(state, rotation), maxDepth),
    sample(lo, hi, random, tries) {
      const drawn = goal.sample(lo, hi, random, tries);
      return drawn && { state: rotateCubieState(drawn.state, back), depth: drawn.depth };
    },
  };
}
