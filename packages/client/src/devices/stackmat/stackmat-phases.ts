/**
 * The phase of a timer, from its letters and from its time.
 *
 * Some timers send a letter that means "stopped" all through a run. A rising time is a running timer whatever the
 * letter says, and a run that was recognised so is over when its time stands still. Other runs go by their letters.
 */
import { type StackmatPacket, type StackmatPhase, stackmatPhaseFromPacket } from './stackmat-packet.ts';

/** Two may be one packet heard twice. */
const STILL_PACKETS = 3;
/** A jump from zero to more than this is a result that was made while nobody listened. */
const FIRST_READING_MS = 1000;
/** Away from zero one step up proves nothing: the checksum does not see digits that changed places. */
const SURE_RISES = 2;

export class StackmatPhases {
  /** "ended": the display still shows the result of such a run, under whatever letter. */
  byTime: 'no' | 'running' | 'ended' = 'no';
  private lastMs: number | undefined;
  private equalPackets = 0;
  private rises = 0;
  private hasMoved = false;

  follow(packet: StackmatPacket, previous: StackmatPhase): StackmatPhase {
    const { totalMs } = packet;
    const { lastMs } = this;
    const byLetter = stackmatPhaseFromPacket(packet, previous);
    this.lastMs = totalMs;
    this.equalPackets = totalMs === lastMs ? this.equalPackets + 1 : 1;
    this.hasMoved ||= totalMs !== (lastMs ?? totalMs);
    const standsStill = this.equalPackets >= STILL_PACKETS;
    if (byLetter !== 'stopped' || standsStill || totalMs < (lastMs ?? 0)) this.rises = 0;
    else if (totalMs > (lastMs ?? totalMs)) this.rises++;

    if (totalMs === 0 || (this.byTime === 'ended' && this.equalPackets === 1)) this.byTime = 'no';
    if (this.byTime === 'running') {
      if (standsStill) this.byTime = 'ended';
    } else if (this.rises >= SURE_RISES || (this.rises === 1 && lastMs === 0 && totalMs <= FIRST_READING_MS)) {
      this.byTime = 'running';
    }
    if (this.byTime === 'no' && byLetter === 'running' && totalMs > 0 && standsStill && !this.hasMoved) {
      // No run at all, but an old result under the letter for running: it may have been stored already.
      this.byTime = 'ended';
      return 'idle';
    }
    if (this.byTime === 'no') return byLetter;
    return this.byTime === 'running' ? 'running' : 'stopped';
  }
}
