/**
 * What one stored solve or session must look like.
 *
 * A check answers with a fresh copy that holds the known fields in their stored order, or with nothing on the first
 * fault: half a solve is never repaired, since nobody could tell later what was lost.
 */

import { isBoolean, isFiniteNumber, isRecord, isText, isWholeNumberIn } from '../base/value-checks.ts';
import { isTimerEventId, type TimerEventId } from '../catalogue/timer-events.ts';
import {
  type Penalty,
  type SolveRecord,
  type StageSegments,
  scrambleSourceKinds,
  type TimerSession,
} from './timer-records.ts';

/** The latest moment that a date can hold. */
export const MAX_TIMESTAMP_MS = 8.64e15;

/** Ids are keys of records, where these names already mean something. */
export const reservedRecordIds: ReadonlySet<string> = new Set(['__proto__', 'constructor', 'prototype']);

export const isNonNegativeNumber = (value: unknown): value is number => isFiniteNumber(value) && value >= 0;
export const isTimestamp = (value: unknown): value is number => isNonNegativeNumber(value) && value <= MAX_TIMESTAMP_MS;
export const isRecordId = (value: unknown): value is string =>
  isText(value) && value.length > 0 && value.length <= 512 && !reservedRecordIds.has(value);
export const isPenalty = (value: unknown): value is Penalty =>
  value === 'ok' || value === '+2' || value === 'DNF' || value === 'DNS';

const isCount = (value: unknown): value is number => isWholeNumberIn(value, 0);
const isTextList = (value: unknown): value is string[] => Array.isArray(value) && value.every(isText);

/** `null` stays `null`; a value that is neither that nor valid gives `undefined`. */
const nullable =
  <Value>(isValid: (value: unknown) => value is Value) =>
  (value: unknown): Value | null | undefined =>
    value === null || isValid(value) ? value : undefined;

export const readNullableMs = nullable(isNonNegativeNumber);
export const readNullableCount = nullable(isCount);
export const readNullableText = nullable(isText);

/** name, reader, whether it may be absent */
const segmentFields = [
  ...['crossDoneMs', 'f2lDoneMs', 'ollDoneMs', 'solvedMs'].map((name) => [name, readNullableMs, false] as const),
  ...['crossMs', 'f2lMs', 'ollMs', 'pllMs'].map((name) => [name, readNullableMs, false] as const),
  ...['crossHtm', 'f2lHtm', 'ollHtm', 'pllHtm'].map((name) => [name, readNullableCount, false] as const),
  ...['crossEndIdx', 'f2lEndIdx', 'ollEndIdx', 'solvedEndIdx'].map((name) => [name, readNullableCount, true] as const),
  ...['crossSide', 'ollCase', 'pllCase'].map((name) => [name, readNullableText, false] as const),
];

export function validateStageSegments(value: unknown): StageSegments | undefined {
  if (!isRecord(value)) return undefined;
  const segments: Record<string, unknown> = {};
  for (const [name, read, mayBeAbsent] of segmentFields) {
    if (mayBeAbsent && value[name] === undefined) continue;
    const field = read(value[name]);
    if (field === undefined) return undefined;
    segments[name] = field;
  }
  return segments as unknown as StageSegments;
}

function cleanStages(value: unknown): SolveRecord['stages'] {
  if (!isRecord(value) || !isNonNegativeNumber(value.pll)) return undefined;
  const stages: Record<string, number> = {};
  for (const name of ['cross', 'f2l', 'oll', 'pll']) {
    const ms = value[name];
    if (ms === undefined) continue;
    if (!isNonNegativeNumber(ms)) return undefined;
    stages[name] = ms;
  }
  return stages as unknown as SolveRecord['stages'];
}

const MAX_IDENTITY_LENGTH = 1024;

/** A source's identity as a solve can store it: a long one ends in a checksum of the whole, which tells it from others. */
export function boundedIdentity(identity: string): string {
  if (identity.length <= MAX_IDENTITY_LENGTH) return identity;
  let sum = 0x811c9dc5;
  for (let at = 0; at < identity.length; at++) sum = Math.imul(sum ^ identity.charCodeAt(at), 0x01000193);
  const ending = `#${(sum >>> 0).toString(16)}`;
  return identity.slice(0, MAX_IDENTITY_LENGTH - ending.length) + ending;
}

function cleanScrambleSource(value: unknown): SolveRecord['scrambleSource'] {
  if (!isRecord(value)) return undefined;
  const { kind, identity } = value;
  const known = scrambleSourceKinds.find((each) => each === kind);
  return known && isText(identity) && identity.length >= 1 && identity.length <= MAX_IDENTITY_LENGTH
    ? { kind: known, identity }
    : undefined;
}

function cleanMoves(value: unknown): SolveRecord['moves'] {
  if (!Array.isArray(value)) return undefined;
  const moves = [];
  for (const move of value) {
    if (!isRecord(move) || !isText(move.m) || move.m === '' || !isNonNegativeNumber(move.ts)) return undefined;
    moves.push({ m: move.m, ts: move.ts });
  }
  return moves;
}

const textOnly = (value: unknown) => (isText(value) ? value : undefined);
const textList = (value: unknown) => (isTextList(value) ? [...value] : undefined);

type OptionalField = Exclude<keyof SolveRecord, 'id' | 'timeMs' | 'penalty' | 'scramble' | 'event' | 'ts'>;

/** In stored order; a cleaner answers with nothing when the value breaks the field's rule. */
const optionalFields: readonly (readonly [OptionalField, (value: unknown, timeMs: number) => unknown])[] = [
  ['comment', textOnly],
  ['stages', cleanStages],
  [
    'bld',
    (value, timeMs) =>
      isRecord(value) && isNonNegativeNumber(value.memoMs) && value.memoMs <= timeMs
        ? { memoMs: value.memoMs }
        : undefined,
  ],
  [
    'mbld',
    (value) =>
      isRecord(value) && isWholeNumberIn(value.attempted, 1) && isWholeNumberIn(value.solved, 0, value.attempted)
        ? { solved: value.solved, attempted: value.attempted }
        : undefined,
  ],
  ['caseId', textOnly],
  ['scrambleSource', cleanScrambleSource],
  ['moves', cleanMoves],
  ['inspectionMs', (value) => (isNonNegativeNumber(value) ? value : undefined)],
  [
    'device',
    (value) =>
      isRecord(value) && isText(value.model) && isText(value.name)
        ? { model: value.model, name: value.name }
        : undefined,
  ],
  ['stageSegments', validateStageSegments],
  ['gyro', textOnly],
  ['reconstruction', textList],
  ['reconOk', (value) => (isBoolean(value) ? value : undefined)],
  ['tags', textList],
];

/** They passed the check and are frozen, so they need no other. */
const salvagedSolves = new WeakSet<object>();

export function validateSolveRecord(value: unknown, event: TimerEventId): SolveRecord | undefined {
  if (!isRecord(value) || value.event !== event) return undefined;
  if (salvagedSolves.has(value)) return value as unknown as SolveRecord;
  const { id, timeMs, penalty, scramble, ts } = value;
  if (!isRecordId(id) || !isNonNegativeNumber(timeMs) || !isPenalty(penalty)) return undefined;
  if (!isText(scramble) || !isTimestamp(ts)) return undefined;
  const solve: SolveRecord = { id, timeMs, penalty, scramble, event, ts };
  for (const [name, clean] of optionalFields) {
    const stored = value[name];
    if (stored === undefined) continue;
    const field = clean(stored, timeMs);
    if (field === undefined) return undefined;
    (solve as unknown as Record<string, unknown>)[name] = field;
  }
  return solve;
}

/**
 * The one exception, for a solve that is not stored yet and would otherwise be lost whole: it goes without the optional
 * fields that fail, which are named.
 */
export function salvageSolveRecord(value: unknown): { solve: SolveRecord; dropped: string[] } | undefined {
  if (!isRecord(value) || !isTimerEventId(value.event)) return undefined;
  const dropped = optionalFields
    .filter(([name, clean]) => value[name] !== undefined && clean(value[name], Number(value.timeMs)) === undefined)
    .map(([name]) => name);
  const rest = { ...value };
  for (const name of dropped) delete rest[name];
  const solve = validateSolveRecord(rest, value.event);
  if (!solve) return undefined;
  salvagedSolves.add(Object.freeze(solve));
  return { solve, dropped };
}

export function validateTimerSession(value: unknown): TimerSession | undefined {
  if (!isRecord(value)) return undefined;
  const { id, name, createdTs, event } = value;
  if (!isRecordId(id) || !isText(name) || name === '' || !isTimestamp(createdTs)) return undefined;
  if (event === undefined) return { id, name, createdTs };
  return isTimerEventId(event) ? { id, name, createdTs, event } : undefined;
}
