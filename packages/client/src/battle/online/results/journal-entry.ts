/** A result of a room on its way into the player's own history and to the server. */
import { asRecord, isBoolean, isText, isWholeNumberIn } from '../../../base/value-checks.ts';
import type { AttemptKey, AttemptRecord } from '../../../recon/recording/attempt-recorder.ts';
import { validateSolveRecord } from '../../../records/solve-checks.ts';
import type { SolveRecord } from '../../../records/timer-records.ts';
import { isRoomCode, isRoomEvent, type RoomResult } from '../room/room-state.ts';

const UPLOAD_STATES = ['none', 'pending', 'rejected', 'uploaded'] as const;

export interface BattleJournalEntry {
  readonly version: 1;
  /** New whenever the result is handed in: an update or a removal applies only to the revision it knows. */
  readonly revision: string;
  record: AttemptRecord;
  localSaved: boolean;
  upload: (typeof UPLOAD_STATES)[number];
}

/** One attempt a player and round, so a later penalty replaces the solve and adds none. */
export const netResultSolveId = ({ code, playerId, round }: AttemptKey): string => `net-${code}-${playerId}-${round}`;

/** In whole milliseconds, as the room keeps it. */
export const roomResultOf = ({ timeMs, penalty }: SolveRecord): RoomResult => ({
  t: Math.round(timeMs),
  p: penalty === 'DNF' || penalty === 'DNS' ? 'dnf' : penalty,
});

/** Of a result that is handed in again only the penalty counts. */
export const withPenaltyOf = (later: AttemptRecord, first: AttemptRecord | undefined): AttemptRecord =>
  first ? { ...first, solve: { ...first.solve, penalty: later.solve.penalty } } : later;

const isName = (value: unknown): value is string => isText(value) && value !== '';

export function parseJournalEntry(value: unknown): BattleJournalEntry | undefined {
  const stored = asRecord(value);
  const { version, revision, localSaved } = stored;
  const upload = UPLOAD_STATES.find((state) => state === stored.upload);
  if (version !== 1 || !isText(revision) || !isBoolean(localSaved) || !upload) return undefined;

  const record = asRecord(stored.record);
  const { code, playerId, round, sessionId, id, ts, event, scramble } = asRecord(record.context);
  if (!isRoomEvent(event) || !isRoomCode(code) || !isWholeNumberIn(round, 1)) return undefined;
  if (!isName(playerId) || !isName(sessionId)) return undefined;
  const solve = validateSolveRecord(record.solve, event);
  if (!solve || solve.id !== id || solve.ts !== ts || solve.scramble !== scramble) return undefined;
  const context = { code, playerId, round, sessionId, id: solve.id, ts: solve.ts, event, scramble: solve.scramble };
  return { version, revision, localSaved, upload, record: { context, solve } };
}
