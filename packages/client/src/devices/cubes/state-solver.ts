/** Moves that lead to a state of the cube, or from one state to another, found by a worker of their own. */

import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { createTrainerClient } from '../../difficulty/trainer-clients.ts';
import type { FaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { relativeCubieState } from './guidance/correction-solver.ts';
import { parseGuidanceScramble } from './guidance/guidance-hints.ts';

const TIMEOUT_MS = 12_000;
const worker = createTrainerClient('mobile smart-cube worker');

export async function solveStateToScramble(state: CubieState): Promise<string> {
  const reply = await worker.request({ kind: 'solve-state', state }, undefined, TIMEOUT_MS);
  if (reply.kind !== 'scramble') throw new Error('unexpected smart-cube worker response');
  return reply.scramble;
}

export async function correctionScrambleBetween(from: FaceletString, to: FaceletString): Promise<string | undefined> {
  const state = from === to ? undefined : relativeCubieState(from, to);
  // Without a correction the person can still solve the cube and begin again.
  const scramble = state && (await solveStateToScramble(state).catch(() => undefined));
  return scramble && parseGuidanceScramble(scramble) ? scramble : undefined;
}
