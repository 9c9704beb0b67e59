/** What a turn of the cube means to the timer: a step of the scramble, the start, a move of the solve, or the stop. */

import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { TimerPhase } from '../../base/timer-phase.ts';
import type { ColorNeutralLevel } from '../../catalogue/color-neutral.ts';
import { is3x3NonFmcEvent, is3x3SightedEvent, type TimerEventId } from '../../catalogue/timer-events.ts';
import type { FaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { isTrainingTargetReached, trainingTargetStage } from '../../puzzles/training/training-targets.ts';
import { colorNeutralTrainingCandidates } from '../../trainers/training-orientations.ts';
import type { SolveBetween } from './guidance/correction-solver.ts';
import { type GuidanceContext, type GuidanceState, ScrambleGuidance } from './guidance/scramble-guidance.ts';
import type { CubeMoveMetadata } from './smart-cube-driver.ts';

export interface CubeTimerContext extends Omit<GuidanceContext, 'targetFacelets'> {
  event: TimerEventId;
  targetFacelets: FaceletString | undefined;
  cnMode?: ColorNeutralLevel;
}

export interface CubeMove {
  move: string;
  timestamp: number;
  /** After the move. */
  facelets?: FaceletString | undefined;
  metadata?: CubeMoveMetadata | undefined;
}

export interface CubeMoveOutcome {
  /** Passed to `onMove`. */
  delivered: boolean;
  futureHistory: boolean;
  guidanceCompleted: boolean;
  /** Only the scramble's last move is left; once a scramble. */
  guidancePenultimate: boolean;
  recorded: boolean;
  started: boolean;
}

export interface SmartCubeTimerOptions {
  getPhase(): TimerPhase;
  isTimingEnabled(): boolean;
  canStartAttempt(): boolean;
  autoReadyOnScramble(): boolean;
  armFromCube(): boolean;
  /** Whether the timer waits because the cube has armed it, and no hand. */
  isArmedByCube(): boolean;
  /** Whether the timer may be armed anew for a scramble that it was, or should have been, armed for. */
  mayArmAgain(turnedAt: number): boolean;
  cancelArm(): void;
  startFromCube(time: number): boolean;
  stopFromCube(time: number): boolean;
  recordMove(move: CubeMove): void;
  onMove(move: CubeMove): void;
  onGuidanceChange(state: GuidanceState): void;
  solve: SolveBetween;
}

/** What is fixed when a run begins, since the next scramble may arrive before it ends. */
interface Run {
  event: TimerEventId | undefined;
  orientations: readonly string[];
  /** Nothing for an event that ends with the solved cube. */
  trainingComplete?: boolean | undefined;
}

const NOTHING: CubeMoveOutcome = {
  delivered: false,
  futureHistory: false,
  guidanceCompleted: false,
  guidancePenultimate: false,
  recorded: false,
  started: false,
};
const contextFields = ['event', 'id', 'scramble', 'orientation', 'cnMode', 'targetFacelets'] as const;
const startablePhases: readonly TimerPhase[] = ['inspecting', 'holding', 'ready'];

function reachesTrainingTarget({ event, orientations }: Run, facelets: FaceletString | undefined): boolean | undefined {
  if (!facelets || !event || !trainingTargetStage(event)) return undefined;
  return orientations.some((orientation) => isTrainingTargetReached(event, facelets, orientation));
}

export class SmartCubeTimerController {
  private readonly guidance: ScrambleGuidance;
  private connected = false;
  private disposed = false;
  private context: CubeTimerContext | undefined;
  private run: Run | undefined;
  private lastFacelets: FaceletString | undefined;
  private penultimateObserved = false;

  constructor(private readonly options: SmartCubeTimerOptions) {
    this.guidance = new ScrambleGuidance({ onChange: options.onGuidanceChange, solve: options.solve });
  }

  getGuidanceSnapshot = (): GuidanceState => this.guidance.snapshot();

  /** Whether the cube is mixed and the person done with that, so that a rest means the solve is next. */
  get isReadyToSolve(): boolean {
    const { lastFacelets } = this;
    const target = this.context?.targetFacelets;
    return !target || lastFacelets === target || (lastFacelets !== SOLVED_FACELETS && !this.guidance.isOnTheWay);
  }

  setConnected(connected: boolean): void {
    if (this.disposed) return;
    this.connected = connected;
    if (!connected) this.lastFacelets = undefined;
    this.guidance.setConnected(connected);
  }

  setContext(context: CubeTimerContext | undefined): void {
    if (contextFields.every((field) => context?.[field] === this.context?.[field])) return;
    this.context = context;
    this.penultimateObserved = false;
    const targetFacelets = context?.targetFacelets;
    this.guidance.setContext(context && targetFacelets ? { ...context, targetFacelets } : undefined);
  }

  setRunning(running: boolean): void {
    if (running) this.enterRun(this.context);
    else {
      this.run = undefined;
      this.guidance.setRunning(false);
    }
  }

  /** A state that came without a move never arms or stops the timer. */
  syncFacelets(facelets: FaceletString): GuidanceState {
    this.lastFacelets = facelets;
    if (this.run) this.run.trainingComplete = reachesTrainingTarget(this.run, facelets);
    return this.guidance.syncFacelets(facelets);
  }

  move(event: CubeMove): CubeMoveOutcome {
    const futureHistory = event.metadata?.futureHistory === true;
    if (!this.connected) return { ...NOTHING, futureHistory };
    const outcome = this.interpret(event, futureHistory);
    const delivered = this.connected && !futureHistory;
    if (this.connected) this.lastFacelets = event.facelets ?? this.lastFacelets;
    if (delivered) this.options.onMove(event);
    return { ...NOTHING, ...outcome, futureHistory, delivered };
  }

  /** Says whether that stopped the timer. */
  solved(time: number): boolean {
    const event = this.run?.event ?? this.context?.event;
    if (!this.connected || !this.isRunning() || !event) return false;
    return is3x3NonFmcEvent(event) && !trainingTargetStage(event) && this.stop(time);
  }

  dispose(): void {
    this.disposed = true;
    this.connected = false;
    this.context = this.run = this.lastFacelets = undefined;
    this.guidance.dispose();
  }

  private isRunning(): boolean {
    return this.run !== undefined || this.options.getPhase() === 'running';
  }

  private mayTime(context: CubeTimerContext | undefined): boolean {
    const { options } = this;
    return (
      context !== undefined &&
      is3x3SightedEvent(context.event) &&
      options.isTimingEnabled() &&
      options.canStartAttempt()
    );
  }

  private interpret(event: CubeMove, futureHistory: boolean): Partial<CubeMoveOutcome> {
    const { context, options } = this;
    if (this.isRunning()) return this.record(event, context);
    if (futureHistory) return {};
    if (this.mayTime(context) && this.isAwaited(event, context) && options.startFromCube(event.timestamp)) {
      return { ...this.record(event, context), started: true };
    }
    if (!event.facelets || !context?.targetFacelets || !is3x3NonFmcEvent(context.event)) return {};
    return context === this.context ? this.guide(event.facelets, context) : {};
  }

  /** Whether the timer waits for this turn to start it. */
  private isAwaited({ facelets, timestamp }: CubeMove, context: CubeTimerContext | undefined): boolean {
    const { options, lastFacelets } = this;
    const solvesCube = facelets === SOLVED_FACELETS;
    const leavesSolved = lastFacelets === SOLVED_FACELETS;
    if (startablePhases.includes(options.getPhase())) {
      // That is fidgeting, or the next scramble. But whoever arms the timer by hand means the turn that follows.
      const isIdleTurn = solvesCube || (leavesSolved && options.isArmedByCube());
      if (isIdleTurn) options.cancelArm();
      return !isIdleTurn;
    }
    // Something covered the timer when the scramble was finished, or since: the solve counts all the same.
    const isScrambled = lastFacelets !== undefined && lastFacelets === context?.targetFacelets && !leavesSolved;
    return isScrambled && !solvesCube && options.mayArmAgain(timestamp) && options.armFromCube();
  }

  private guide(facelets: FaceletString, context: CubeTimerContext): Partial<CubeMoveOutcome> {
    const {
      completedNow,
      state: { hint },
    } = this.guidance.observe(facelets);
    const atLastMove = hint?.current !== undefined && hint.done.length > 0 && hint.pending.length === 0;
    const guidancePenultimate = atLastMove && !this.penultimateObserved;
    this.penultimateObserved ||= atLastMove;
    if (completedNow && context === this.context && this.mayTime(context) && this.options.autoReadyOnScramble()) {
      const phase = this.options.getPhase();
      if (phase === 'idle' || phase === 'stopped') this.options.armFromCube();
    }
    return { guidanceCompleted: completedNow, guidancePenultimate };
  }

  /** A training attempt ends when the cube reaches its target after having been away from it. */
  private record(event: CubeMove, context: CubeTimerContext | undefined): Partial<CubeMoveOutcome> {
    const run = this.enterRun(context);
    this.options.recordMove(event);
    const wasComplete = run.trainingComplete;
    run.trainingComplete = reachesTrainingTarget(run, event.facelets) ?? wasComplete;
    if (wasComplete === false && run.trainingComplete) this.stop(event.timestamp);
    return { recorded: true };
  }

  private enterRun(context: CubeTimerContext | undefined): Run {
    let { run } = this;
    if (!run) {
      const orientations = context
        ? colorNeutralTrainingCandidates(
            context.event,
            context.targetFacelets,
            context.orientation,
            context.cnMode ?? 'none',
          )
        : [''];
      run = { event: context?.event, orientations };
      run.trainingComplete = reachesTrainingTarget(run, this.lastFacelets ?? context?.targetFacelets);
      this.run = run;
    }
    this.guidance.setRunning(true);
    return run;
  }

  private stop(time: number): boolean {
    const accepted = this.options.stopFromCube(time);
    if (accepted) this.setRunning(false);
    return accepted;
  }
}
