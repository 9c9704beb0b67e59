/**
 * Shortest solutions of one view. Every step of every method is a list of goals, any of which will do, and a goal is
 * a few probes: it is reached when all of them read zero. One table serves all views and slots, because a probe
 * renames the turns instead of moving the pieces.
 */
import {
  ALL_TURNS,
  FACES,
  type Frame,
  followedBy,
  frameOf,
  inverseOf,
  range,
  readTurns,
  turnIn,
  VIEW_ROTATIONS,
} from './cube.ts';
import type { DepthTable } from './depth-table.ts';
import { bytesAt, kernel, listeners, wordsAt } from './kernel.ts';
import { NONE, UNDECIDED } from './lengths.ts';
import { allowMoves, asFaceTurns, FACE_TURNS, MOVES } from './moves.ts';

export interface Probe {
  table: DepthTable;
  /** Turns the view so that the wanted pieces become the table's. */
  frame?: Frame;
  /** How many moves short of the table's own goal is good enough. */
  slack?: number;
}

/** The most that the needs of all probes may add up to with so many moves left. */
type Ceiling = (left: number) => number;

export interface Goal {
  /** The sharpest first. */
  probes: Probe[];
  label: string;
  /** A rotation after the view's, with which the solution is written. */
  regrip?: string;
  combo?: string;
  /**
   * Each length is first searched under these, the lowest first, and then in full. They lose no solution, and mostly
   * find one after a small part of the work.
   */
  shortcuts?: readonly Ceiling[];
}

export interface Solution {
  m: string;
  c: string;
}

export interface Solutions {
  len: number;
  sols: Solution[];
  combo?: string;
}

export type OnSolution = (m: string, c: string, len: number) => void;

export interface Restriction {
  moves: bigint;
  maxRotations?: number;
  /** In nodes. Without one the search runs to its end. */
  budget?: number;
}

export interface Listing {
  extra: number;
  cap: number;
  onSolution?: OnSolution | undefined;
}

const MAX_LENGTH = 24;
const EXHAUSTED = 0;
const STOPPED = 1;
const OVER_BUDGET = 2;
const UNRESTRICTED: Restriction = { moves: FACE_TURNS };
const NO_CEILING: Ceiling = () => 255;

export function checkedIndex(what: string, index: number, count: number): number {
  if (!Number.isInteger(index) || index < 0 || index >= count) throw new Error(`invalid ${what}: ${index}`);
  return index;
}

export const viewFrame = (view: number): Frame => frameOf(VIEW_ROTATIONS[checkedIndex('face', view, 6)]!);

export function turnsInView(scramble: string, view: number): number[] {
  const frame = viewFrame(view);
  return readTurns(scramble).map((turn) => turnIn(frame, turn));
}

/** A goal with the scramble applied, as the kernel reads it. */
function aim(goal: Goal, scrambled: readonly number[], view: number) {
  const written = inverseOf(frameOf(goal.regrip ?? ''));
  const movesNeeded = (turns: readonly number[]) => {
    const all = [...scrambled, ...turns.map((turn) => turnIn(written, turn))];
    const needs = goal.probes.map(
      ({ table, frame = FACES, slack = 0 }) =>
        table.depthAt(table.cellAfter(all.map((turn) => turnIn(frame, turn)))) - slack,
    );
    return Math.max(0, ...needs);
  };
  const words = goal.probes.flatMap(({ table, frame = FACES, slack = 0 }) => {
    const { rows, columns } = table;
    const cell = table.cellAfter(scrambled.map((turn) => turnIn(frame, turn)));
    const fromWritten = followedBy(written, frame);
    const names = ALL_TURNS.map((turn) => turnIn(fromWritten, turn));
    return [rows.turnTable, columns.turnTable, columns.keys.length, table.address, slack, ...cell, ...names];
  });
  const prefix = [VIEW_ROTATIONS[view], goal.regrip].filter(Boolean);
  return { goal, words, prefix, movesNeeded, atLeast: movesNeeded([]) };
}

/** Whether one of the last moves, which commute, does nothing for the goal. The kernel has checked the very last. */
function endsIdly(path: readonly number[], movesNeeded: (turns: readonly number[]) => number): boolean {
  const { axis } = MOVES[path.at(-1)!]!;
  for (let at = path.length - 2; at >= 0 && MOVES[path[at]!]!.axis === axis; at--) {
    const { turns, bottomDown } = asFaceTurns(path.filter((_, index) => index !== at));
    if (bottomDown && movesNeeded(turns) === 0) return true;
  }
  return false;
}

/** Searches one length for the goal that the kernel holds. A sequence may be reported more than once. */
function searchLength({ probes, shortcuts = [] }: Goal, length: number): number {
  for (const ceiling of [...shortcuts, NO_CEILING]) {
    wordsAt(kernel().CEILINGS.value, length).set(range(length).map(ceiling));
    const outcome = kernel().search(probes.length, length);
    if (outcome !== EXHAUSTED) return outcome;
  }
  return EXHAUSTED;
}

/** `len` is UNDECIDED when the budget ran out before the first solution. A solved view has length 0 and no list. */
export function findSolutions(
  scramble: string,
  view: number,
  goals: readonly Goal[],
  { extra, cap, onSolution }: Listing,
  { moves, maxRotations = 0, budget = Number.POSITIVE_INFINITY }: Restriction = UNRESTRICTED,
): Solutions {
  const scrambled = turnsInView(scramble, view);
  const aims = goals.map((goal) => aim(goal, scrambled, view)).sort((a, b) => a.atLeast - b.atLeast);
  const result: Solutions = { len: NONE, sols: [] };
  const settle = (len: number, { combo }: Goal) => Object.assign(result, { len }, combo === undefined ? {} : { combo });
  if (aims[0]?.atLeast === 0) return settle(0, aims[0].goal);
  allowMoves(moves, maxRotations);
  kernel().setBudget(budget);
  for (let length = 1; length <= Math.min(MAX_LENGTH, result.len + Math.max(0, extra)); length++) {
    for (const { goal, words, prefix, movesNeeded, atLeast } of aims) {
      if (atLeast > length) break;
      wordsAt(kernel().PROBES.value, words.length).set(words);
      listeners.found = () => {
        const path = [...bytesAt(kernel().PATH.value, length)];
        if (result.len === NONE) settle(length, goal);
        else if (endsIdly(path, movesNeeded)) return false;
        if (cap < 1) return true;
        const m = [...prefix, ...path.map((move) => MOVES[move]!.name)].join(' ');
        if (goal.shortcuts && result.sols.some((listed) => listed.m === m)) return false;
        result.sols.push({ m, c: goal.label });
        onSolution?.(m, goal.label, length);
        return result.sols.length >= cap;
      };
      const outcome = searchLength(goal, length);
      if (outcome === OVER_BUDGET && result.len === NONE) result.len = UNDECIDED;
      if (outcome === OVER_BUDGET || outcome === STOPPED) return result;
    }
  }
  return result;
}

export const LENGTH_ONLY: Listing = { extra: 0, cap: 0 };

export type OnFace = (face: number, value: number) => void;

export function sixViews(lengthOf: (view: number) => number, onFace?: OnFace): Uint32Array {
  return Uint32Array.from(range(6), (view) => {
    const value = lengthOf(view);
    onFace?.(view, value);
    return value;
  });
}

/** Six lengths for each of the first stages, stage by stage. */
export const allStages = (count: number, lengthsOf: (stage: number) => Uint32Array): Uint32Array =>
  Uint32Array.from(range(count).flatMap((stage) => [...lengthsOf(stage)]));
