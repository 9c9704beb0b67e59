/**
 * The records that the timer keeps about its user: one document of sessions, solves and settings.
 *
 * Fields stand in the order in which they are stored. What may be stored is checked in `timer-document.ts`.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { TimerSettings } from './settings/timer-settings.ts';

export type Penalty = 'ok' | '+2' | 'DNF' | 'DNS';

/** Split times of a solve, in ms from its start. */
export interface SolveStages {
  cross?: number;
  f2l?: number;
  oll?: number;
  pll: number;
}

/** What a person chooses from, in the order of the menu. */
export const scrambleSourceKinds = ['wca', 'random', 'manual'] as const;
export type ScrambleSourceKind = (typeof scrambleSourceKinds)[number];

export interface ScrambleSourceSnapshot {
  kind: ScrambleSourceKind;
  identity: string;
}

/** A smart cube's turn and when it came, in ms from the start. */
export interface MoveRecord {
  m: string;
  ts: number;
}

export interface StageSegments {
  crossDoneMs: number | null;
  f2lDoneMs: number | null;
  ollDoneMs: number | null;
  solvedMs: number | null;
  crossMs: number | null;
  f2lMs: number | null;
  ollMs: number | null;
  pllMs: number | null;
  crossHtm: number | null;
  f2lHtm: number | null;
  ollHtm: number | null;
  pllHtm: number | null;
  crossEndIdx?: number | null;
  f2lEndIdx?: number | null;
  ollEndIdx?: number | null;
  solvedEndIdx?: number | null;
  crossSide: string | null;
  ollCase: string | null;
  pllCase: string | null;
}

export interface SolveRecord {
  id: string;
  /** Measured, without the penalty; fewest moves: the move count times 1000. */
  timeMs: number;
  penalty: Penalty;
  scramble: string;
  event: TimerEventId;
  /** When it was solved, in ms since the epoch: lists are sorted by it. */
  ts: number;
  comment?: string;
  stages?: SolveStages;
  bld?: { memoMs: number };
  mbld?: { solved: number; attempted: number };
  caseId?: string;
  scrambleSource?: ScrambleSourceSnapshot;
  moves?: MoveRecord[];
  inspectionMs?: number;
  device?: { model: string; name: string };
  stageSegments?: StageSegments;
  /** The encoded orientation track. */
  gyro?: string;
  reconstruction?: string[];
  reconOk?: boolean | undefined;
  tags?: string[];
}

export interface TimerSession {
  id: string;
  name: string;
  createdTs: number;
  event?: TimerEventId;
}

/** Oldest first. A list is replaced, never changed: the store and the statistics know lists again by identity. */
export type SolveList = readonly SolveRecord[];

export type SolvesByEvent = Partial<Record<TimerEventId, SolveList>>;

export interface TimerDatabase {
  version: 3;
  sessions: TimerSession[];
  activeSessionId: string;
  dataBySession: Record<string, SolvesByEvent>;
}

export interface TimerData {
  schemaVersion: 2;
  database: TimerDatabase;
  settings: TimerSettings;
}

type JudgedTime = Pick<SolveRecord, 'timeMs' | 'penalty'>;

export const PLUS_TWO_MS = 2000;

/** A DNF or DNS that was typed in has no time, and would count as the best there can be. */
export const canTakePenalty = ({ timeMs, penalty }: JudgedTime, next: Penalty): boolean =>
  timeMs > 0 || next === penalty || next === 'DNF' || next === 'DNS';

/** The time of an attempt whatever became of it. */
export const timeWithPlusTwoMs = ({ timeMs, penalty }: JudgedTime): number =>
  penalty === '+2' ? timeMs + PLUS_TWO_MS : timeMs;

/** The time that counts: with its penalty, and endless where there is no result. */
export const effectiveTimeMs = (solve: JudgedTime): number =>
  solve.penalty === 'DNF' || solve.penalty === 'DNS' ? Number.POSITIVE_INFINITY : timeWithPlusTwoMs(solve);
