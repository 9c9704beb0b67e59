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
/** No number of turns shows that in a solve, and whoever connects an unsolved cube may be solving it. */
const MAY_BE_SOLVING = Number.POSITIVE_INFINITY;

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
  /** Set once a turn has completed the scramble: whatever follows is not scrambling, until the cube is solved. */
  private turnsSinceScrambled: number | undefined;
  /** How many more would show that the person mixes the cube in another way. */
  private turnsUntilAstray = MAY_BE_SOLVING;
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

  /** The person is at the scramble or in a solve, and rests to read or to think. */
  get isOnTheWay(): boolean {
    return this.turnsUntilAstray > 0;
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
    if (!connected) this.reset(MAY_BE_SOLVING);
  }

  setContext(context: GuidanceContext | undefined): void {
    if (contextFields.every((field) => context?.[field] === this.context?.[field])) return;
    this.context = context;
    this.reset();
  }

  setRunning(running: boolean): void {
    if (running === this.running) return;
    this.running = running;
    // Until the cube is solved or scrambled, even if the timer stops before.
    if (running) this.reset(MAY_BE_SOLVING, this.turnsSinceScrambled);
  }

  dispose(): void {
    this.disposed = true;
    this.reset();
  }

  private reset(turnsUntilAstray = Math.max(TURNS_ASTRAY, this.turnsUntilAstray), turnsSinceScrambled?: number): void {
    this.generation++;
    this.turnsUntilAstray = turnsUntilAstray;
    this.turnsSinceScrambled = turnsSinceScrambled;
    this.correction = this.facelets = undefined;
    this.needsFixup = false;
    this.publish(GUIDANCE_IDLE);
  }

  /** Says whether this has completed the scramble. */
  private follow(facelets: FaceletString, isTurn: boolean): boolean {
    const { context } = this;
    if (!context || this.running || !this.connected || this.disposed) return false;
    this.facelets = facelets;
    const { scramble, targetFacelets, orientation } = context;
    if (facelets === targetFacelets) {
      const completedNow = isTurn && this.turnsSinceScrambled === undefined;
      if (isTurn || this.turnsSinceScrambled) this.turnsSinceScrambled = 0;
      this.turnsUntilAstray = 0;
      this.needsFixup = false;
      this.correction = undefined;
      this.publish(MATCHED);
      return completedNow;
    }
    if (facelets === SOLVED_FACELETS) this.turnsSinceScrambled = undefined;
    if (this.turnsSinceScrambled !== undefined) {
      // One turn after the whole scramble is one too many, and more are a solve.
      if (isTurn && ++this.turnsSinceScrambled > 1) this.turnsUntilAstray = MAY_BE_SOLVING;
      this.publish(GUIDANCE_IDLE);
      return false;
    }
    const { needsFixup, ...state } = guidanceStep(scramble, targetFacelets, facelets, this.correction, orientation);
    if (facelets === SOLVED_FACELETS) this.turnsUntilAstray = TURNS_ASTRAY;
    else if (state.hint && !state.correctionActive) this.turnsUntilAstray = TURNS_ASTRAY + state.hint.done.length;
    // The first move of the way back may be chance.
    else if (state.hint) this.turnsUntilAstray = Math.max(this.turnsUntilAstray, state.hint.done.length - 1);
    else if (isTurn) this.turnsUntilAstray--;
    this.needsFixup = needsFixup;
    if (!state.correctionActive) this.correction = undefined;
    this.publish(state);
    if (needsFixup) void this.correct(targetFacelets);
    return false;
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
