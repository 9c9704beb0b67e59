/**
 * A whole solve in the query of a link: JSON with keys of one letter, in base64 for addresses.
 *
 * The moves are timed from the first, but the orientation track and the result from the start. So a solve whose first
 * move came later says how much in `o`; a reader that does not know that key still reads the rest.
 */
import { isRecord } from '../../base/value-checks.ts';
import { isNonNegativeNumber } from '../../records/solve-checks.ts';
import type { MoveRecord, SolveList, SolveRecord } from '../../records/timer-records.ts';
import { base64OfBytes, bytesOfBase64 } from '../base64.ts';
import { MAX_REPLAY_MS, shareableSolve, validateReplaySolve } from './replay-checks.ts';

export interface DecodedReplay extends Pick<SolveRecord, 'event' | 'scramble' | 'gyro' | 'device' | 'reconstruction'> {
  readonly moves: MoveRecord[];
  readonly totalMs: number;
}

const MAX_PAYLOAD_LENGTH = 1_000_000;

const timedFromFirst = (moves: readonly MoveRecord[] = []): [string, number][] =>
  moves.map(({ m, ts }) => [m, Math.round(ts - moves[0]!.ts)]);

export function encodeReplayPayload(solve: SolveRecord): string {
  const { event, scramble, moves, timeMs, gyro, device, reconstruction } = shareableSolve(solve);
  const json = JSON.stringify({
    ...{ e: event, s: scramble, m: timedFromFirst(moves), t: Math.round(timeMs) },
    ...{ g: gyro, d: device && [device.model, device.name], r: reconstruction },
    o: Math.round(moves?.[0]?.ts ?? 0) || undefined,
  });
  return base64OfBytes(new TextEncoder().encode(json)).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');
}

export function buildReplayUrl(solve: SolveRecord, pageUrl: string): string {
  const { origin, pathname } = new URL(pageUrl);
  return `${origin}${pathname}?replay=${encodeReplayPayload(solve)}`;
}

function readJson(text: string): unknown {
  const bytes = bytesOfBase64(text.replaceAll('-', '+').replaceAll('_', '/'));
  try {
    return bytes && JSON.parse(new TextDecoder().decode(bytes));
  } catch {
    return undefined; // no JSON, so no replay
  }
}

/** What is no pair becomes what no check lets through. */
const named = (pair: unknown, first: string, second: string) =>
  Array.isArray(pair) && pair.length === 2 ? { [first]: pair[0], [second]: pair[1] } : null;

export function decodeReplayPayload(text: string): DecodedReplay | undefined {
  const payload = text.length <= MAX_PAYLOAD_LENGTH && readJson(text);
  if (!isRecord(payload) || !Array.isArray(payload.m)) return undefined;
  const { e, s, m, t, g, d, r, o = 0 } = payload;
  const solve = validateReplaySolve({
    ...{ id: 'replay', penalty: 'ok', ts: 0, event: e, scramble: s, timeMs: t, gyro: g, reconstruction: r },
    moves: m.map((move) => named(move, 'm', 'ts')),
    device: d === undefined ? undefined : named(d, 'model', 'name'),
  });
  if (!solve || !isNonNegativeNumber(o) || o > MAX_REPLAY_MS) return undefined;
  const { id: _id, penalty: _penalty, ts: _ts, timeMs, moves = [], ...fields } = solve;
  return { ...fields, moves: moves.map(({ m, ts }) => ({ m, ts: ts + o })), totalMs: timeMs };
}

function isSameSolve(local: SolveRecord, { event, scramble, totalMs, moves }: DecodedReplay): boolean {
  if (local.event !== event || local.scramble !== scramble || Math.round(local.timeMs) !== Math.round(totalMs))
    return false;
  return JSON.stringify(timedFromFirst(local.moves)) === JSON.stringify(timedFromFirst(moves));
}

/** A solve to be shown and never stored. If it is one of the person's own, that one adds what the link lacks. */
export function replaySolveFromPayload(
  payload: DecodedReplay,
  localSolves: SolveList = [],
  nowMs = Date.now(),
): SolveRecord {
  const local = localSolves.find((solve) => isSameSolve(solve, payload));
  const { event, scramble, moves, totalMs } = payload;
  const { gyro = local?.gyro, device = local?.device, reconstruction = local?.reconstruction } = payload;
  return {
    ...{ id: `replay-${nowMs}`, timeMs: totalMs, penalty: 'ok', scramble, event, ts: nowMs },
    ...(moves.length > 0 && { moves }),
    ...(gyro && { gyro }),
    ...(device && { device }),
    ...(reconstruction && { reconstruction }),
  };
}
