/** What every timer that is not the screen presents, be it a Stackmat or a Bluetooth timer. */
import type { TimerDeviceEvent } from '../timer-devices.ts';
import type { BluetoothTimerKind } from './timer-choice.ts';

export interface TimerDeviceStatus {
  readonly connected: boolean;
  readonly kind: 'stackmat-mic' | BluetoothTimerKind | 'unknown';
  readonly deviceName: string;
  /** Of the last event. */
  readonly state: TimerDeviceEvent['state'];
  /** The reading at the last stop; 0 before the first. */
  readonly lastTimeMs: number;
}

export interface TimerDeviceSource extends TimerDeviceStatus {
  subscribe(listener: (event: TimerDeviceEvent) => void): () => void;
  /** Also ends well when the attempt was given up without a device. */
  connect(): Promise<void>;
  disconnect(): Promise<void>;
}

export const noTimerStatus: TimerDeviceStatus = Object.freeze({
  connected: false,
  kind: 'unknown',
  deviceName: '',
  state: 'DISCONNECT',
  lastTimeMs: 0,
});

export function timerDeviceStatusOf(source: TimerDeviceSource): TimerDeviceStatus {
  const { connected, kind, deviceName, state, lastTimeMs } = source;
  return { connected, kind, deviceName, state, lastTimeMs };
}

/** The list is copied when it changes and not when it is told, since it is told of every block of sound. */
export function createListenerSet<Value>() {
  let listeners: readonly ((value: Value) => void)[] = [];
  return {
    subscribe(listener: (value: Value) => void): () => void {
      listeners = [...listeners, listener];
      return () => {
        listeners = listeners.filter((other) => other !== listener);
      };
    },
    emit(value: Value): void {
      const told = listeners;
      for (let i = 0; i < told.length; i++) {
        try {
          told[i]!(value);
        } catch (error) {
          console.warn('[timer] device listener failed:', error);
        }
      }
    },
  };
}

/** The half of a source that tells its listeners and remembers what it told. */
export class TimerEvents {
  state: TimerDeviceEvent['state'] = 'DISCONNECT';
  lastTimeMs = 0;
  private readonly listeners = createListenerSet<TimerDeviceEvent>();
  readonly subscribe = this.listeners.subscribe;

  protected emit(event: TimerDeviceEvent): void {
    this.state = event.state;
    if (event.state === 'STOPPED' && event.solveTime !== undefined) this.lastTimeMs = event.solveTime;
    this.listeners.emit(event);
  }
}
