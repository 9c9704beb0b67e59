/** The turns of the whole cube during a solve, and which of them belong to a stretch of time. */
import {
  IDENTITY_QUAT,
  multiplyQuat,
  normalizeQuat,
  type Quaternion,
  rotationTokenQuat,
} from '../../puzzles/cube/quaternions.ts';

export interface RotationEvent {
  /** When the cube began to leave its orientation. */
  readonly startMs?: number;
  /** When it reached the new one. */
  readonly tMs: number;
  /** In the cube's own axes; "?" when the change is no turn about one of them. */
  readonly token: string;
  readonly angleRad: number;
  /** It came with the turn of a face, and the two are one wide turn. */
  readonly wide?: true;
  /** The rotation that it is in that wide turn. */
  readonly wideToken?: string;
  /** The recorded move that it came with. */
  readonly wideEndIdx?: number;
}

export interface RotationTrack {
  /** By `tMs`. */
  readonly events: readonly RotationEvent[];
  /** Measured from the solving position: its times and directions can be trusted. */
  readonly frame?: 'scramble';
}

/** The sensor and the faces report with different delays. */
export const WINDOW_MARGIN_MS = 250;
/** A rotation that took longer has drifted, and its start says nothing. */
const LONGEST_ROTATION_MS = 1200;

export const eventStartMs = ({ startMs, tMs }: RotationEvent): number =>
  startMs !== undefined && tMs - startMs <= LONGEST_ROTATION_MS ? startMs : tMs;

/** The quarters are negative for a token with a prime. Nothing for a word that is no rotation. */
export function readRotation(token: string): { axis: string; quarters: number } | undefined {
  const [, axis, double, prime] = /^([xyz])(2?)('?)$/.exec(token) ?? [];
  return axis ? { axis, quarters: (double ? 2 : 1) * (prime ? -1 : 1) } : undefined;
}

/** A measured track tells how the centres went, which is against the rotation that a slice's pair of turns adds. */
export const senseOf = ({ frame }: RotationTrack): 1 | -1 => (frame === 'scramble' ? -1 : 1);

/** The places of the events near the stretch that could be, or contain, the rotation of a slice. */
export function rotationEventsInWindow(
  track: RotationTrack,
  fromMs: number,
  toMs: number,
  rotation?: string,
): number[] {
  const wanted = rotation === undefined ? undefined : readRotation(rotation);
  const covers = (token: string): boolean => {
    const seen = readRotation(token);
    return !!seen && seen.axis === wanted?.axis && seen.quarters / (wanted.quarters * senseOf(track)) >= 1;
  };
  return track.events.flatMap((event, index) => {
    const isNear = event.tMs >= fromMs - WINDOW_MARGIN_MS && eventStartMs(event) <= toMs + WINDOW_MARGIN_MS;
    return isNear && !event.wide && (rotation === undefined || covers(event.token)) ? index : [];
  });
}

export const composeRotationsUntil = (
  events: readonly Pick<RotationEvent, 'tMs' | 'token'>[],
  timeMs: number,
): Quaternion =>
  events
    .flatMap(({ tMs, token }) => (tMs <= timeMs && rotationTokenQuat(token)) || [])
    .reduce((sum, rotation) => normalizeQuat(multiplyQuat(sum, rotation)), IDENTITY_QUAT);
