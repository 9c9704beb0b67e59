/**
 * What fills a scramble slot.
 *
 * The queue on the timer screen knows slots and their order; a supply knows sources. Its identity text
 * names everything that makes a scramble right for the current settings: when it changes, scrambles made
 * before no longer count.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { TimerSettings } from '../settings/timer-settings.ts';
import { dispatchScramble } from './scramble-dispatch.ts';
import type { ScrambleRequest, ScrambleResult, ScrambleSourceKind } from './scramble-providers.ts';
import type { ScrambleSlot, ScrambleSlotPatch } from './scramble-slots.ts';

export interface ScrambleSupply {
  identify(source: ScrambleSourceKind, event: TimerEventId): string;
  /** What the slot becomes; the signal ends the wait when another slot is wanted. */
  fill(slot: ScrambleSlot, signal: AbortSignal): Promise<ScrambleSlotPatch>;
}

/** In the app a provider may take this long: the first scramble of a large puzzle builds its tables. */
const REQUEST_TIMEOUT_MS = 60_000;

function patchOf(result: ScrambleResult): ScrambleSlotPatch {
  if (!result.ok) {
    const { code, retryable } = result;
    return {
      availability: code === 'unsupported-event' ? 'unsupported' : 'error',
      failure: { kind: 'generation', code, retryable },
    };
  }
  const { scramble } = result;
  const caseId = result.kind === 'generated' ? result.metadata?.caseId : undefined;
  return { availability: 'ready', scramble, ...(caseId !== undefined && { caseId }) };
}

/** Scrambles drawn on this device, the next one always made ahead. */
export class RandomScrambleSupply implements ScrambleSupply {
  private readonly settings: () => TimerSettings | undefined;
  private ahead: { key: string; result: Promise<ScrambleResult> } | undefined;

  constructor(settings: () => TimerSettings | undefined) {
    this.settings = settings;
  }

  identify(source: ScrambleSourceKind, event: TimerEventId): string {
    const request = this.requestFor(event);
    return [source, event, request.cnMode, request.scramble222Mode, request.scramble222Type].join('|');
  }

  async fill(slot: ScrambleSlot, signal: AbortSignal): Promise<ScrambleSlotPatch> {
    const request = this.requestFor(slot.event);
    const key = JSON.stringify(request);
    const made = this.ahead?.key === key ? await this.ahead.result : undefined;
    const result = made?.ok ? made : await this.generate(request);
    // Nobody waits for a scramble of an event that was left meanwhile.
    if (!signal.aborted) this.ahead = { key, result: this.generate(request) };
    return patchOf(result);
  }

  private generate(request: ScrambleRequest): Promise<ScrambleResult> {
    return dispatchScramble(request, { requestTimeoutMs: REQUEST_TIMEOUT_MS });
  }

  private requestFor(event: TimerEventId): ScrambleRequest {
    const { cnMode = 'none', scramble222Mode = 'optimal', scramble222Type = 'full' } = this.settings() ?? {};
    return { event, cnMode, scramble222Mode, scramble222Type };
  }
}
