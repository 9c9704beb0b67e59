/** What is known of a Stackmat timer and of the line to it at one moment. */
import type { StackmatPhase } from './stackmat-packet.ts';

export interface StackmatSnapshot {
  phase: StackmatPhase;
  /** On the timer's display. */
  ms: number;
  listening: boolean;
  /** 0 to 1. */
  signalLevel: number;
  signalPresent: boolean;
  noise: number;
  /** The letter of the last packet. */
  stateByte: string;
  /** 0 before the first packet. */
  unit: 0 | 1 | 10;
  /** The chosen audio input; empty for the system's. */
  deviceId: string;
}

export const emptyStackmatSnapshot = (deviceId = ''): StackmatSnapshot => ({
  phase: 'unknown',
  ms: 0,
  listening: false,
  signalLevel: 0,
  signalPresent: false,
  noise: 0,
  stateByte: '',
  unit: 0,
  deviceId,
});

export type StackmatHealth = 'off' | 'ok' | 'silent' | 'wrong-signal';

export function stackmatHealth({ listening, signalPresent, signalLevel }: StackmatSnapshot): StackmatHealth {
  if (!listening) return 'off';
  if (signalPresent) return 'ok';
  return signalLevel < 0.02 ? 'silent' : 'wrong-signal';
}
