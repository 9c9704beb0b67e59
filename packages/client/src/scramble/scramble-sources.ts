/**
 * The sources of scrambles beside the random generator and the manual list, as the supply sees them.
 *
 * Each first says whether it has anything to do with the current settings. Every wait ends when its signal aborts.
 */

import type { ColorNeutralMode } from '../catalogue/color-neutral.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { DifficultySpec, TrainerMeta } from '../difficulty/generated-difficulty.ts';
import type { ByStepsRequest } from '../records/settings/by-steps.ts';
import type { SeedTicket } from '../records/settings/sync-seed.ts';
import type { Scramble222Mode, TimerSettings } from '../records/settings/timer-settings.ts';
import type { DrillRequest } from '../trainers/drill-scramble.ts';
import type { CompetitionScramble } from './official/official-rows.ts';
import type { ScrambleRequest } from './scramble-providers.ts';

export interface SeededScrambleRequest extends ScrambleRequest {
  ticket: SeedTicket;
  drill: DrillRequest | undefined;
}

export interface SeededScrambleResult {
  scramble: string;
  caseId?: string;
}

export interface SeededSource {
  ticket(settings: TimerSettings): SeedTicket | undefined;
  /** Answers once the seed's counter is stored beyond the ticket. */
  next(request: SeededScrambleRequest, signal: AbortSignal): Promise<SeededScrambleResult>;
}

export interface DrillSource {
  /** The case being drilled, for an event that offers drills. */
  active(event: TimerEventId): DrillRequest | undefined;
  generate(drill: DrillRequest, cnMode: ColorNeutralMode): Promise<string | undefined>;
}

export type TrainerFailureReason = 'empty' | 'rare' | 'error';

/** A scramble, with its difficulty where one was wanted; or why there is none of that difficulty. */
export type DifficultyOutcome =
  { kind: 'ready'; scramble: string; context?: TrainerMeta } | { kind: 'unavailable'; reason: TrainerFailureReason };

export interface DifficultySource {
  spec(event: TimerEventId, settings: TimerSettings): DifficultySpec | undefined;
  /** Works ahead for this spec; without one it rests. */
  prefetch(spec: DifficultySpec | undefined): void;
  /** Forgets that the spec failed. */
  retry(spec: DifficultySpec): void;
  /** Nothing when the source came to rest meanwhile. */
  next(spec: DifficultySpec, signal: AbortSignal): Promise<DifficultyOutcome | undefined>;
}

/** The states for which the server finds the shortest scrambles. */
export interface OptimalBaseSource {
  readonly key: string;
  generateBase(signal: AbortSignal): Promise<DifficultyOutcome>;
}

export interface OptimalSource {
  /** Who is signed in; `pending` until that is known. */
  account(): { readonly pending: true } | { readonly pending: false; readonly key: string } | undefined;
  prefetch(base: OptimalBaseSource | undefined): void;
  retry(): void;
  /** Fails when the server does or is late; nothing when the source came to rest meanwhile. */
  next(base: OptimalBaseSource, signal: AbortSignal): Promise<DifficultyOutcome | undefined>;
}

export interface OfficialScramble {
  readonly slotId: string;
  readonly record: CompetitionScramble;
}

export interface OfficialSource {
  readonly isAvailable: boolean;
  /** Changes whenever other scrambles would be served. */
  identity(event: TimerEventId, settings: TimerSettings): string;
  /** Whether the chosen competition is known to have no difficulty index. */
  isCompetitionUnindexed(): boolean;
  /** One that is at hand. */
  take(event: TimerEventId, settings: TimerSettings): OfficialScramble | undefined;
  /** Ends the loads under way. */
  cancelSource(): void;
  /** Nothing when it is certain that no scramble fits; fails when its attempts are used up. */
  next(event: TimerEventId, settings: TimerSettings, signal: AbortSignal): Promise<OfficialScramble | undefined>;
}

export interface ByStepsScrambleSource {
  request(event: TimerEventId, settings: TimerSettings): ByStepsRequest | undefined;
  /** The empty text when it has none. */
  next(request: ByStepsRequest, mode: Scramble222Mode, signal: AbortSignal): Promise<string>;
}

export interface ScrambleSources {
  /** Players who share a phone get neither optimal scrambles nor those of a wanted difficulty. */
  readonly isSolo: () => boolean;
  readonly seeded: SeededSource;
  readonly optimal: OptimalSource;
  readonly drills: DrillSource;
  readonly difficulty: DifficultySource;
  readonly official: OfficialSource;
  readonly bySteps: ByStepsScrambleSource;
}
