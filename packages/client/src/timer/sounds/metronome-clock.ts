/**
 * Clicks at exact moments, however busy the page is.
 *
 * Every 25 ms the clicks of the next moment are put on the audio clock, which keeps its own time; a hidden page,
 * whose timers run rarely, looks further ahead. Browsers and phones may refuse or take away the sound: it comes back
 * with the next press at the latest, and the beats missed meanwhile are left out.
 */
import type { MetronomeBeat, MetronomeState } from './metronome.ts';
import { scheduleTone } from './timer-sounds.ts';

const PASS_MS = 25;
const AHEAD_SEC = 0.12;
const AHEAD_HIDDEN_SEC = 1.5;
const LEAD_SEC = 0.06;
const MAX_WAITING_BEATS = 24;

const accentedClick = { hz: 1800, gain: 0.5 };
const plainClick = { hz: 1200, gain: 0.32 };

type ScheduledBeat = MetronomeBeat & { readonly atSec: number };
type BeatListener = (beat: MetronomeBeat) => void;

function scheduleClick(audio: AudioContext, atSec: number, periodSec: number, isAccented: boolean): void {
  const durationSec = Math.min(0.05, 0.55 * periodSec);
  const rampSec = Math.min(0.003, 0.2 * durationSec);
  scheduleTone(audio, atSec, { ...(isAccented ? accentedClick : plainClick), durationSec, rampSec });
}

export class MetronomeClock {
  private readonly state: () => MetronomeState;
  private readonly isSounding: () => boolean;
  private readonly listeners = new Set<BeatListener>();
  private isClosed = false;
  private audio: AudioContext | null = null;
  private pass: ReturnType<typeof setInterval> | undefined;
  private nextBeat = { atSec: 0, index: 0 };
  private waiting: ScheduledBeat[] = [];
  private frame: number | null = null;
  private nextPress: AbortController | null = null;

  constructor(state: () => MetronomeState, isSounding: () => boolean) {
    this.state = state;
    this.isSounding = isSounding;
  }

  /** Runs or stands still as the metronome now wants it. */
  follow(): void {
    if (this.isSounding()) this.start();
    else this.stop();
  }

  stop(): void {
    clearInterval(this.pass);
    this.pass = undefined;
    this.waiting = [];
  }

  /** After a time in which the page may have been frozen or without sound. */
  wake(): void {
    if (!this.isSounding()) return;
    if (this.pass === undefined) this.start();
    else if (this.audio?.state === 'running') this.catchUp();
    else void this.resume();
  }

  /** A faster tempo doesn't wait for a beat that was far away. */
  pullNextBeatIn(): void {
    if (this.pass === undefined || !this.audio) return;
    const latest = this.audio.currentTime + this.periodSec;
    this.nextBeat.atSec = Math.min(this.nextBeat.atSec, latest);
  }

  warmup(): void {
    if (this.output()?.state !== 'running') void this.resume();
  }

  subscribe(listener: BeatListener): () => void {
    this.listeners.add(listener);
    this.report();
    return () => {
      this.listeners.delete(listener);
      if (this.listeners.size === 0) this.waiting = [];
    };
  }

  open(): void {
    this.isClosed = false;
  }

  close(): void {
    this.isClosed = true;
    this.nextPress?.abort();
    this.nextPress = null;
    this.stop();
    if (this.frame !== null) cancelAnimationFrame(this.frame);
    this.frame = null;
    this.audio?.close().catch(() => {}); // closed already
    this.audio = null;
  }

  private get periodSec(): number {
    return 60 / this.state().bpm;
  }

  private output(): AudioContext | null {
    if (this.isClosed || this.audio) return this.audio;
    try {
      const audio = new AudioContext();
      audio.onstatechange = () => {
        if (audio === this.audio && audio.state !== 'running' && this.isSounding()) void this.resume();
      };
      this.audio = audio;
    } catch {
      // No audio here: the metronome keeps its state and stays silent.
    }
    return this.audio;
  }

  private start(): void {
    const audio = this.pass === undefined ? this.output() : null;
    if (!audio) return;
    if (audio.state !== 'running') void this.resume();
    this.nextBeat = { atSec: audio.currentTime + LEAD_SEC, index: 0 };
    this.waiting = [];
    this.pass = setInterval(() => this.schedule(), PASS_MS);
    this.schedule();
    this.report();
  }

  private schedule(): void {
    const { audio, nextBeat, periodSec } = this;
    if (!audio) return;
    const { accent } = this.state();
    const horizon = audio.currentTime + (document.hidden ? AHEAD_HIDDEN_SEC : AHEAD_SEC);
    while (nextBeat.atSec < horizon) {
      const isAccented = accent > 0 && nextBeat.index % accent === 0;
      scheduleClick(audio, nextBeat.atSec, periodSec, isAccented);
      if (this.listeners.size > 0) this.waiting.push({ ...nextBeat, accent: isAccented });
      nextBeat.atSec += periodSec;
      nextBeat.index++;
    }
  }

  private catchUp(): void {
    if (this.pass === undefined || !this.audio) return;
    const { currentTime } = this.audio;
    if (this.nextBeat.atSec < currentTime) this.nextBeat.atSec = currentTime + LEAD_SEC;
    this.schedule();
    this.report();
  }

  private async resume(): Promise<void> {
    const { audio } = this;
    if (!audio) return;
    const isRunning = await audio.resume().then(
      () => audio.state === 'running',
      () => false,
    );
    if (audio !== this.audio) return;
    if (isRunning) this.catchUp();
    else this.resumeWithNextPress();
  }

  private resumeWithNextPress(): void {
    if (this.nextPress) return;
    const waiting = new AbortController();
    this.nextPress = waiting;
    const pressed = () => {
      waiting.abort();
      this.nextPress = null;
      const { audio } = this;
      if (!audio || !this.isSounding()) return;
      audio.resume().then(
        () => audio === this.audio && this.catchUp(),
        () => {}, // the press after this one may do
      );
    };
    for (const kind of ['pointerdown', 'keydown']) {
      window.addEventListener(kind, pressed, { capture: true, signal: waiting.signal });
    }
  }

  /** Tells the subscribers of each beat in the frame in which it sounds. */
  private report(): void {
    if (this.frame !== null || this.listeners.size === 0 || this.pass === undefined) return;
    this.frame = requestAnimationFrame(() => {
      this.frame = null;
      const now = this.audio?.currentTime ?? 0;
      while (this.waiting[0] && this.waiting[0].atSec <= now) {
        const { index, accent } = this.waiting.shift() as ScheduledBeat;
        for (const listener of this.listeners) listener({ index, accent });
      }
      this.waiting = this.waiting.slice(-MAX_WAITING_BEATS);
      this.report();
    });
  }
}
