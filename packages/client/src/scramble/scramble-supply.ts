/**
 * What fills a scramble slot: the first of its sources that the settings ask for.
 *
 * The queue on the timer screen knows slots and their order; the supply knows sources. A scramble that is at
 * hand is answered at once and not by a promise, so the strip never says "Generating" in between.
 */

import { createRandomId } from '../base/timer-environment.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { type DifficultySpec, difficultySpecKey } from '../difficulty/generated-difficulty.ts';
import { isSingleCaseTrainerEvent } from '../puzzles/training/trainer-case.ts';
import type { SeedTicket } from '../records/settings/sync-seed.ts';
import type { TimerSettings } from '../records/settings/timer-settings.ts';
import type { ScrambleSourceKind } from '../records/timer-records.ts';
import type { DrillRequest } from '../trainers/drill-scramble.ts';
import {
  createTimerSourceInstance,
  nextManualScramble,
  parseManualScrambles,
  reviseTimerSourceInstance,
  type TimerSourceInstance,
  timerSourceInstanceKey,
} from './manual-scrambles.ts';
import { createScrambleGenerator, type ScrambleGenerator } from './random/scramble-generator.ts';
import { createSpecial222Pool, type Special222Pool } from './random/special-222-pool.ts';
import {
  type ScrambleFailure,
  type ScrambleResult,
  scrambleFailure,
  withGenerationTimeout,
} from './scramble-providers.ts';
import type { ScrambleSlot, ScrambleSlotFailure, ScrambleSlotPatch } from './scramble-slots.ts';
import type { DifficultyOutcome, OfficialScramble, OptimalBaseSource, ScrambleSources } from './scramble-sources.ts';
import {
  drillKey,
  hasSpecial222Type,
  identifyScrambleWishes,
  resolveScrambleWishes,
  type ScrambleWishes,
  scrambleRequestFor,
} from './scramble-wishes.ts';

export interface SlotFill {
  /** As it stood before this fill, with the failure of the last one. */
  readonly slot: ScrambleSlot;
  /** Aborts when another slot is wanted. */
  readonly signal: AbortSignal;
  /** Writes on the slot while it is still loading. */
  readonly note: (patch: ScrambleSlotPatch) => void;
}

/** What the slot becomes; with nothing it stays loading. The promise never fails. */
export type SlotAnswer = ScrambleSlotPatch | undefined | Promise<ScrambleSlotPatch | undefined>;

/** How the recorded source of an optimal scramble begins. */
export const OPTIMAL_IDENTITY = 'random|333|optimal';

/**
 * `known` carries what the source can tell beyond the moves, such as a case or a snapshot; a
 * source with nothing to add leaves those keys out altogether.
 */
const ready = (scramble: string, known: ScrambleSlotPatch = {}): ScrambleSlotPatch => ({
  availability: 'ready',
  scramble,
  ...known,
});
const failed = (failure: ScrambleSlotFailure): ScrambleSlotPatch => ({ availability: 'error', failure });

/**
 * Only `unsupported-event` makes the slot `unsupported`. Every other code, `empty-result` for one,
 * gives `error`, and `retryable` is handed on as it came.
 */
const notGenerated = ({ code, retryable }: Pick<ScrambleFailure, 'code' | 'retryable'>): ScrambleSlotPatch => ({
  availability: code === 'unsupported-event' ? 'unsupported' : 'error',
  failure: { kind: 'generation', code, retryable },
});
/** How long a slot waits for a pool. The pool works on, so that a retry may find its scramble ready. */
const POOL_PATIENCE_MS = 12_000;

/**
 * Shared answer for sources that reject or run out of time. Its kind is `generation`, so a later
 * fill that finds it on the slot does not restart the difficulty source, which asks for kind
 * `trainer`.
 */
const generationFailed = notGenerated({ code: 'generation-failed', retryable: true });

function patchOfResult(result: ScrambleResult): ScrambleSlotPatch {
  if (!result.ok) return notGenerated(result);
  // A case is named only for a generated result of a single-case trainer event; for the rest the
  // `caseId` key is absent.
  const isCase = result.kind === 'generated' && isSingleCaseTrainerEvent(result.event);
  return ready(result.scramble, isCase ? { caseId: result.metadata?.caseId } : {});
}

function patchOfOutcome(outcome: DifficultyOutcome, identity: string): ScrambleSlotPatch {
  if (outcome.kind === 'ready')
    return ready(outcome.scramble, { trainerMeta: outcome.context, sourceSnapshot: { kind: 'random', identity } });
  // Only the reason `error` counts as an error; any other reason means that the source has nothing
  // to give, and the slot is `empty`. The kind `trainer` matters later: the next fill of this slot
  // reads it to decide whether to call `difficulty.retry`.
  const { reason } = outcome;
  return { availability: reason === 'error' ? 'error' : 'empty', failure: { kind: 'trainer', reason } };
}

/**
 * Nothing served is an answer too and gives `real-empty`. A rejected request does not come through
 * here: `fromOfficialPool` turns it into `real-exhausted`.
 */
function patchOfOfficial(served: OfficialScramble | undefined): ScrambleSlotPatch {
  if (!served) return { availability: 'empty', failure: { kind: 'real-empty' } };
  const { record, slotId } = served;
  return ready(record.scramble, { currentReal: record, sourceSnapshot: { kind: 'wca', identity: slotId } });
}

/**
 * Turns a slot into an answer in two steps: the settings are resolved into wishes, then the wishes
 * choose one source. Failures come back as patches, and the failure left on a slot tells the next
 * fill which source to wake with `retry`. Between fills the class itself keeps only the state of
 * the manual list.
 */
export class ScrambleSupply {
  readonly sources: ScrambleSources;
  private readonly settings: () => TimerSettings;
  private readonly generator: ScrambleGenerator;
  private readonly special222: Special222Pool;
  /**
   * Made when the manual source is first identified and revised with the current text at each
   * later identification; it serves the identity, while the scrambles are parsed from the
   * settings.
   */
  private manualList: TimerSourceInstance | undefined;
  /**
   * Where the next manual scramble is read from. It moves on with each fill and goes back to 0
   * only in `startOver`, not when the text is edited.
   */
  private manualCursor = 0;

  /**
   * `settings` is a function and is called anew for each question, so a change of settings counts
   * from the next fill without a new supply.
   */
  constructor(
    settings: () => TimerSettings,
    sources: ScrambleSources,
    generator = createScrambleGenerator(),
    special222 = createSpecial222Pool(),
  ) {
    this.settings = settings;
    this.sources = sources;
    this.generator = generator;
    this.special222 = special222;
  }

  wishesFor(source: ScrambleSourceKind, event: TimerEventId): ScrambleWishes {
    return resolveScrambleWishes(source, event, this.settings(), this.sources);
  }

  identifyScrambleSource(source: ScrambleSourceKind, event: TimerEventId): string {
    if (source !== 'manual') return identifyScrambleWishes(this.wishesFor(source, event), this.sources);
    const text = this.settings().manualScrambles;
    // The random id is drawn once for each supply. Drawing it at every call would change the key
    // each time, even with the text untouched.
    this.manualList ??= createTimerSourceInstance(createRandomId(), text);
    this.manualList = reviseTimerSourceInstance(this.manualList, text);
    return timerSourceInstanceKey(event, this.manualList);
  }

  /**
   * The order decides where wishes overlap. A ticket may come with a drill, and must be seen
   * before `fromPlainSource`, which would make that drill without the seed. An optimal key may
   * come with a drill or a difficulty, which then only shape the base state of the optimal
   * scramble.
   */
  fillScrambleSlot(fill: SlotFill): SlotAnswer {
    const wishes = this.wishesFor(fill.slot.source, fill.slot.event);
    if (wishes.source === 'manual') return this.fromManualList(wishes.settings);
    if (wishes.ticket) return this.fillSeededOrRandomSlot(fill, wishes);
    // Leaves the slot loading until the account is known; going on from here would fill it with a
    // scramble that is not optimal.
    if (wishes.optimalAwaitingAuth) return undefined;
    if (wishes.optimalQueueKey) return this.fromOptimalStream(fill, wishes);
    return this.fromPlainSource(fill, wishes);
  }

  /** A new history begins, and the manual list with its first line. */
  startOver(): void {
    this.manualCursor = 0;
    this.sources.official.cancelSource();
  }

  /** The costly sources work ahead for these wishes, and rest without any. */
  workAhead(wishes: ScrambleWishes | undefined): void {
    // The base source is built just as in `fromOptimalStream`, with the same key for the same
    // wishes. Wishes with an empty key pass `undefined`, as no wishes do.
    this.sources.optimal.prefetch(wishes?.optimalQueueKey ? this.createOptimalBaseSource(wishes) : undefined);
    this.sources.difficulty.prefetch(wishes?.difficulty);
  }

  private fromManualList({ manualScrambles }: TimerSettings): ScrambleSlotPatch {
    const { scramble, cursor } = nextManualScramble(parseManualScrambles(manualScrambles), this.manualCursor);
    this.manualCursor = cursor;
    return ready(scramble);
  }

  /**
   * A drill goes before the official pool because it can be active for a `wca` source as well.
   * What none of the first three claims ends at the seeded or random source.
   */
  private fromPlainSource(fill: SlotFill, wishes: ScrambleWishes): SlotAnswer {
    if (wishes.drill) return this.fromDrill(wishes, wishes.drill);
    if (wishes.difficulty) return this.fromDifficulty(fill, wishes.difficulty);
    if (wishes.isOfficial) return this.fromOfficialPool(fill, wishes);
    return this.fillSeededOrRandomSlot(fill, wishes);
  }

  private fillSeededOrRandomSlot(fill: SlotFill, wishes: ScrambleWishes): SlotAnswer {
    return wishes.ticket ? this.fromSeed(fill, wishes, wishes.ticket) : this.fromRandom(fill, wishes);
  }

  private fromSeed({ slot, signal, note }: SlotFill, wishes: ScrambleWishes, ticket: SeedTicket): SlotAnswer {
    // A request already on the slot wins over a new ticket. If the slot failed with index 7, the
    // retry asks for index 7 again, and with the options of that time, so no place in the seed's
    // row is skipped.
    const seedRequest = slot.seedRequest ?? { ticket, ...scrambleRequestFor(wishes), drill: wishes.drill };
    // Noted before the work starts, so that the slot holds its request even if the promise below
    // fails.
    note({ seedRequest });
    return this.sources.seeded.next(seedRequest, signal).then(
      ({ scramble, caseId }) => ready(scramble, { caseId }),
      () => generationFailed,
    );
  }

  private fromOptimalStream(fill: SlotFill, wishes: ScrambleWishes): SlotAnswer {
    const { slot, signal } = fill;
    const { optimal, difficulty } = this.sources;
    // The difficulty source is woken only after a failure of its own kind, the optimal source
    // after any failure.
    if (slot.failure?.kind === 'trainer' && wishes.difficulty) difficulty.retry(wishes.difficulty);
    if (slot.failure) optimal.retry();
    // What is recorded leaves out the account, unlike the queue key. A drill of type `pll` and id
    // `T` gives `random|333|optimal|drill:pll:T`.
    let identity = OPTIMAL_IDENTITY;
    if (wishes.drill) identity += `|drill:${drillKey(wishes.drill)}`;
    if (wishes.difficulty) identity += `|difficulty:${difficultySpecKey(wishes.difficulty)}`;
    // Only a rejection leads to the replacement. An outcome that arrives without a scramble keeps
    // its reason and goes on the slot, and no outcome at all leaves it loading.
    return optimal.next(this.createOptimalBaseSource(wishes), signal).then(
      (outcome) => outcome && patchOfOutcome(outcome, identity),
      () => this.inPlaceOfOptimal(fill, wishes),
    );
  }

  /** The timer is never kept waiting by the network: the same kind of state in more moves, and the next slot asks again. */
  private async inPlaceOfOptimal(fill: SlotFill, wishes: ScrambleWishes) {
    this.sources.optimal.retry();
    // With the key emptied, the identity has no `|optimal:` part and names the source that really
    // made the scramble.
    const identity = identifyScrambleWishes({ ...wishes, optimalQueueKey: '' }, this.sources);
    const patch = await this.fromPlainSource(fill, wishes);
    // A failed patch, or none, is passed on unmarked: `nonOptimal` belongs to a scramble that is
    // there.
    if (patch?.availability !== 'ready') return patch;
    // The patch is spread after the default snapshot, so a drill or difficulty keeps its own; a
    // plain random patch has none and takes the identity from above.
    return { sourceSnapshot: { kind: 'random', identity }, ...patch, nonOptimal: true } as const;
  }

  private createOptimalBaseSource({
    optimalQueueKey,
    drill,
    difficulty,
    event,
    settings,
  }: ScrambleWishes): OptimalBaseSource {
    // Makes the state that an optimal scramble is wanted for: from the drill if there is one, else
    // from the difficulty, else at random. Having no state is reported by throwing, except for a
    // difficulty outcome, which can carry its own reason.
    const generateBase = async (signal: AbortSignal): Promise<DifficultyOutcome> => {
      if (drill) {
        const scramble = await this.sources.drills.generate(drill, settings.cnMode);
        if (!scramble) throw new Error('could not generate optimal drill base state');
        return { kind: 'ready', scramble };
      }
      const made = await (difficulty
        ? this.sources.difficulty.next(difficulty, signal)
        : this.generator.generate({ event }, signal));
      // Asked before the check for an empty result, so that an aborted call is reported as aborted
      // and not as idle.
      if (signal.aborted) throw new Error('optimal 3x3 generation aborted');
      if (!made) throw new Error('random difficulty base state became idle');
      // Only results of the generator have `ok`. A difficulty outcome is therefore returned whole
      // here, ready or not, with its context or reason.
      if (!('ok' in made)) return made;
      if (!made.ok || made.kind === 'manual') throw new Error('could not generate optimal 3x3 base state');
      return { kind: 'ready', scramble: made.scramble };
    };
    return { key: optimalQueueKey, generateBase };
  }

  private fromDrill({ event, settings }: ScrambleWishes, drill: DrillRequest): SlotAnswer {
    // The case counts only in the drill's own event: drill `pll:T` gives `caseId` `T` in event
    // `pll` and none in `333`. The identity names event and drill in both.
    const known: ScrambleSlotPatch = {
      caseId: event === drill.type ? drill.id : undefined,
      sourceSnapshot: { kind: 'random', identity: `drill|${event}|${drillKey(drill)}` },
    };
    // An empty scramble is final and not retryable, whereas a rejection may be tried again.
    return this.sources.drills.generate(drill, settings.cnMode).then(
      (scramble) => (scramble ? ready(scramble, known) : notGenerated({ code: 'generation-failed', retryable: false })),
      () => generationFailed,
    );
  }

  private fromDifficulty({ slot, signal }: SlotFill, spec: DifficultySpec): SlotAnswer {
    const { difficulty } = this.sources;
    // The rejection handler below answers with kind `trainer` for the sake of this test: the next
    // fill of the slot finds it and calls `retry`.
    if (slot.failure?.kind === 'trainer') difficulty.retry(spec);
    const identity = `random|${slot.event}|difficulty:${difficultySpecKey(spec)}`;
    return difficulty.next(spec, signal).then(
      (outcome) => outcome && patchOfOutcome(outcome, identity),
      () => failed({ kind: 'trainer', reason: 'error' }),
    );
  }

  private fromOfficialPool({ signal }: SlotFill, { event, settings }: ScrambleWishes): SlotAnswer {
    const { official } = this.sources;
    // `take` answers without a promise; only when it has nothing does the slot wait for `next`.
    const atHand = official.take(event, settings);
    if (atHand) return patchOfOfficial(atHand);
    return official.next(event, settings, signal).then(patchOfOfficial, () => failed({ kind: 'real-exhausted' }));
  }

  private fromRandom({ signal }: SlotFill, wishes: ScrambleWishes): SlotAnswer {
    const { event, settings, bySteps } = wishes;
    // An empty string from a pool becomes a failure, since a slot must not be `ready` without a
    // scramble.
    const fromPool = (scramble: string) =>
      scramble ? ready(scramble) : notGenerated(scrambleFailure(event, 'empty-result'));
    // `resolveScrambleWishes` asks for steps only without a ticket and without a special 2x2x2
    // type, so this branch never takes a slot from the one below.
    if (bySteps)
      return withGenerationTimeout(
        this.sources.bySteps.next(bySteps, settings.scramble222Mode, signal),
        POOL_PATIENCE_MS,
      ).then(fromPool, () => generationFailed);
    if (hasSpecial222Type(event, settings)) {
      const atHand = this.special222.take(settings.scramble222Type);
      return atHand
        ? ready(atHand)
        : withGenerationTimeout(
            this.special222.nextSpecial222Scramble(settings.scramble222Type, signal),
            POOL_PATIENCE_MS,
          ).then(fromPool, () => generationFailed);
    }
    const request = scrambleRequestFor(wishes);
    const atHand = this.generator.take(request);
    return atHand ? patchOfResult(atHand) : this.generator.next(request, signal).then(patchOfResult);
  }
}
