/** Which rotations of a track are left to be written once the slices have explained theirs, and when each happened. */
import { invertTurnToken } from '../../../puzzles/cube/remap-moves.ts';
import {
  eventStartMs,
  type RotationEvent,
  type RotationTrack,
  readRotation,
  rotationEventsInWindow,
  senseOf,
  WINDOW_MARGIN_MS,
} from '../../gyro/rotation-events.ts';
import type { MergedPair } from './slice-choice.ts';

export interface PendingRotation {
  readonly event: RotationEvent;
  readonly token: string;
  /** Never before that of the rotation ahead of it. */
  readonly timeMs: number;
  /** The cube moved on at once: it may only have been tilted. */
  readonly isCloselyFollowed: boolean;
}

/** A look at another side, and back. */
const QUICK_UNDO_MS = 750;
const CLOSE_FOLLOW_MS = 250;

function isTwoSlices({ token, startMs, tMs, wide }: RotationEvent, pairs: readonly MergedPair[], sense: number) {
  const seen = readRotation(token);
  if (wide || startMs === undefined || !seen || Math.abs(seen.quarters) !== 2) return false;
  const inside = pairs.filter(({ ts, endTs }) => ts >= startMs - WINDOW_MARGIN_MS && endTs <= tMs + WINDOW_MARGIN_MS);
  const rotations = inside.map(({ rotation }) => readRotation(rotation)!);
  return (
    inside.length >= 2 &&
    inside.some(({ ts }) => ts <= startMs + WINDOW_MARGIN_MS) &&
    rotations.every(({ axis }) => axis === seen.axis) &&
    rotations.reduce((sum, { quarters }) => sum + quarters * sense, 0) === seen.quarters
  );
}

function unexplainedEvents(track: RotationTrack, pairs: readonly MergedPair[]): RotationEvent[] {
  const left = new Set(track.events);
  for (const { ts, endTs, rotation } of pairs) {
    const offMiddle = ({ tMs }: RotationEvent) => Math.abs(tMs - (ts + endTs) / 2);
    const [nearest] = rotationEventsInWindow(track, ts, endTs, rotation)
      .map((place) => track.events[place]!)
      .filter((event) => left.has(event))
      .sort((a, b) => offMiddle(a) - offMiddle(b));
    if (nearest) left.delete(nearest);
  }
  return [...left].filter((event) => !isTwoSlices(event, pairs, senseOf(track)));
}

export function takesEffectAtMs(event: RotationEvent, pairs: readonly MergedPair[]): number {
  const { tMs, startMs = tMs } = event;
  return pairs.some(({ ts, endTs }) => ts >= startMs && endTs <= tMs) ? startMs : eventStartMs(event);
}

export function pendingRotations(track: RotationTrack, pairs: readonly MergedPair[]): PendingRotation[] {
  const events = unexplainedEvents(track, pairs);
  const pending: PendingRotation[] = [];
  for (let place = 0; place < events.length; place++) {
    const [event, next] = [events[place]!, events[place + 1]];
    const isDoubtful = track.frame !== 'scramble' && next !== undefined && !event.wide && !next.wide;
    if (isDoubtful && next.tMs - event.tMs <= QUICK_UNDO_MS && next.token === invertTurnToken(event.token)) {
      place++;
      continue;
    }
    const token = event.wide ? (event.wideToken ?? invertTurnToken(event.token)) : event.token;
    if (!readRotation(token)) continue;
    // Lines place rotations by their times: one dated before its turn in the queue would rename the wrong moves.
    const timeMs = Math.max(takesEffectAtMs(event, pairs), pending.at(-1)?.timeMs ?? -Infinity);
    const isCloselyFollowed =
      isDoubtful && event.startMs !== undefined && (next.startMs ?? Infinity) - event.tMs < CLOSE_FOLLOW_MS;
    pending.push({ event, token, timeMs, isCloselyFollowed });
  }
  return pending;
}
