/** A Stackmat timer at the microphone input: an event for each change of its phase, a snapshot for each block of sound. */
import type { TimerDeviceEvent } from '../timer-devices.ts';
import { createListenerSet, type TimerDeviceSource, TimerEvents } from '../timers/timer-source.ts';
import { closeMicrophone, listInputDevices, openMicrophone, storedInput, storeInput, tapStream } from './microphone.ts';
import { createStackmatDecoder, decodeStackmatSamples } from './stackmat-decoder.ts';
import type { StackmatPacket, StackmatPhase } from './stackmat-packet.ts';
import { StackmatPhases } from './stackmat-phases.ts';
import { emptyStackmatSnapshot, type StackmatSnapshot } from './stackmat-snapshot.ts';

/**
 * A run outlasts a loose plug for this long. A cable pulled at the timer's end leaves the input open, and without a
 * limit the screen would count for ever.
 */
const RUN_LOST_AFTER_SECONDS = 3;

/**
 * `unknown` has no entry, so a lost signal changes the phase without an event of its own.
 */
const eventStates: Readonly<Partial<Record<StackmatPhase, TimerDeviceEvent['state']>>> = {
  idle: 'IDLE',
  'one-hand': 'HANDS_ON',
  starting: 'GET_SET',
  running: 'RUNNING',
  stopped: 'STOPPED',
};

export const stackmatEventState = (phase: StackmatPhase): TimerDeviceEvent['state'] | undefined => eventStates[phase];

/**
 * `connect` opens the input and taps it; each block of sound then runs through the listener from
 * `listenAt`, and a packet in it goes on to `hear`, which derives the phase and perhaps an event.
 */
export class StackmatSource extends TimerEvents implements TimerDeviceSource {
  readonly kind = 'stackmat-mic';
  readonly deviceName = 'Stackmat (microphone)';
  readonly listInputDevices = listInputDevices;
  deviceId = storedInput();

  /**
   * Reads `deviceId`, so it must be initialised after it. The listener from `listenAt` holds this
   * very record, so it is changed in place and not replaced.
   */
  private readonly current = emptyStackmatSnapshot(this.deviceId);
  private readonly snapshots = createListenerSet<Readonly<StackmatSnapshot>>();
  /** The listener gets one and the same record each time, changed in place. */
  readonly subscribeSnapshot = this.snapshots.subscribe;
  /**
   * Raised by a connect that goes ahead and by each disconnect; an attempt with an older number
   * has been given up.
   */
  private generation = 0;
  private connecting = false;
  private stream: MediaStream | undefined;
  private endTap: (() => void) | undefined;

  get connected(): boolean {
    return this.stream !== undefined;
  }

  snapshot(): StackmatSnapshot {
    return { ...this.current };
  }

  async connect(deviceId = this.deviceId): Promise<void> {
    if (this.stream || this.connecting) return;
    const generation = ++this.generation;
    const isCurrent = () => generation === this.generation;
    this.connecting = true;
    try {
      let opened = deviceId;
      // A chosen input that cannot be opened gives way to the system's. If that fails too, the
      // first error is the one reported.
      const stream = await openMicrophone(deviceId).catch((error) => {
        if (!deviceId || !isCurrent()) throw error;
        opened = '';
        return openMicrophone('').catch(() => Promise.reject(error));
      });
      // Given up while the microphone was opening: `release` never saw this stream, so it must be
      // stopped here.
      if (!isCurrent()) return closeMicrophone(stream);
      this.stream = stream;
      if (opened !== this.deviceId) storeInput(opened);
      this.deviceId = opened;
      this.endTap = tapStream(stream, (sampleRate) => this.listenAt(sampleRate));
      for (const track of stream.getTracks()) track.addEventListener('ended', () => isCurrent() && this.disconnect());
      this.state = 'IDLE';
      this.publishEmpty(true);
    } catch (error) {
      if (!isCurrent()) return; // nobody waits for this attempt any more
      // `tapStream` may throw after the stream was kept, and a kept stream would make the next
      // connect return at once.
      this.release();
      throw error;
    } finally {
      if (isCurrent()) this.connecting = false;
    }
  }

  /**
   * Nothing is awaited, so the stream is let go before the call returns and a connect may follow
   * directly. An attempt that is still opening is given up without an event, since nothing was
   * connected.
   */
  async disconnect(): Promise<void> {
    const wasConnected = this.connected;
    this.generation++;
    this.connecting = false;
    this.release();
    this.publishEmpty(false);
    if (wasConnected) this.emit({ state: 'DISCONNECT' });
    else this.state = 'DISCONNECT';
  }

  private release(): void {
    this.endTap?.();
    if (this.stream) closeMicrophone(this.stream);
    this.endTap = this.stream = undefined;
  }

  private publishEmpty(listening: boolean): void {
    this.snapshots.emit(Object.assign(this.current, emptyStackmatSnapshot(this.deviceId), { listening }));
  }

  private listenAt(sampleRate: number): (samples: Float32Array) => void {
    const { current } = this;
    const decoder = createStackmatDecoder(sampleRate);
    let phases = new StackmatPhases();
    let samplesSincePacket = 0;
    return (samples) => {
      const packet = decodeStackmatSamples(decoder, samples);
      samplesSincePacket = packet ? 0 : samplesSincePacket + samples.length;
      // At 48,000 Hz the limit is 144,000 samples, passed by the 141st block of 1024 in a row
      // without a packet.
      const isGone = samplesSincePacket > RUN_LOST_AFTER_SECONDS * sampleRate;
      current.signalLevel = decoder.vu;
      current.noise = decoder.noise;
      // The decoder notices a line at rest, but not one that hums.
      current.signalPresent = packet !== undefined || (decoder.signalPresent && !isGone);
      if (packet) return this.hear(packet, phases);
      // Makes the first packet after a gap count as a change, so its state is reported again.
      if (!current.signalPresent) current.phase = 'unknown';
      this.snapshots.emit(current);
      if (isGone && this.state === 'RUNNING') {
        // The microphone stays open, and a timer heard again is judged without the times of the
        // lost run.
        phases = new StackmatPhases();
        this.emit({ state: 'DISCONNECT' });
      }
    };
  }

  private hear(packet: StackmatPacket, phases: StackmatPhases): void {
    const { current } = this;
    const phase = phases.follow(packet, current.phase);
    const state = phase !== current.phase && stackmatEventState(phase);
    current.phase = phase;
    current.ms = packet.totalMs;
    current.stateByte = packet.state;
    current.unit = packet.unit;
    this.snapshots.emit(current);
    if (!state) return;
    // A run that is known by its time has begun that long ago.
    const hasTime = state === 'STOPPED' || phases.byTime === 'running';
    // Under a letter for stopped, 0 and then 125 ms is a run known by its time: RUNNING goes out
    // with `solveTime` 125.
    this.emit(hasTime ? { state, solveTime: packet.totalMs } : { state });
  }
}

export const createStackmatSource = (): StackmatSource => new StackmatSource();
