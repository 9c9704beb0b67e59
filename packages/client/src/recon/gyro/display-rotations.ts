/** The rotations of a recorded solve as its report and its replay show them. */
import { inverseRotationQuat, multiplyQuat, type Quaternion } from '../../puzzles/cube/quaternions.ts';
import { invertTurnToken } from '../../puzzles/cube/remap-moves.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import type { GyroSample } from '../recording/gyro-track.ts';
import { slicePairMap } from '../slice-pairs.ts';
import { detectGyroRotations } from './detect-rotations.ts';
import { type RotationEvent, type RotationTrack, rotationEventsInWindow, WINDOW_MARGIN_MS } from './rotation-events.ts';

/** A return this near the end of what was looked at may be the beginning of the next rotation. */
const UNDO_MARGIN_MS = 120;

const beginningOf = ({ startMs, tMs }: RotationEvent): number => startMs ?? tMs;

function detectShownRotations(samples: readonly GyroSample[], model: string | undefined): RotationEvent[] {
  const inScrambleFrame = samples[0]?.frame === 'scramble';
  const isReversed = (token: string) => (inScrambleFrame ? token !== '?' : model === 'gan-v4' && token[0] === 'y');
  return detectGyroRotations(samples, { brand: inScrambleFrame ? undefined : model }).map((event) =>
    isReversed(event.token) ? { ...event, token: invertTurnToken(event.token) } : event,
  );
}

/**
 * A sensor drifts, and a slice that is soon taken back can get lost against where the cube lay long before. So a pair
 * of turns that could be a slice, and has no rotation, is looked at again from the orientation just before it.
 */
export function displayRotationEvents(
  samples: readonly GyroSample[],
  { brand, moves = [] }: { brand?: string | undefined; moves?: readonly MoveRecord[] | undefined } = {},
): RotationTrack | undefined {
  if (samples.length === 0) return undefined;
  const { frame } = samples[0]!;
  const trackOf = (events: readonly RotationEvent[]): RotationTrack => ({ events, ...(frame && { frame }) });
  const events = detectShownRotations(samples, brand);

  function lostSliceRotations(a: MoveRecord, b: MoveRecord): RotationEvent[] {
    const rotation = slicePairMap().get(`${a.m} ${b.m}`)?.rotation;
    const explainPair = (found: RotationEvent[]) =>
      rotationEventsInWindow(trackOf(found), a.ts, b.ts, rotation).length > 0;
    if (!rotation || explainPair(events)) return [];
    const before = samples.findLastIndex(({ tMs }) => tMs < a.ts);
    if (before < 0 || a.ts - samples[before]!.tMs > WINDOW_MARGIN_MS) return [];

    const next = events.find(({ tMs }) => tMs >= a.ts - WINDOW_MARGIN_MS);
    const stretch = samples.slice(before).filter(({ tMs }) => !next || tMs < beginningOf(next));
    const [there, back] = detectShownRotations(stretch, brand);
    if (!there || !back || there.token !== (frame ? invertTurnToken(rotation) : rotation)) return [];
    const isUndone = back.token === invertTurnToken(there.token) && back.tMs <= stretch.at(-1)!.tMs - UNDO_MARGIN_MS;
    const comesWithTurn = moves.some(
      ({ m, ts }) => Math.abs(ts - back.tMs) <= WINDOW_MARGIN_MS && (m[0] === a.m[0] || m[0] === b.m[0]),
    );
    return explainPair([there]) && isUndone && comesWithTurn ? [there, back] : [];
  }

  for (let index = 1; index < moves.length; index++) {
    const lost = lostSliceRotations(moves[index - 1]!, moves[index]!);
    if (lost.length === 0) continue;
    events.push(...lost);
    events.sort((a, b) => a.tMs - b.tMs);
  }
  return trackOf(events);
}

/** A rotation counts from its beginning. */
export const orientationAtTime = (track: RotationTrack | undefined, initialRotation: string, tMs: number): Quaternion =>
  (track?.events ?? [])
    .filter((event) => beginningOf(event) <= tMs)
    .reduce((held, { token }) => multiplyQuat(held, inverseRotationQuat(token)), inverseRotationQuat(initialRotation));
