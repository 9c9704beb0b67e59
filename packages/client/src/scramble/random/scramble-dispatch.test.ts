/*
 * Puts requests through the dispatcher with injected providers and reduces each outcome to one
 * text: the scramble, or the event with its failure code and whether a retry may help. Other tests
 * cover the time limit, the generators of the catalogue's events and the rewriting of notation for
 * the viewers.
 */
import { toVortalNotation } from '@tavrinel/vortal/notation/kilominx-faces.ts';
import { afterEach, expect, test, vi } from 'vitest';
import { TIMER_EVENTS, type TimerEventId } from '../../catalogue/timer-events.ts';
import { remapRlxScramble } from '../../puzzles/notation/viewer-notation.ts';
import type { ScrambleRequest } from '../scramble-providers.ts';
import { type DispatchOptions, dispatchScramble } from './scramble-dispatch.ts';

afterEach(() => vi.useRealTimers());

/**
 * These providers answer with the arguments they were given, so the expected texts show what the
 * dispatcher passed on. The blanks around the first answer must be trimmed away.
 */
const named: DispatchOptions = {
  generateVortalScramble: async (id) => ` <${id}> `,
  generateSharedScramble: async (_provider, event, { scramble222Mode, scramble222Type }) =>
    `<${event} ${scramble222Mode} ${scramble222Type}>`,
};
const searching = (text: string): DispatchOptions => ({ generateVortalScramble: async () => text });

async function outcome(request: ScrambleRequest, options: DispatchOptions): Promise<string> {
  const result = await dispatchScramble(request, options);
  return result.ok ? result.scramble : `${result.event}: ${result.code}${result.retryable ? ', try again' : ''}`;
}

// In the r3 row the 222 child is asked for type full although the request says eg, while the mode
// is passed on. The 666bld row fails in its child 666, yet the failure carries the name of the
// compound event.
test.each<[ScrambleRequest, DispatchOptions, string]>([
  [{ event: '333ni' }, named, '<333bf>'],
  [{ event: 'custom' }, named, ''],
  [{ event: '333mbld' }, named, 'Solve 1 of 3: <333>\nSolve 2 of 3: <333>\nSolve 3 of 3: <333>'],
  [{ event: '777bld' }, named, '<777> 3Rw 3Uw'],
  [{ event: 'r3', scramble222Mode: 'wca', scramble222Type: 'eg' }, named, '2x2: <222 wca full>\n3x3: <333>'],
  [{ event: 'mmagic' }, { random: () => 0.5 }, 'M Backward'],
  [{ event: 'magic' }, { random: () => 1 }, 'magic: generation-failed, try again'],
  [{ event: 'kilo' as TimerEventId }, named, 'kilo: unsupported-event'],
  [{ event: '666bld' }, searching(' '), '666bld: empty-result, try again'],
  [{ event: '222', scramble222Type: 'eg' }, {}, '222: generation-failed, try again'],
  [{ event: '333', cnMode: 'six' }, searching('R U'), 'R U'],
  [{ event: 'cross', cnMode: 'dual' }, { ...searching('U'), random: () => 0.99 }, 'D'],
])('%j', async (request, options, expected) => {
  expect(await outcome(request, options)).toBe(expected);
});

test('a provider that never answers fails after twelve seconds', async () => {
  vi.useFakeTimers();
  // No limit is given, so the default of 12,000 ms applies.
  const answer = outcome({ event: '444' }, { generateVortalScramble: () => new Promise(() => {}) });
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await answer).toBe('444: generation-failed, try again');
});

test('every event but the custom one has a generator that works', async () => {
  // Only the search is replaced here; the shared providers really run. The id is the assertion's
  // message, to name the event that failed.
  for (const { id } of TIMER_EVENTS.filter(({ id }) => id !== 'custom'))
    expect(await dispatchScramble({ event: id }, searching('R U')), id).toMatchObject({ ok: true, kind: 'generated' });
});

// Names must be replaced in one pass: done one after another, DBL could become DL and then FL.
// Comments and the unknown DRx stay as they are.
test.each([
  [toVortalNotation, "DR [DBL2', DL] DRx /* DR */ DBR // DR", "FR [DL2', FL] DRx /* DR */ DR // DR"],
  [remapRlxScramble, "R x L' ", "F x UL'"],
  [remapRlxScramble, "R x L2'", "F x UL2'"],
  [remapRlxScramble, "R L' R2", "R L' R2"],
  [remapRlxScramble, 'R U x', 'R U x'],
])('for the viewer, %o turns "%s" into "%s"', (rewrite, text, expected) => {
  expect(rewrite(text)).toBe(expected);
});
