/** Who draws the scrambles of each event, and the words in which they are asked for and answered. */

import type { ColorNeutralMode } from '../catalogue/color-neutral.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { Scramble222Mode, Scramble222Type } from '../records/settings/timer-settings.ts';
import type { ScrambleSourceKind } from '../records/timer-records.ts';

/**
 * Only the event is required. The other fields are wishes for particular providers, and a provider
 * sets its own default for one that is missing: `pocketScramble` takes 'optimal' when no mode is
 * given.
 */
export interface ScrambleRequest {
  event: TimerEventId;
  cnMode?: ColorNeutralMode;
  scramble222Mode?: Scramble222Mode;
  scramble222Type?: Scramble222Type;
  /** The cases a trainer event may draw from; none or an empty list means all of them. */
  trainerCaseIds?: readonly string[];
}

export type SharedScrambleProvider =
  | ('wca-pocket' | 'quarnel-nonwca' | 'small-puzzle-random-state')
  | ('native-random-move' | 'training-state' | 'trainer-case');

/**
 * An event without a table entry is unsupported, and a blank text is an empty result. Errors and
 * timeouts alike become 'generation-failed'.
 */
export type ScrambleFailureCode = 'unsupported-event' | 'empty-result' | 'generation-failed';

/**
 * Names the case that a trainer scramble sets up and the moves that solve it.
 */
export interface ScrambleCaseMetadata {
  caseId: string;
  solutionAlg: string;
}

/** What a provider answers. */
export type ProvidedScramble = string | { scramble: string; metadata?: ScrambleCaseMetadata };

/**
 * Callers tell results apart in two steps: `ok` parts failures from successes, then `kind` parts
 * this from the manual answer. `provider` is the family named in the table below.
 */
export interface GeneratedScramble {
  ok: true;
  event: TimerEventId;
  kind: 'generated';
  provider: 'vortal' | 'timer-compound' | SharedScrambleProvider;
  scramble: string;
  metadata?: ScrambleCaseMetadata;
}

/**
 * `retryable` travels with the record, so the status shown for a failed slot can offer another try
 * without looking at the code.
 */
export interface ScrambleFailure {
  ok: false;
  event: TimerEventId;
  code: ScrambleFailureCode;
  retryable: boolean;
}

/**
 * The manual answer is a success with an empty scramble, so `ok` alone does not promise a text to
 * show.
 */
export type ScrambleResult =
  GeneratedScramble | { ok: true; event: TimerEventId; kind: 'manual'; scramble: '' } | ScrambleFailure;

/**
 * How an event gets its scrambles. The vortal id is stored apart because it can differ from the
 * timer's: `pyra` is asked for as 'pyram', and both '333bld' and '333ni' as '333bf'.
 */
export type ScrambleProviderEntry =
  | { readonly kind: 'vortal'; readonly vortalEventId: string }
  | { readonly kind: 'shared'; readonly provider: SharedScrambleProvider }
  | { readonly kind: 'compound'; readonly provider: 'timer-compound' }
  | { readonly kind: 'manual' };

const vortal = (vortalEventId: string): ScrambleProviderEntry => ({ kind: 'vortal', vortalEventId });
const shared = (provider: SharedScrambleProvider): ScrambleProviderEntry => ({ kind: 'shared', provider });
/**
 * One object serves all the compound events; which children they have is looked up by event in
 * `COMPOUND_CHILD_EVENTS`.
 */
const compound: ScrambleProviderEntry = { kind: 'compound', provider: 'timer-compound' };

/**
 * Typed as a full record, so a new timer event does not compile until it has an entry here.
 * Several events share plain 3x3x3 scrambles: '333mr', `sphere` and `cross` all ask for '333'. The
 * freeze covers the table itself, while its entries are protected by their readonly types.
 */
export const scrambleProviders: Readonly<Record<TimerEventId, ScrambleProviderEntry>> = Object.freeze({
  '333': vortal('333'),
  '222': shared('wca-pocket'),
  '444': vortal('444'),
  '555': vortal('555'),
  '666': vortal('666'),
  '777': vortal('777'),
  '333oh': vortal('333oh'),
  '333fm': vortal('333fm'),
  '333bld': vortal('333bf'),
  '333mbld': compound,
  '333ni': vortal('333bf'),
  '444bld': vortal('444bf'),
  '555bld': vortal('555bf'),
  '666bld': compound,
  '777bld': compound,
  r3: compound,
  r4: compound,
  r5: compound,
  pyra: vortal('pyram'),
  skewb: vortal('skewb'),
  sq1: vortal('sq1'),
  mega: vortal('minx'),
  clock: vortal('clock'),
  '333mr': vortal('333'),
  sphere: vortal('333'),
  magic: compound,
  mmagic: compound,
  fto: vortal('fto'),
  kilominx: shared('quarnel-nonwca'),
  gear: shared('small-puzzle-random-state'),
  ivy: shared('small-puzzle-random-state'),
  redi: vortal('redi_cube'),
  mpyram: shared('quarnel-nonwca'),
  pyraminx_duo: shared('small-puzzle-random-state'),
  superz: shared('native-random-move'),
  dogic: shared('native-random-move'),
  octahedron4: shared('native-random-move'),
  dinoskewb: shared('native-random-move'),
  cube3dino: shared('native-random-move'),
  lattice: shared('native-random-move'),
  hyperx: shared('native-random-move'),
  latticex: shared('native-random-move'),
  masterbrilic: shared('native-random-move'),
  masterftov2: shared('native-random-move'),
  quadx: shared('native-random-move'),
  dinoocta: shared('native-random-move'),
  fto5: shared('native-random-move'),
  eto: shared('native-random-move'),
  radiocrystal: shared('native-random-move'),
  cube3skewb: shared('native-random-move'),
  heliskewb: shared('native-random-move'),
  comboctahedron: shared('native-random-move'),
  circoradiolarian: shared('native-random-move'),
  icosababyface: shared('native-random-move'),
  cube3heli: shared('native-random-move'),
  cross: vortal('333'),
  f2l: shared('training-state'),
  ll: shared('trainer-case'),
  oll: shared('trainer-case'),
  pll: shared('trainer-case'),
  coll: shared('trainer-case'),
  cmll: shared('trainer-case'),
  zbll: shared('trainer-case'),
  eg1: shared('trainer-case'),
  eg2: shared('trainer-case'),
  cll: shared('training-state'),
  ell: shared('training-state'),
  eocp: shared('training-state'),
  '2gll': shared('training-state'),
  ollcp: shared('training-state'),
  zzll: shared('training-state'),
  zbls: shared('training-state'),
  lse: shared('training-state'),
  l10p: shared('training-state'),
  custom: { kind: 'manual' },
});

/**
 * Accepts any string, such as an event name from stored data. The own-property check matters: a
 * plain lookup of 'constructor' or 'toString' would find a member inherited from
 * `Object.prototype` and return it as an entry.
 */
export const getScrambleProvider = (event: string): ScrambleProviderEntry | undefined =>
  Object.hasOwn(scrambleProviders, event) ? scrambleProviders[event as TimerEventId] : undefined;

/** Only a missing generator is not worth another try. */
export const scrambleFailure = (event: TimerEventId, code: ScrambleFailureCode): ScrambleFailure => ({
  ok: false,
  event,
  code,
  retryable: code !== 'unsupported-event',
});

/** The answer for an event whose scrambles nobody generates. */
export function resultWithoutWork(event: TimerEventId): ScrambleResult | undefined {
  // Three ways out: `custom` gets its empty manual result, an unknown event gets a failure, and an
  // event with a generator gets undefined, which tells the caller that there is work to do.
  const entry = getScrambleProvider(event);
  if (entry?.kind === 'manual') return { ok: true, event, kind: 'manual', scramble: '' };
  return entry ? undefined : scrambleFailure(event, 'unsupported-event');
}

/** Where the scramble is the solver's own, the timer may start without one. */
export const isManualScrambleSource = (event: string, source: ScrambleSourceKind): boolean =>
  source === 'manual' || event === 'custom';

/** Settles with the work, or fails when it takes too long; the work itself goes on, its late answer is dropped. */
export function withGenerationTimeout<Value>(work: Promise<Value>, ms: number): Promise<Value> {
  // The work is already under way when it arrives here; the limit counts from this call. Whichever
  // settles first decides, since a promise ignores later calls of `resolve` and `reject`.
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('timer scramble generation timed out')), ms);
    // Clears the timer on success and failure alike, so a finished request leaves none behind.
    // Because `reject` is given as the second handler, this chain itself never rejects, and work
    // that fails after the timeout raises no unhandled rejection.
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
