import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MetronomeEngine } from './metronome.ts';
import { scheduleTone } from './timer-sounds.ts';

vi.mock('./timer-sounds.ts', () => ({ scheduleTone: vi.fn() }));

class RunningAudio {
  state = 'running';
  /**
   * Audio time follows the faked `performance.now()`; a fixed value would leave the clicks no
   * progress to be scheduled against.
   */
  get currentTime() {
    return performance.now() / 1000;
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('AudioContext', RunningAudio);
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('document', new EventTarget());
  vi.mocked(scheduleTone).mockClear();
});
afterEach(() => vi.useRealTimers());

const clicks = () => vi.mocked(scheduleTone).mock.calls.map(([, atSec, { hz }]) => `${hz} at ${atSec.toFixed(2)}`);

test('clicks keep the tempo and the bar while somebody holds it, and music silences it', () => {
  const metronome = new MetronomeEngine({ initial: { bpm: 120, accent: 3 } });
  metronome.attach();
  metronome.setMetronomeHold('timer', true);
  vi.advanceTimersByTime(1600);
  window.dispatchEvent(new Event('tavrinel:music-start'));
  vi.advanceTimersByTime(5000);
  expect(clicks()).toEqual(['1800 at 0.06', '1200 at 0.56', '1200 at 1.06', '1800 at 1.56']);
});

// At 30 bpm a beat lasts 2 s. The change comes at 0.1 s, and 0.35 is one 0.25 s beat of 240 bpm
// later.
test('a faster tempo does not wait for a beat that was far away', () => {
  const metronome = new MetronomeEngine({ initial: { bpm: 30 } });
  metronome.toggleMetronome();
  vi.advanceTimersByTime(100);
  metronome.setMetronome({ bpm: 240 });
  vi.advanceTimersByTime(200);
  expect(clicks()).toEqual(['1200 at 0.06', '1200 at 0.35']);
});

test('the last four taps give the tempo, and a pause begins anew', () => {
  const metronome = new MetronomeEngine();
  const tempi = [0, 2000, 500, 500, 500, 3500].map(
    (pauseMs) => vi.advanceTimersByTime(pauseMs) && metronome.tapTempo(),
  );
  // The fifth tap drops the first: three gaps in 1500 ms give 120. The last comes 3500 ms later,
  // over the 3000 ms limit.
  expect(tempi).toEqual([undefined, 30, 48, 60, 120, undefined]);
});
