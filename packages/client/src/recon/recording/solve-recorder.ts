/** Listens to a smart cube while the timer runs, and at the stop has the fields that the solve keeps of it. */
import { inverseRotationQuat, multiplyQuat, type Quaternion } from '../../puzzles/cube/quaternions.ts';
import { applySensorBasis, sensorBasisForBrand } from '../../puzzles/cube/sensor-basis.ts';
import type { MoveRecord, SolveRecord } from '../../records/timer-records.ts';
import type { StageSplitState } from '../../timer/manual-stage-marker.ts';
import { StageFollower } from '../stages/stage-follower.ts';
import { computeStageSegments, prepareCaseLabels, THREE_BY_THREE_STAGE_EVENTS } from '../stages/stage-segments.ts';
import { encodeGyroTrack, GyroSampleBuffer } from './gyro-track.ts';
import { MoveLogRecorder } from './move-log-recorder.ts';

export type RecordedDevice = NonNullable<SolveRecord['device']>;
export type RecordedFields = Pick<SolveRecord, 'moves' | 'device' | 'gyro' | 'stageSegments'>;

/** With it, orientations are measured from the solving position; without, they are the sensor's own. */
export interface AttemptGrip {
  /** What the sensor reads with the cube in the solving position. */
  readonly reference: Quaternion;
  /** What it read at the start. */
  readonly initial: Quaternion;
  /** The rotation that comes before the event's scrambles. */
  readonly orientation: string;
}

export class SolveRecorder {
  private readonly log = new MoveLogRecorder();
  private readonly samples = new GyroSampleBuffer();
  private active = false;
  private device: RecordedDevice | undefined;
  private grip: AttemptGrip | undefined;
  private follower: StageFollower | undefined;

  constructor() {
    prepareCaseLabels();
  }

  begin(startMs: number, device?: RecordedDevice, grip?: AttemptGrip): void {
    this.reset();
    this.log.begin(startMs);
    this.active = true;
    this.device = device && { model: device.model, name: device.name };
    this.grip = structuredClone(grip);
    if (grip) this.recordGyro(grip.initial, 0);
  }

  /** On the clock of `startMs`. */
  recordMove(move: string, timestampMs: number): boolean {
    return this.log.record(move, timestampMs);
  }

  /** In ms from the start. */
  recordGyro(reading: Quaternion, tMs: number): boolean {
    const { active, grip, device } = this;
    if (!active) return false;
    if (!grip) return this.samples.push(reading, tMs);
    const held = applySensorBasis(reading, grip.reference, { basis: sensorBasisForBrand(device?.model) });
    return this.samples.push(multiplyQuat(inverseRotationQuat(grip.orientation), held), tMs);
  }

  snapshotMoves(): MoveRecord[] {
    return this.log.snapshot();
  }

  /** When the stages that are complete by now ended. Made to be asked after every move: only new moves cost anything. */
  stageEnds({ event, scramble }: Pick<SolveRecord, 'event' | 'scramble'>): StageSplitState['stages'] {
    if (!THREE_BY_THREE_STAGE_EVENTS.has(event)) return {};
    if (this.follower?.scramble !== scramble) this.follower = new StageFollower(scramble);
    const [cross, f2l, oll] = this.follower.follow(this.log.moves).progress().ends;
    return { ...(cross && { cross: cross.ts }), ...(f2l && { f2l: f2l.ts }), ...(oll && { oll: oll.ts }) };
  }

  /** An attempt without a move was not made on this cube, and keeps nothing of it. */
  finish(): Pick<RecordedFields, 'device' | 'gyro'> & { moves: MoveRecord[] } {
    const { device, grip } = this;
    const moves = this.log.take();
    const gyro = encodeGyroTrack(this.samples.take(), grip && 'scramble');
    this.reset();
    return moves.length > 0 ? { moves, ...(device && { device }), ...(gyro && { gyro }) } : { moves };
  }

  finishSolveFields(solve: Pick<SolveRecord, 'event' | 'scramble' | 'timeMs'>): RecordedFields {
    const recorded = this.finish();
    if (recorded.moves.length === 0) return {};
    // By its own clock the cube may be a little ahead, but no move follows the stop.
    const moves = recorded.moves.map((move) => ({ ...move, ts: Math.min(move.ts, solve.timeMs) }));
    const stageSegments = computeStageSegments({ ...solve, moves });
    return { ...recorded, moves, ...(stageSegments && { stageSegments }) };
  }

  reset(): void {
    this.log.reset();
    this.samples.reset();
    this.active = false;
    this.device = undefined;
    this.grip = undefined;
    this.follower = undefined;
  }
}
