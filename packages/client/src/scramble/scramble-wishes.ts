/**
 * What the settings ask of the next scramble, once it is settled which wishes exclude each other.
 *
 * The identity text names all of it: when it changes, scrambles made before no longer count. Solves store it.
 */
import { supportsColorNeutralTraining } from '../catalogue/cube-orientations.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { hasWcaEventId } from '../catalogue/wca-event-ids.ts';
import { type DifficultySpec, difficultySpecKey } from '../difficulty/generated-difficulty.ts';
import { type ByStepsRequest, byStepsPoolKey } from '../records/settings/by-steps.ts';
import type { SeedTicket } from '../records/settings/sync-seed.ts';
import type { TimerSettings } from '../records/settings/timer-settings.ts';
import type { ScrambleSourceKind } from '../records/timer-records.ts';
import type { DrillRequest } from '../trainers/drill-scramble.ts';
import type { ScrambleRequest } from './scramble-providers.ts';
import type { ScrambleSources } from './scramble-sources.ts';

export interface ScrambleWishes {
  readonly source: ScrambleSourceKind;
  readonly event: TimerEventId;
  readonly settings: TimerSettings;
  /** The official source, for an event that competitions hold. */
  readonly isOfficial: boolean;
  readonly ticket: SeedTicket | undefined;
  /** Optimal scrambles are wanted, and it is not yet known who is signed in. */
  readonly optimalAwaitingAuth: boolean;
  /** Empty unless optimal scrambles are served. */
  readonly optimalQueueKey: string;
  readonly drill: DrillRequest | undefined;
  readonly difficulty: DifficultySpec | undefined;
  readonly bySteps: ByStepsRequest | undefined;
}

export const drillKey = ({ type, id }: DrillRequest): string => `${type}:${id}`;

export const hasSpecial222Type = (event: TimerEventId, settings: TimerSettings): boolean =>
  event === '222' && settings.scramble222Type !== 'full';

export function resolveScrambleWishes(
  source: ScrambleSourceKind,
  event: TimerEventId,
  settings: TimerSettings,
  sources: ScrambleSources,
): ScrambleWishes {
  const isOfficial = source === 'wca' && hasWcaEventId(event);
  const isGenerated = source !== 'manual' && !isOfficial;
  const ticket = isGenerated && event !== 'custom' ? sources.seeded.ticket(settings) : undefined;
  const drill = source === 'manual' ? undefined : sources.drills.active(event);
  const isPersonal = source === 'random' && !ticket && sources.isSolo();
  const difficulty = isPersonal && !drill ? sources.difficulty.spec(event, settings) : undefined;
  const account = isPersonal && event === '333' && settings.wcaUseOptimal ? sources.optimal.account() : undefined;
  const takesSteps = isGenerated && !ticket && !hasSpecial222Type(event, settings);

  let base = 'normal';
  if (drill) base = `drill:${drillKey(drill)}|cn:${settings.cnMode}`;
  else if (difficulty) base = `difficulty:${difficultySpecKey(difficulty)}`;
  return {
    ...{ source, event, settings, isOfficial, ticket, drill, difficulty },
    optimalAwaitingAuth: account?.pending === true,
    optimalQueueKey: account && !account.pending ? `${account.key}|${base}` : '',
    bySteps: takesSteps ? sources.bySteps.request(event, settings) : undefined,
  };
}

const caseSubsetOf = ({ event, settings }: ScrambleWishes): string[] | undefined =>
  event === 'oll' ? settings.ollSubset : event === 'pll' ? settings.pllSubset : undefined;

export function scrambleRequestFor(wishes: ScrambleWishes): ScrambleRequest {
  const { cnMode, scramble222Mode, scramble222Type } = wishes.settings;
  const trainerCaseIds = caseSubsetOf(wishes);
  return { event: wishes.event, cnMode, scramble222Mode, scramble222Type, ...(trainerCaseIds && { trainerCaseIds }) };
}

/** For every source but the manual list, which is known by its own text. */
export function identifyScrambleWishes(wishes: ScrambleWishes, { official }: ScrambleSources): string {
  const { source, event, settings, ticket, drill, difficulty } = wishes;
  const { cnMode, scramble222Mode: mode, scramble222Type: type, ollSubset, pllSubset } = settings;
  // Without the ticket's index: the scrambles of one seed follow each other in one history.
  if (ticket) {
    const round = ['seed', source, event, ticket.seed, ticket.revision];
    return JSON.stringify([...round, cnMode, mode, type, ollSubset, pllSubset, drill]);
  }
  const steps = wishes.bySteps ? byStepsPoolKey(event, 'random', settings, mode) : '';
  let text = `random|${event}|${event === '222' ? `${mode}|${type}|` : ''}${steps}`;
  if (source === 'wca') text = `wca|${official.identity(event, settings)}`;
  text += JSON.stringify(caseSubsetOf(wishes)) ?? '';
  if (drill || supportsColorNeutralTraining(event)) text += `|cn:${cnMode}`;
  if (drill) text += `|drill:${drillKey(drill)}`;
  if (difficulty) text += `|difficulty:${difficultySpecKey(difficulty)}`;
  if (wishes.optimalAwaitingAuth) text += '|optimal:auth-pending';
  if (wishes.optimalQueueKey) text += `|optimal:${wishes.optimalQueueKey}`;
  return text;
}

/** The part of an identity that is the same whoever is signed in. */
export const withoutAccount = (identity: string): string => identity.split('|optimal:')[0]!;
