/**
 * The scrambles that the timer shows and has shown.
 *
 * A slot is one scramble with where it comes from and how far its generation is. Slots and histories are
 * never changed, only replaced, so that whoever holds one may compare it with the current one.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { TrainerMeta } from '../difficulty/generated-difficulty.ts';
import { boundedIdentity } from '../records/solve-checks.ts';
import type { ScrambleSourceKind, ScrambleSourceSnapshot } from '../records/timer-records.ts';
import type { CompetitionScramble } from './official/official-rows.ts';
import type { ScrambleFailureCode } from './scramble-providers.ts';
import type { SeededScrambleRequest } from './scramble-sources.ts';

export type ScrambleAvailability = 'loading' | 'ready' | 'error' | 'empty' | 'unsupported';

export type ScrambleSlotFailure =
  | { readonly kind: 'generation'; readonly code: ScrambleFailureCode; readonly retryable: boolean }
  | { readonly kind: 'real-empty' | 'real-exhausted' }
  | { readonly kind: 'trainer'; readonly reason: 'empty' | 'rare' | 'error' };

export interface ScrambleSlot {
  readonly id: number;
  readonly event: TimerEventId;
  readonly source: ScrambleSourceKind;
  /** What the source was when the slot was made; it belongs to the current source only while this matches. */
  readonly sourceIdentity: string;
  readonly sourceSnapshot: Readonly<ScrambleSourceSnapshot>;
  readonly scramble: string;
  readonly caseId?: string | undefined;
  /** Where an official scramble was used. */
  readonly currentReal?: CompetitionScramble | undefined;
  /** Stands in for an optimal scramble that the server did not deliver. */
  readonly nonOptimal?: boolean;
  /** How hard a scramble of a wanted difficulty is. */
  readonly trainerMeta?: TrainerMeta | undefined;
  readonly failure?: ScrambleSlotFailure;
  readonly availability: ScrambleAvailability;
  /** Once sent, so that another try asks for the same seeded scramble. */
  readonly seedRequest?: SeededScrambleRequest;
}

export type ScrambleSlotPatch = Partial<Omit<ScrambleSlot, 'id' | 'event' | 'source' | 'sourceIdentity'>>;

export interface ScrambleHistory {
  readonly list: readonly ScrambleSlot[];
  readonly idx: number;
}

export const emptyScrambleHistory: ScrambleHistory = Object.freeze({ list: Object.freeze([]), idx: -1 });

let lastSlotId = 0;

export function createScrambleSlot(event: TimerEventId, source: ScrambleSourceKind, identity: string): ScrambleSlot {
  lastSlotId++;
  return Object.freeze({
    id: lastSlotId,
    event,
    source,
    sourceIdentity: identity,
    sourceSnapshot: Object.freeze({ kind: source, identity }),
    scramble: '',
    availability: 'loading',
  });
}

function deepFreeze<Value>(value: Value): Value {
  if (typeof value === 'object' && value) Object.values(value).forEach(deepFreeze);
  return Object.freeze(value);
}

/** The very same history when no slot matches: the slot has left it, and the late answer changes nothing. */
export function updateScrambleSlot(
  history: ScrambleHistory,
  id: number,
  identity: string,
  patch: ScrambleSlotPatch,
): ScrambleHistory {
  const at = history.list.findIndex((slot) => slot.id === id && slot.sourceIdentity === identity);
  const slot = history.list[at];
  if (!slot) return history;
  // A copy, so that nothing the caller still holds can change the slot.
  const { failure, ...rest } = { ...slot, ...structuredClone(patch) };
  const hasFailed = rest.availability !== 'loading' && rest.availability !== 'ready';
  const next: ScrambleSlot = deepFreeze({ ...rest, ...(hasFailed && failure && { failure }) });
  return { list: history.list.with(at, next), idx: history.idx };
}

export function pushScrambleSlot(history: ScrambleHistory, slot: ScrambleSlot, limit = 50): ScrambleHistory {
  const list = [...history.list, slot].slice(-limit);
  return { list, idx: list.length - 1 };
}

export const previousScrambleSlot = ({ list, idx }: ScrambleHistory): ScrambleHistory | undefined =>
  idx > 0 ? { list, idx: idx - 1 } : undefined;

export const nextScrambleSlot = ({ list, idx }: ScrambleHistory): ScrambleHistory | undefined =>
  idx < list.length - 1 ? { list, idx: idx + 1 } : undefined;

export const currentScrambleSlot = ({ list, idx }: ScrambleHistory): ScrambleSlot | undefined => list[idx];

export interface StartableSlot {
  availability: string;
  /** It belongs to the event and the scramble source now chosen. */
  sourceMatches: boolean;
  emptyScrambleAllowed: boolean;
  scramble: string;
}

export const canStartWithScramble = (slot: StartableSlot): boolean =>
  slot.availability === 'ready' && slot.sourceMatches && (slot.scramble !== '' || slot.emptyScrambleAllowed);

/** What a solve records of its scramble. */
export type ScrambleSnapshot = Pick<ScrambleSlot, 'caseId' | 'event' | 'scramble'> & {
  readonly scrambleSource: Readonly<ScrambleSourceSnapshot>;
};

export const scrambleSnapshotOf = ({ caseId, event, scramble, sourceSnapshot }: ScrambleSlot): ScrambleSnapshot =>
  Object.freeze({
    ...(caseId !== undefined && { caseId }),
    event,
    scramble,
    scrambleSource: { kind: sourceSnapshot.kind, identity: boundedIdentity(sourceSnapshot.identity) },
  });

/** Keeps one fill running at a time: a new one ends the one before. */
export class ScrambleRequestGate {
  private active: AbortController | undefined;

  begin(): AbortController {
    this.cancel();
    this.active = new AbortController();
    return this.active;
  }

  get isBusy(): boolean {
    return this.active !== undefined;
  }

  finish(request: AbortController): void {
    if (this.active === request) this.active = undefined;
  }

  cancel(): void {
    this.active?.abort();
    this.active = undefined;
  }
}
