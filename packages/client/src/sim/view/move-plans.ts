/** How a cube on show gets from one list of moves to the next: by animating, by jumping a backlog, or at once. */

import { faceletCubeFromScramble, toFaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { faceMapForRotation, remapAlg } from '../../puzzles/cube/remap-moves.ts';

export interface ShownMoves {
  readonly turns: string;
  /** Rotations, made after the turns. */
  readonly pose: string;
}

export type MoveUpdatePlan =
  | { readonly mode: 'push' | 'setup'; readonly exp: string }
  | { readonly mode: 'catch-up'; readonly exp: string; readonly fallbackExp: string };

const FACE_TURNS = [...'URFDLB'].flatMap((face) => [face, `${face}'`, `${face}2`]);
const FACE_TURN = /^([URFDLB])(2?)('?)$/;

export const wordsOf = (text: string): string[] => text.match(/\S+/g) ?? [];
const composeSetupText = ({ turns, pose }: ShownMoves): string => [turns, pose].filter(Boolean).join(' ');
const setUp = (next: ShownMoves): MoveUpdatePlan => ({ mode: 'setup', exp: composeSetupText(next) });

/** The cube is shown after its pose, so new moves are said in that frame. */
function pushThroughPose(added: string, next: ShownMoves): MoveUpdatePlan {
  const exp = next.pose ? remapAlg(added, faceMapForRotation(next.pose)) : added;
  return exp ? { mode: 'push', exp } : setUp(next);
}

export function planMoveUpdate(previous: ShownMoves, next: ShownMoves, animate: boolean): MoveUpdatePlan {
  const goesOn = previous.pose === next.pose && previous.turns !== '' && next.turns.startsWith(`${previous.turns} `);
  return animate && goesOn ? pushThroughPose(next.turns.slice(previous.turns.length).trim(), next) : setUp(next);
}

function singleTurnBetween(from: string, to: string): string | undefined {
  if (!wordsOf(`${from} ${to}`).every((word) => FACE_TURN.test(word))) return undefined;
  const stateOf = (moves: string) => toFaceletString(faceletCubeFromScramble(3, moves));
  const goal = stateOf(to);
  return FACE_TURNS.find((turn) => stateOf(`${from} ${turn}`) === goal);
}

/** A smart cube's list is emptied when the cube is solved, and starts anew: those turns are animated too. */
export function planRealtimeUpdate(
  previous: ShownMoves,
  next: ShownMoves,
  animate: boolean,
  backlog: number,
  hadState: boolean,
): MoveUpdatePlan {
  const hasRestarted = animate && hadState && previous.pose === next.pose && !(previous.turns && next.turns);
  const turn = hasRestarted ? singleTurnBetween(previous.turns, next.turns) : undefined;
  const plan = turn ? pushThroughPose(turn, next) : planMoveUpdate(previous, next, animate);
  if (plan.mode !== 'push' || wordsOf(plan.exp).length + backlog <= 2) return plan;
  return { mode: 'catch-up', exp: plan.exp, fallbackExp: composeSetupText(next) };
}

/** Opposite faces turned the same way in space, which is how a smart cube reports a slice move. */
function isSlicePair(first: string, second: string): boolean {
  const [a, b] = [FACE_TURN.exec(first), FACE_TURN.exec(second)];
  return !!a && !!b && /RL|LR|UD|DU|FB|BF/.test(a[1]! + b[1]!) && a[2] === b[2] && a[3] !== b[3];
}

/** Whether one of the new moves completes such a pair. */
export function formsSlicePair(previousTurns: string, nextTurns: string): boolean {
  const [before, after] = [wordsOf(previousTurns), wordsOf(nextTurns)];
  if (!before.every((word, at) => word === after[at])) return false;
  return after.some((word, at) => at >= Math.max(1, before.length) && isSlicePair(after[at - 1]!, word));
}
