/** Leads the person through a scramble on the connected cube, and back to it when the cube has strayed. */

import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { createCorrectionSolver, type SolveBetween } from './correction-solver.ts';
import { type Correction, type GuidanceHint, guidanceStep } from './guidance-hints.ts';

export interface GuidanceContext {
  /** Of the scramble's slot: the same text in another slot begins anew. */
  id: string | number;
  scramble: string;
  targetFacelets: FaceletString;
  /** A rotation: how the cube is held. */
  orientation: string;
}

export interface GuidanceState {
  readonly correctionActive: boolean;
  readonly hint: GuidanceHint | undefined;
  /** Nothing while there is nothing to compare. */
  readonly match: boolean | undefined;
}

export const GUIDANCE_IDLE: GuidanceState = Object.freeze({
  correctionActive: false,
  hint: undefined,
  match: undefined,
});
const MATCHED: GuidanceState = Object.freeze({ ...GUIDANCE_IDLE, match: true });

/** Two wrong half turns are still a mistake; one turn more mixes the cube in another way. */
const TURNS_ASTRAY = 5;

const contextFields = ['id', 'scramble', 'orientation', 'targetFacelets'] as const;

export class ScrambleGuidance {
  private readonly solver: ReturnType<typeof createCorrectionSolver>;
  private connected = false;
  private running = false;
  private disposed = false;
  private context: GuidanceContext | undefined;
  private facelets: FaceletString | undefined;
  private correction: Correction | undefined;
  private needsFixup = false;
  /** A turn has completed the scramble: whatever follows is not scrambling, until the cube is solved. */
  private completed = false;
  /**
   * Above 0 the person is at the scramble, on the way back to it, or in a solve, and rests to read or to think: so many
   * turns astray would show that they mix the cube in another way. No number of them does in a solve, and whoever
   * connects an unsolved cube may be solving it.
   */
  private turnsOnTheWay = Number.POSITIVE_INFINITY;
  private generation = 0;
  private generationInFlight: number | undefined;
  private state = GUIDANCE_IDLE;

  constructor(private readonly options: { onChange(state: GuidanceState): void; solve: SolveBetween }) {
    this.solver = createCorrectionSolver({
      facelets: () => this.facelets,
      solve: options.solve,
      valid: (target) => this.needsFixup && target === this.context?.targetFacelets,
    });
  }

  snapshot = (): GuidanceState => this.state;

  get isOnTheWay(): boolean {
    return this.turnsOnTheWay > 0;
  }

  /** After a turn. */
  observe(facelets: FaceletString): { completedNow: boolean; state: GuidanceState } {
    return { completedNow: this.follow(facelets, true), state: this.state };
  }

  /** For a state that no turn has just led to. */
  syncFacelets(facelets: FaceletString): GuidanceState {
    this.follow(facelets, false);
    return this.state;
  }

  setConnected(connected: boolean): void {
    if (connected === this.connected) return;
    this.connected = connected;
    if (connected) return;
    this.reset({ completed: false });
    this.turnsOnTheWay = Number.POSITIVE_INFINITY;
  }

  setContext(context: GuidanceContext | undefined): void {
    if (contextFields.every((field) => context?.[field] === this.context?.[field])) return;
    this.context = context;
    this.reset({ completed: false });
  }

  setRunning(running: boolean): void {
    if (running === this.running) return;
    this.running = running;
    if (!running) return;
    this.reset({ completed: this.completed });
    this.turnsOnTheWay = Number.POSITIVE_INFINITY; // until the cube is solved or scrambled, even if the timer stops before
  }

  dispose(): void {
    this.disposed = true;
    this.reset({ completed: false });
  }

  private reset({ completed }: { completed: boolean }): void {
    this.generation++;
    this.completed = completed;
    this.correction = this.facelets = undefined;
    this.needsFixup = false;
    this.turnsOnTheWay = Math.max(TURNS_ASTRAY, this.turnsOnTheWay);
    this.publish(GUIDANCE_IDLE);
  }

  /** Says whether this has completed the scramble. */
  private follow(facelets: FaceletString, isTurn: boolean): boolean {
    const { context } = this;
    if (!context || this.running || !this.connected || this.disposed) return false;
    this.facelets = facelets;
    if (facelets === SOLVED_FACELETS && facelets !== context.targetFacelets) this.completed = false;
    if (this.completed) {
      if (facelets === context.targetFacelets) this.turnsOnTheWay = -1;
      // One turn after the whole scramble is one too many, and more are a solve.
      else if (isTurn) this.turnsOnTheWay = this.turnsOnTheWay < 0 ? 0 : Number.POSITIVE_INFINITY;
      this.publish(facelets === context.targetFacelets ? MATCHED : GUIDANCE_IDLE);
      return false;
    }
    const { scramble, targetFacelets, orientation } = context;
    const { needsFixup, ...state } = guidanceStep(scramble, targetFacelets, facelets, this.correction, orientation);
    const completedNow = state.match && isTurn;
    this.completed = completedNow;
    this.needsFixup = needsFixup;
    const done = facelets === SOLVED_FACELETS ? 0 : (state.hint?.done.length ?? 0);
    if (state.match) this.turnsOnTheWay = -1;
    else if (facelets === SOLVED_FACELETS || (state.hint && !state.correctionActive))
      this.turnsOnTheWay = done + TURNS_ASTRAY;
    else if (state.hint)
      this.turnsOnTheWay = Math.max(this.turnsOnTheWay, done - 1); // the first move of the way back may be chance
    else if (isTurn) this.turnsOnTheWay--;
    if (state.match || !state.correctionActive) this.correction = undefined;
    this.publish(state.match ? MATCHED : state);
    if (needsFixup) void this.correct(targetFacelets);
    return completedNow;
  }

  private async correct(target: FaceletString): Promise<void> {
    const { generation } = this;
    if (this.generationInFlight === generation) return;
    this.generationInFlight = generation;
    const correction = await this.solver.request(target);
    if (generation !== this.generation) return;
    if (correction && this.needsFixup && this.facelets) {
      this.correction = correction;
      this.follow(this.facelets, false);
    }
    this.generationInFlight = undefined;
  }

  private publish(state: GuidanceState): void {
    this.state = state;
    if (!this.disposed) this.options.onChange(state);
  }
}
