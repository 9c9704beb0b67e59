/** The clock. A hand shows the hour that its dial has; the pivot under it carries only the turn that is under way. */
import { Group, Vector3 } from 'three';
import { ownSlots, wordsOf } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { PuzzleModel } from '../toolbox/puzzle-model.ts';
import type { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { StrictTwister } from '../toolbox/strict-twister.ts';
import { buildClockBody } from './clock-body.ts';
import {
  type ClockStep,
  clockDialDeltas,
  formatClockStep,
  isFinalPin,
  onDial,
  parseClockSteps,
  swapClockSides,
} from './clock-notation.ts';

export interface ClockState {
  /** The hours of the side that faces the viewer, then those of the other. */
  readonly posit: readonly number[];
  readonly rightSideUp: boolean;
}

const HOUR = Math.PI / 6;
const SPINDLE = new Vector3(0, 0, 1);

class ClockTwister extends StrictTwister<ClockStep> {
  /** No move may follow the final pins of a setup. */
  protected override replayText(init: string, moves: string): string {
    return [...wordsOf(init).filter((word) => !isFinalPin(word)), moves].join(' ');
  }
}

export class ClockModel extends PuzzleModel<ClockStep> {
  readonly puzzleType = 'clock';
  readonly twister: PuzzleTwister<ClockStep> = new ClockTwister(this, parseClockSteps);
  /** The front's first, however the clock is held. */
  private raw: readonly number[] = Array(18).fill(0);
  private flipped = false;
  private readonly hands = ownSlots(18).map(() => new Group());

  constructor() {
    super();
    this.pivots.push(...this.hands.map(() => new Group()));
    this.add(...buildClockBody(this.pivots, this.hands));
  }

  get state(): ClockState {
    return { posit: this.flipped ? swapClockSides(this.raw) : this.raw, rightSideUp: !this.flipped };
  }

  get complete(): boolean {
    return this.raw.every((hour) => hour === 0);
  }

  get animating(): boolean {
    return this.twister.busy;
  }

  /** The hours by which the move under way has turned a dial so far. Dials count as in `state`. */
  animOffset(dial: number): number {
    const { z, w } = this.pivots[this.flipped ? (dial + 9) % 18 : dial]!.quaternion;
    return (2 * Math.atan2(z, w)) / HOUR;
  }

  setState({ posit, rightSideUp }: ClockState): void {
    this.history.clear();
    this.show(rightSideUp ? posit : swapClockSides(posit), !rightSideUp);
    this.announce();
  }

  beginMove(step: ClockStep): PivotAnim[] {
    if (step.kind === 'flip') return [];
    return clockDialDeltas(step.move).flatMap((hours, dial) =>
      hours ? turnPivots([this.pivots[dial]!], SPINDLE, hours * HOUR) : [],
    );
  }

  override reset(): void {
    this.show(Array(18).fill(0), false);
    this.announce();
  }

  protected moveToString(step: ClockStep): string {
    return formatClockStep(step, this.flipped ? 1 : 0);
  }

  protected override advanceState(step: ClockStep): void {
    if (step.kind === 'flip') this.show(this.raw, !this.flipped);
    else
      this.show(
        clockDialDeltas(step.move).map((hours, dial) => hours + this.raw[dial]!),
        this.flipped,
      );
  }

  private show(hours: readonly number[], flipped: boolean): void {
    this.raw = hours.map(onDial);
    this.flipped = flipped;
    this.rotation.y = flipped ? Math.PI : 0;
    for (const [dial, hand] of this.hands.entries()) hand.rotation.z = this.raw[dial]! * HOUR;
    super.reset();
  }
}
