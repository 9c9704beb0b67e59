/** What a solve keeps of the smart cube that it was made on. Nothing that fails here can cost the solve. */
import { applyTrainingPreRotation } from '../../catalogue/training-rotations.ts';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import { type RecordedDevice, SolveRecorder } from '../../recon/recording/solve-recorder.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import type { AppServices } from '../app-services.ts';
import { settingsOf } from '../core/root-selectors.ts';
import type { SolveListener } from '../solving/solve-listeners.ts';
import { cubePreRotation } from './cube-context.ts';

/** How the cube stands when a run starts. */
export interface CubeAtStart {
  device: RecordedDevice | undefined;
  /**
   * A grip is recorded only if this and `initial` are both there.
   */
  reference: Quaternion | undefined;
  initial: Quaternion | undefined;
}

/**
 * `started` opens an attempt, moves and gyro readings fill it, and `extraFields` closes it. While
 * `attempt` is undefined, readings are dropped.
 */
export class CubeRecording implements SolveListener {
  private readonly attemptRecorder = new SolveRecorder();
  /** The scramble is in the cube's own turns, as its moves are. */
  private attempt: (Pick<SolveRecord, 'event' | 'scramble'> & { startedAtMs: number }) | undefined;

  constructor(
    private readonly on: Pick<AppServices, 'root' | 'solving'>,
    private readonly cube: () => CubeAtStart,
  ) {}

  started: NonNullable<SolveListener['started']> = (startedAtMs, place) => {
    // Cleared before the early return, or a run without a place or a device would add its moves to
    // the attempt before it.
    this.attempt = undefined;
    const { device, reference, initial } = this.cube();
    if (!place || !device) return;
    const state = this.on.root.getState();
    const { preScrT, recordGyro } = settingsOf(state);
    const { event, scramble } = place.snapshot;
    const orientation = cubePreRotation(state);
    const grip = recordGyro && reference && initial ? { reference, initial, orientation } : undefined;
    this.attemptRecorder.begin(startedAtMs, device, grip);
    this.attempt = { event, scramble: applyTrainingPreRotation(event, scramble, preScrT), startedAtMs };
    // Without a grip the first stance goes in as an ordinary reading, at time 0. This has to
    // follow the assignment of `attempt`, which `recordGyro` checks along with the setting.
    if (initial && !grip) this.recordGyro(initial, startedAtMs);
  };

  recordMove(move: string, timestamp: number): void {
    if (!this.attempt) return;
    try {
      this.attemptRecorder.recordMove(move, timestamp);
      // Inside the `try` as well, so an error from a listener to the stages does not reach the
      // caller either.
      this.on.solving.observeMoves(this.attemptRecorder.stageEnds(this.attempt));
    } catch (error) {
      console.warn('[timer] recording a move failed:', error); // this very move may have to stop the timer
    }
  }

  recordGyro(reading: Quaternion, timestamp: number): void {
    if (this.attempt && settingsOf(this.on.root.getState()).recordGyro) {
      // Counted from the start of the run: a reading at 5120 in a run begun at 5000 is kept at
      // 120. Moves are handed over with their timestamp unchanged.
      this.attemptRecorder.recordGyro(reading, timestamp - this.attempt.startedAtMs);
    }
  }

  extraFields: NonNullable<SolveListener['extraFields']> = ({ timeMs }) => {
    if (!this.attempt) return undefined;
    const { event, scramble } = this.attempt;
    // Let go before the recorder finishes, so that even if that throws, later moves are ignored
    // and a second call gives undefined.
    this.attempt = undefined;
    return { scramble, ...this.attemptRecorder.finishSolveFields({ event, scramble, timeMs }) };
  };
}
