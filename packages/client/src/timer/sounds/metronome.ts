/**
 * The metronome that the whole app shares: whether it is on, how fast, and who else needs it.
 *
 * It sounds while it is on or while anybody holds it. Music in the same page silences it until it is asked for anew.
 */
import { useSyncExternalStore } from 'react';
import { clampMetronomeBpm, metronomeDefaults } from '../../records/settings/settings-normalizers.ts';
import { MetronomeClock } from './metronome-clock.ts';

export interface MetronomeState {
  readonly on: boolean;
  readonly bpm: number;
  /** Beats in a bar, the first one accented; 0: no accent. */
  readonly accent: number;
}

export interface MetronomeBeat {
  /** Counted from 0 since the metronome began to sound. */
  readonly index: number;
  readonly accent: boolean;
}

type Tempo = Pick<MetronomeState, 'bpm' | 'accent'>;

export interface MetronomeOptions {
  initial?: Partial<Tempo>;
  persist?: (tempo: Tempo) => void;
}

const STARTED = 'tavrinel:metronome-start';
const MUSIC_STARTED = 'tavrinel:music-start';
const TAP_PAUSE_MS = 3000;
const MAX_TAPS = 4;

export class MetronomeEngine {
  private state: MetronomeState;
  private readonly persist: MetronomeOptions['persist'];
  private readonly clock = new MetronomeClock(
    () => this.state,
    () => this.isMetronomeSounding(),
  );
  private readonly listeners = new Set<() => void>();
  private readonly holds = new Set<string>();
  private isSilenced = false;
  private taps: number[] = [];

  constructor({ initial = {}, persist }: MetronomeOptions = {}) {
    const { bpm = metronomeDefaults.bpm, accent = metronomeDefaults.accent } = initial;
    this.state = { on: metronomeDefaults.on, bpm: clampMetronomeBpm(bpm), accent };
    this.persist = persist;
  }

  readonly getMetronomeState = (): MetronomeState => this.state;
  readonly useMetronome = (): MetronomeState => useSyncExternalStore(this.subscribe, this.getMetronomeState);

  isMetronomeSounding(): boolean {
    return !this.isSilenced && (this.state.on || this.holds.size > 0);
  }

  setMetronome(patch: Partial<MetronomeState>): void {
    const before = this.state;
    const { on = before.on, accent = before.accent } = patch;
    const bpm = patch.bpm === undefined ? before.bpm : clampMetronomeBpm(patch.bpm);
    if (on === before.on && bpm === before.bpm && accent === before.accent) return;
    this.state = { on, bpm, accent };
    if (on && !before.on) this.announce();
    this.persist?.({ bpm, accent });
    if (bpm !== before.bpm) this.clock.pullNextBeatIn();
    this.changed();
  }

  toggleMetronome(): void {
    this.setMetronome({ on: !this.state.on });
  }

  /** Keeps it sounding for as long as a key is held, on or not. */
  setMetronomeHold(key: string, held: boolean): void {
    if (this.holds.has(key) === held) return;
    if (held) {
      this.holds.add(key);
      this.announce();
    } else this.holds.delete(key);
    this.changed();
  }

  subscribeBeat(listener: (beat: MetronomeBeat) => void): () => void {
    return this.clock.subscribe(listener);
  }

  /** The tempo of the last taps, once there are two. */
  tapTempo(): number | undefined {
    const nowMs = performance.now();
    const series = nowMs - (this.taps.at(-1) ?? nowMs) > TAP_PAUSE_MS ? [] : this.taps;
    this.taps = [...series, nowMs].slice(-MAX_TAPS);
    const spanMs = nowMs - (this.taps[0] ?? nowMs);
    return spanMs > 0 ? clampMetronomeBpm((60_000 * (this.taps.length - 1)) / spanMs) : undefined;
  }

  resetTapTempo(): void {
    this.taps = [];
  }

  /** Browsers give sound only after a press: call this from one. */
  warmup(): void {
    this.clock.warmup();
  }

  /** Follows the page until the answer is called, which ends all sound. */
  attach(): () => void {
    const attached = new AbortController();
    const { signal } = attached;
    const wake = () => this.clock.wake();
    const rest = () => this.clock.stop();
    const seen = () => document.visibilityState === 'visible' && wake();
    this.clock.open();
    window.addEventListener(MUSIC_STARTED, this.silence, { signal });
    document.addEventListener('visibilitychange', seen, { signal });
    for (const kind of ['focus', 'pageshow']) window.addEventListener(kind, wake, { signal });
    document.addEventListener('resume', wake, { signal });
    document.addEventListener('freeze', rest, { signal });
    window.addEventListener('pagehide', rest, { signal });
    return () => {
      attached.abort();
      this.holds.clear();
      this.state = { ...this.state, on: false };
      this.clock.close();
    };
  }

  private readonly subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  private announce(): void {
    this.isSilenced = false;
    window.dispatchEvent(new Event(STARTED));
  }

  private readonly silence = (): void => {
    this.isSilenced = true;
    if (this.state.on) this.setMetronome({ on: false });
    else this.clock.follow();
  };

  private changed(): void {
    this.clock.follow();
    for (const listener of this.listeners) listener();
  }
}
