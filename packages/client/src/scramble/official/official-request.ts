/** Which official scrambles the settings ask for, and the text that tells one such wish from another. */
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { toWcaEventId } from '../../catalogue/wca-event-ids.ts';
import {
  BY_STEPS_DEFAULTS,
  type ByStepsSettings,
  byStepsPoolKey,
  resolveByStepsSettings,
} from '../../records/settings/by-steps.ts';
import { normalizeWcaSettings, type StoredWcaSettings } from '../../records/settings/official-scramble-settings.ts';
import { isScramble222PoolType } from '../../records/settings/scramble-222-types.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import { type WcaSourceOptions, wcaSourceKey } from './official-source-keys.ts';

export type WcaSourceRequest = StoredWcaSettings &
  Partial<ByStepsSettings & Pick<TimerSettings, 'scramble222Mode' | 'scramble222Type'>> & {
    readonly event: TimerEventId;
  };

export function normalizeWcaSourceRequest(request: WcaSourceRequest) {
  const { event, scramble222Mode = 'optimal', scramble222Type: type = 'full' } = request;
  const scramble222Type = event === '222' && isScramble222PoolType(type) ? type : 'full';
  return {
    ...{ event, scramble222Mode, scramble222Type },
    ...normalizeWcaSettings(request),
    ...resolveByStepsSettings(event, 'wca', { ...BY_STEPS_DEFAULTS, ...request }),
    ...(scramble222Type !== 'full' && { genByStepsOn: false }),
  };
}

/** The 2x2x2 has a switch of its own for shortest scrambles. */
export const optimalOptionsOf = ({ event, scramble222Mode }: WcaSourceRequest): WcaSourceOptions =>
  event === '222' ? { optimalOverride: scramble222Mode === 'optimal' } : {};

export function wcaRequestIdentity(wish: WcaSourceRequest): string {
  const request = normalizeWcaSourceRequest(wish);
  const { event, scramble222Mode, scramble222Type } = request;
  const key = wcaSourceKey(event, toWcaEventId(event), request, optimalOptionsOf(request));
  const steps = byStepsPoolKey(event, key ? 'wca' : 'random', request);
  if (!key) return `unmapped|${event}${steps && `|${steps}`}`;
  return `${key}${event === '222' ? `|222:${scramble222Mode}:${scramble222Type}` : ''}|${steps}`;
}
