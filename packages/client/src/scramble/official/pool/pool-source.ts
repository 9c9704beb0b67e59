/** A source of official scrambles as the pool sees it: only what decides which rows belong to it. */
import type { TimerEventId } from '../../../catalogue/timer-events.ts';
import { toWcaEventId } from '../../../catalogue/wca-event-ids.ts';
import { type ByStepsFilter, byStepsFilterFor } from '../../../records/settings/by-steps.ts';
import { effectiveWcaSource, normalizeWcaSettings } from '../../../records/settings/official-scramble-settings.ts';
import type { Scramble222Type } from '../../../records/settings/timer-settings.ts';
import { resolveWcaDifficultyFilter, type WcaDifficultyFilter } from '../official-difficulty.ts';
import {
  normalizeWcaSourceRequest,
  optimalOptionsOf,
  useOptimalWcaVariant as servesOptimal,
  type WcaSourceRequest,
  wcaSourceKey,
} from '../official-request.ts';

/**
 * An empty text means that this part sets no limit, as with a round that was not chosen.
 */
export interface WcaPoolSource
  extends Readonly<Record<'comp' | 'compName' | 'round' | 'group' | 'from' | 'to', string>> {
  readonly event: TimerEventId;
  readonly mode: 'comp' | 'date';
  /** Serves the shortest scramble to each state. */
  readonly optimal: boolean;
  /**
   * Set only when a difficulty filter applies to this event and these settings.
   */
  readonly diff?: WcaDifficultyFilter | undefined;
  readonly stepFilter?: ByStepsFilter | undefined;
  /**
   * Absent for the full set of cases, so that "no filter" has just one form.
   */
  readonly typeFilter?: Scramble222Type | undefined;
}

/**
 * Everything is read from the normalised request, never from the raw wish, so that equal wishes
 * written differently lead to equal sources and share one queue.
 */
export function buildWcaPoolSource(wish: WcaSourceRequest): WcaPoolSource {
  const request = normalizeWcaSourceRequest(wish);
  const { event, scramble222Type } = request;
  const { mode, comp, compName, round, group, from, to } = effectiveWcaSource(request);
  const wcaEvent = toWcaEventId(event);
  return {
    ...{ event, mode, comp, compName, round, group, from, to },
    optimal: servesOptimal(wcaEvent, request, optimalOptionsOf(request)),
    diff: resolveWcaDifficultyFilter(wcaEvent, request),
    stepFilter: byStepsFilterFor(event, 'wca', request),
    typeFilter: scramble222Type === 'full' ? undefined : scramble222Type,
  };
}

/**
 * The way back from a source to settings, for the query and key builders that take settings.
 * Event, step filter and type filter are not carried over, so callers that need them add them. A
 * difficulty without steps counts as switched off.
 */
export const settingsFromWcaPoolSource = ({ diff, ...source }: WcaPoolSource) =>
  normalizeWcaSettings({
    wcaScrambleMode: source.mode,
    wcaComp: source.comp,
    wcaCompName: source.compName,
    wcaRound: source.round,
    wcaGroup: source.group,
    wcaDateFrom: source.from,
    wcaDateTo: source.to,
    wcaUseOptimal: source.optimal,
    wcaDifficultyOn: Boolean(diff?.steps.length),
    wcaDiffVariant: diff?.variant,
    wcaDiffStage: diff?.stage,
    wcaDiffColors: diff?.colors,
    wcaDiffSteps: diff?.steps,
    wcaDiffMerged: diff?.merged,
  });

/** Nothing for an event that competitions don't hold. */
export function wcaPoolKey(source: WcaPoolSource): string | undefined {
  // The settings' key knows nothing of steps and types, so both are appended; otherwise
  // differently filtered rows would land in one queue. Steps 4 to 6 in `htm` add `|S:htm:4.6`, and
  // the type `eg` adds `|T:eg`. These keys are also stored, so a new format would orphan saved
  // queues.
  const { event, stepFilter: steps, typeFilter } = source;
  const key = wcaSourceKey(event, toWcaEventId(event), settingsFromWcaPoolSource(source));
  return (
    key && key + (steps ? `|S:${steps.metric}:${steps.lo}.${steps.hi}` : '') + (typeFilter ? `|T:${typeFilter}` : '')
  );
}

/**
 * True for a date source with neither end set. Difficulty, step and type filters are not looked
 * at.
 */
export function isAllTimeWcaSource(request: WcaSourceRequest): boolean {
  const { mode, from, to } = effectiveWcaSource(request);
  return mode === 'date' && !from && !to;
}
