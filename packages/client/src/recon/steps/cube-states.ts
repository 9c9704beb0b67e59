import { type FaceletCube, faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { applyMoveText } from '../../puzzles/cube/solve-stages.ts';
import type { MoveRecord } from '../../records/timer-records.ts';

/** The scrambled cube, then the cube after each move: that after move `i` stands at `i + 1`. */
export function faceletStatesAfterMoves(scramble: string, moves: readonly MoveRecord[]): FaceletCube[] {
  const states = [faceletCubeFromScramble(3, scramble)];
  for (const { m } of moves) states.push(applyMoveText(states.at(-1)!, m));
  return states;
}
