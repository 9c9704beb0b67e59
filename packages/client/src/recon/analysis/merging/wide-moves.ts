/**
 * A wide turn reaches us as the turn of the opposite face, while the whole cube rotates: r is L with x.
 * Here the rotations that came with such a turn are marked.
 */

import { invertTurnToken } from '../../../puzzles/cube/remap-moves.ts';
import type { MoveRecord } from '../../../records/timer-records.ts';
import {
  eventStartMs,
  type RotationEvent,
  type RotationTrack,
  readRotation,
  rotationEventsInWindow,
} from '../../gyro/rotation-events.ts';
import { groupFaceTurns, type NetTurn } from '../../net-turns.ts';
import { sliceAt } from './slice-choice.ts';

/** Moves and rotations this close are one motion of the hands. */
const ONE_MOTION_MS = 120;
/** What a track that was not measured from the solving position must meet. */
const SAME_MOMENT_MS = 60;
const THERE_AND_BACK_MS = 4000;

// biome-ignore format: one list
const wideTurns = [
  ['r', 'L', 'x'], ['l', 'R', "x'"], ['u', 'D', 'y'], ['d', 'U', "y'"], ['f', 'B', 'z'], ['b', 'F', "z'"],
] as const;

/** A face turn and a rotation, in either order, to the wide turn that they make. */
export const WIDE_PAIRS: ReadonlyMap<string, string> = new Map(
  wideTurns.flatMap(([wide, face, rotation]) =>
    ['', '2', "2'", "'"].flatMap((amount) => {
      const along = rotation[0] + amount;
      const [turn, rotated] = [face + amount, rotation.endsWith("'") ? invertTurnToken(along) : along];
      return [`${turn} ${rotated}`, `${rotated} ${turn}`].map((pair) => [pair, wide + amount] as const);
    }),
  ),
);

/** Twice a quarter rotation; nothing for any other token. */
export const doubledRotation = (token: string): string | undefined =>
  /^[xyz]'?$/.test(token) ? `${token[0]}2${token.slice(1)}` : undefined;

const makesWideTurn = (turn: NetTurn, rotation: string): boolean => WIDE_PAIRS.has(`${turn.m} ${rotation}`);

const distanceMs = ({ ts, endTs }: NetTurn, timeMs: number): number =>
  Math.min(Math.abs(ts - timeMs), Math.abs(endTs - timeMs));

/** Net turns, of which none reaches across a pause. */
export function groupInTimeWindows(moves: readonly MoveRecord[]): NetTurn[] {
  const starts = moves.flatMap(({ ts }, index) =>
    index === 0 || ts - moves[index - 1]!.ts > ONE_MOTION_MS ? index : [],
  );
  return starts.flatMap((start, window) =>
    groupFaceTurns(moves.slice(start, starts[window + 1])).map((turn) => ({
      ...turn,
      startIdx: start + turn.startIdx,
      endIdx: start + turn.endIdx,
    })),
  );
}

function sliceEvidence(track: RotationTrack, turns: readonly NetTurn[]): Set<RotationEvent> {
  const places = turns.flatMap(({ ts }, position) => {
    const pair = sliceAt(turns, position);
    if (!pair) return [];
    const { endTs } = turns[position + 1]!;
    const isTooSlow = track.frame === 'scramble' && endTs - ts > ONE_MOTION_MS;
    return isTooSlow ? [] : rotationEventsInWindow(track, ts, endTs, pair.rotation);
  });
  return new Set(places.map((place) => track.events[place]!));
}

/** The turns that make a wide turn with the rotation, seen at these times, with no other turn in between. */
function partnersOf(turns: readonly NetTurn[], rotation: string, times: readonly number[]): NetTurn[] {
  return turns.filter((turn) => {
    if (!makesWideTurn(turn, rotation) || times.some((time) => distanceMs(turn, time) > ONE_MOTION_MS)) return false;
    const [from, to] = [Math.min(turn.ts, ...times), Math.max(turn.endTs, ...times)];
    return !turns.some((other) => other !== turn && other.ts > from && other.ts < to);
  });
}

function markMeasured(track: RotationTrack, turns: readonly NetTurn[]): RotationEvent[] {
  const evidence = sliceEvidence(track, turns);
  const joined: RotationEvent[] = [];
  for (const event of track.events) {
    const last = joined.at(-1);
    const double =
      last?.token === event.token && !evidence.has(last) && !evidence.has(event) && doubledRotation(last.token);
    if (last && double && partnersOf(turns, double, [last.tMs, event.tMs]).length > 0) {
      joined[joined.length - 1] = { ...last, token: double, tMs: event.tMs, angleRad: Math.PI };
    } else joined.push(event);
  }

  const claimed = new Set<NetTurn>();
  return joined.map((event) => {
    if (evidence.has(event)) return event;
    const [turn] = partnersOf(turns, event.token, [event.tMs])
      .filter((partner) => !claimed.has(partner))
      .sort((a, b) => distanceMs(a, event.tMs) - distanceMs(b, event.tMs));
    if (!turn) return event;
    claimed.add(turn);
    return { ...event, wide: true, wideToken: event.token, startMs: turn.ts, wideEndIdx: turn.endIdx };
  });
}

/** Such a track may name a rotation the other way round: that is believed only when the cube comes back from it. */
function markUnmeasured(track: RotationTrack, turns: readonly NetTurn[]): RotationEvent[] {
  const evidence = sliceEvidence(track, turns);
  const turnNear = (rotation: string, timeMs: number, withinMs: number) =>
    turns.find((turn) => makesWideTurn(turn, rotation) && distanceMs(turn, timeMs) <= withinMs);
  const marked = [...track.events];
  const mark = (place: number, wideToken: string, more?: { startMs: number }) => {
    marked[place] = { ...marked[place]!, wide: true, wideToken, ...more };
  };

  let awaitsReturn: RotationEvent | undefined;
  track.events.forEach((event, place) => {
    if (!readRotation(event.token) || evidence.has(event)) return;
    if (turnNear(event.token, event.tMs, SAME_MOMENT_MS)) mark(place, event.token);
    const inverse = invertTurnToken(event.token);
    const turn = turnNear(inverse, eventStartMs(event), ONE_MOTION_MS);
    if (!turn) return;
    const previous = track.events[place - 1];
    if (previous?.token === inverse && evidence.has(previous)) mark(place, inverse, { startMs: turn.ts });
    else if (
      previous?.token === inverse &&
      previous === awaitsReturn &&
      event.tMs - previous.tMs <= THERE_AND_BACK_MS
    ) {
      mark(place - 1, event.token);
      mark(place, inverse);
    } else awaitsReturn = event;
  });
  return marked;
}

export function detectWideMoves(
  track: RotationTrack | undefined,
  turns: readonly NetTurn[],
): RotationTrack | undefined {
  return track && { ...track, events: (track.frame === 'scramble' ? markMeasured : markUnmeasured)(track, turns) };
}
