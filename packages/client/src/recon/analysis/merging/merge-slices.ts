/**
 * From the turns that a smart cube reports, named by its centres, to those that the hands made.
 *
 * Every slice and rotation that is written renames the turns after it, and one that is left out renames nothing.
 * So whatever is guessed wrong here, the turns and rotations that come out move the same pieces as the log.
 */
import type { CubeFace } from '../../../base/cube-colors.ts';
import { type FaceDestinations, invertTurnToken, remapMove } from '../../../puzzles/cube/remap-moves.ts';
import type { RotationTrack } from '../../gyro/rotation-events.ts';
import { groupFaceTurns, type NetTurn } from '../../net-turns.ts';
import type { EmittedRotation } from '../analysis-results.ts';
import { type PendingRotation, pendingRotations, takesEffectAtMs } from './pending-rotations.ts';
import { chooseSlices, destinationsOf, sliceAt } from './slice-choice.ts';
import { doubledRotation } from './wide-moves.ts';

export interface SliceMergeOptions {
  /** The recorded moves that end a step. */
  readonly boundaries?: ReadonlySet<number>;
  readonly core?: RotationTrack | undefined;
  /** Until then a z is the cube tilted for a look. */
  readonly suppressZRotationsThroughMs?: number | undefined;
  /** Recorded moves that are shown as they came. */
  readonly preserveMoves?: ReadonlySet<number>;
}

export interface SliceMergeResult {
  readonly moves: readonly NetTurn[];
  readonly merges: number;
  /** What would bring the centres back from the hands' frame to the log's. */
  readonly rotation: string;
  readonly rotations: readonly EmittedRotation[];
  readonly blindPairs: number;
}

const ONE_LAYER = /^[UDFBLRMES]2?'?$/;
const quartersOf = (token: string): number => (token.includes('2') ? 2 : 1);

/** The names of the faces once the log's frame is this rotation further from that of the hands. */
function namesAfter(names: FaceDestinations, rotation: string): FaceDestinations {
  const back = Object.entries(destinationsOf(invertTurnToken(rotation)));
  return Object.fromEntries(back.map(([face, place]) => [face, names[place]])) as FaceDestinations;
}

/** Nobody rotates in order to turn more of D and B. */
function makesTurnsAwkward(coming: readonly NetTurn[], before: FaceDestinations, after: FaceDestinations): boolean {
  const awkward = (names: FaceDestinations) =>
    coming.filter(({ m }) => /[DB]/.test(names[m[0] as CubeFace] ?? '')).length;
  return coming.length >= 2 && awkward(after) > awkward(before);
}

/** A measured half rotation is seen as two quarters. */
function joinQuarters(rotations: readonly EmittedRotation[], turns: readonly NetTurn[]): EmittedRotation[] {
  const joined: EmittedRotation[] = [];
  for (const rotation of rotations) {
    const last = joined.at(-1);
    const token = last?.token === rotation.token && !last.wide && !rotation.wide && doubledRotation(last.token);
    if (last && token && !turns.some(({ ts }) => ts >= last.tMs && ts <= rotation.tMs)) {
      joined[joined.length - 1] = { tMs: last.tMs, token };
    } else joined.push(rotation);
  }
  return joined;
}

export function mergeSliceTurns(turns: readonly NetTurn[], options: SliceMergeOptions = {}): SliceMergeResult {
  const { boundaries = new Set(), core, suppressZRotationsThroughMs = -Infinity, preserveMoves = new Set() } = options;
  const pairs = chooseSlices(turns, boundaries, core);
  const pairsByPosition = new Map(pairs.map((pair) => [pair.position, pair]));
  const pending = core ? pendingRotations(core, pairs) : [];
  const wideTurns = (core?.events ?? []).flatMap((event) =>
    event.wideEndIdx === undefined ? [] : { fromMs: takesEffectAtMs(event, pairs), endIdx: event.wideEndIdx },
  );

  const moves: NetTurn[] = [];
  const rotations: EmittedRotation[] = [];
  const frame: string[] = [];
  let names = destinationsOf('');
  /** So many of the moves are closed to merging. */
  let barrier = 0;
  let blindPairs = 0;
  const printed = (token: string) => remapMove(token, names) ?? token;

  function shiftFrame(rotation: string): void {
    frame.push(rotation);
    names = namesAfter(names, rotation);
  }

  function emit({ event, token, timeMs, isCloselyFollowed }: PendingRotation): void {
    if (!event.wide && printed(token).startsWith('z') && timeMs <= suppressZRotationsThroughMs) return;
    const back = invertTurnToken(token);
    const coming = isCloselyFollowed ? turns.filter(({ ts }) => ts >= event.tMs).slice(0, 3) : [];
    if (makesTurnsAwkward(coming, names, namesAfter(names, back))) return;
    rotations.push({ tMs: timeMs, token: printed(token), ...(event.wide && { wide: true }) });
    shiftFrame(back);
    barrier = moves.length;
  }

  function emitUntil(limitMs: number): void {
    while (pending[0] && pending[0].timeMs <= limitMs) emit(pending.shift()!);
  }

  function mayMerge(last: NetTurn, turn: NetTurn): boolean {
    const isSameLayer = ONE_LAYER.test(last.m) && ONE_LAYER.test(turn.m) && last.m[0] === turn.m[0];
    if (!isSameLayer || moves.length <= barrier || boundaries.has(last.endIdx)) return false;
    const isPreserved = preserveMoves.has(last.endIdx) || preserveMoves.has(turn.startIdx);
    return !isPreserved || wideTurns.some(({ fromMs, endIdx }) => endIdx >= turn.endIdx && fromMs <= last.ts);
  }

  function append(turn: NetTurn): void {
    const last = moves.at(-1);
    if (!last || !mayMerge(last, turn)) return void moves.push(turn);
    moves.pop();
    const [sum] = groupFaceTurns([last, turn]);
    if (sum) moves.push({ ...last, m: sum.m, quarters: quartersOf(sum.m), endTs: turn.endTs, endIdx: turn.endIdx });
    else barrier = moves.length;
  }

  for (let position = 0; position < turns.length; position++) {
    const turn = turns[position]!;
    const pair = pairsByPosition.get(position);
    emitUntil(turn.ts);
    if (pair) {
      const { endTs, endIdx } = turns[++position]!;
      append({ ...turn, m: printed(pair.slice), quarters: quartersOf(pair.slice), endTs, endIdx });
      shiftFrame(pair.rotation);
    } else {
      if (sliceAt(turns, position) && !boundaries.has(turn.endIdx)) blindPairs++;
      append({ ...turn, m: printed(turn.m) });
      if (wideTurns.some(({ endIdx }) => endIdx === turn.endIdx)) barrier = moves.length;
    }
  }
  emitUntil(Infinity);

  const written = core?.frame === 'scramble' ? joinQuarters(rotations, turns) : rotations;
  return { moves, merges: pairs.length, rotation: frame.join(' '), rotations: written, blindPairs };
}
