/** The Square-2 and the Square-4: two layers of equal wedges, and a middle layer of two halves. */
import { type Object3D, Vector3 } from 'three';
import { sharedTweener, type Tween } from '../motion/tweener.ts';
import { type Direction, ownSlots } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { SlicingTwister } from '../toolbox/slicing-twister.ts';
import {
  applySquareFamilyMove,
  formatSquareFamilyMove,
  isSquareFamilyMove,
  isSquareFamilySolved,
  normalizeSquareTurn,
  parseSquareFamilyMoves,
  SQUARE_FAMILY_SPECS,
  type SquareFamilyMove,
  type SquareFamilySpec,
  type SquareFamilyState,
  solvedSquareFamilyState,
} from './square-family-notation.ts';
import { buildMiddleHalf, buildWedge, type Wedge } from './square-family-pieces.ts';

const UP = new Vector3(0, 1, 0);

/** A text is read whole or not at all: one that is not changes nothing. */
class SquareFamilyTwister extends SlicingTwister<SquareFamilyMove> {
  constructor(private readonly square: SquareFamilyModel) {
    super(square, (text) => parseSquareFamilyMoves(text, square.spec) ?? []);
  }

  protected allows = isSquareFamilyMove;

  override skippedWord(text: string): string | undefined {
    return parseSquareFamilyMoves(text, this.square.spec) ? undefined : text;
  }

  override setup(text: string): void {
    const moves = parseSquareFamilyMoves(text, this.square.spec);
    if (moves) this.setupMoves(moves, text);
  }

  /** The history is written with brackets, and a compact setup can't be read in one text with those. */
  protected override replayText(init: string, moves: string): string {
    return [...this.parse(init).map(formatSquareFamilyMove), moves].join(' ');
  }
}

export class SquareFamilyModel extends PuzzleModel<SquareFamilyMove> {
  readonly twister: SquareFamilyTwister = new SquareFamilyTwister(this);
  readonly spec: SquareFamilySpec;
  readonly sliceAxis: Vector3;
  state: SquareFamilyState;
  readonly pieces: readonly Wedge[];
  private readonly middle: Object3D[];
  private interaction: Tween | undefined;

  constructor(readonly puzzleType: 'sq2' | 'sq4') {
    super();
    const spec = SQUARE_FAMILY_SPECS[puzzleType];
    this.spec = spec;
    this.sliceAxis = new Vector3(Math.cos(spec.sliceAxisAngle), 0, Math.sin(spec.sliceAxisAngle));
    this.state = solvedSquareFamilyState(spec);
    this.pieces = this.hang(ownSlots(2 * spec.slotsPerLayer).map((id) => buildWedge(id, spec)));
    this.middle = pivotsOf(this.hang([buildMiddleHalf(true, spec), buildMiddleHalf(false, spec)]));
  }

  get complete(): boolean {
    return isSquareFamilySolved(this.state, this.spec);
  }

  currentProbe({ probe, pivot }: Wedge): Vector3 {
    return probe.clone().applyQuaternion(pivot.quaternion);
  }

  /** Runs `step` from 0 to 1, for a motion that is no move, such as a layer springing back. An earlier one lands first. */
  animateInteraction(frames: number, step: (progress: number) => void): void {
    this.finishInteractionTween();
    this.interaction = sharedTweener.tween(0, 1, frames, (progress) => {
      // Forgotten first: a last step that makes a move must not be run again by that move.
      if (progress === 1) this.interaction = undefined;
      step(progress);
      this.dirty = true;
      return progress === 1;
    });
  }

  finishInteractionTween(): void {
    if (this.interaction) sharedTweener.finish(this.interaction);
  }

  override finishAnimations(): void {
    this.finishInteractionTween();
    super.finishAnimations();
  }

  override dispose(): void {
    this.finishInteractionTween();
    super.dispose();
  }

  override reset(): void {
    this.finishAnimations();
    this.state = solvedSquareFamilyState(this.spec);
    super.reset();
  }

  beginMove(move: SquareFamilyMove, direction: Direction = 1): PivotAnim[] {
    this.finishInteractionTween();
    const { slotsPerLayer, unitAngle } = this.spec;
    const layerFrom = (slot: number) =>
      this.state.pieces.slice(slot, slot + slotsPerLayer).map((id) => this.pieces[id]!.pivot);
    // The second half of the top's slots and the first half of the bottom's.
    if (move.kind === 'slice')
      return turnPivots([...layerFrom(slotsPerLayer / 2), this.middle[0]!], this.sliceAxis, direction * Math.PI);
    const angleOf = (amount: number) => normalizeSquareTurn(amount, this.spec) * unitAngle;
    return [
      ...turnPivots(layerFrom(0), UP, -angleOf(move.top)),
      ...turnPivots(layerFrom(slotsPerLayer), UP, angleOf(move.bot)),
    ].filter(({ angle }) => angle !== 0);
  }

  protected moveToString = formatSquareFamilyMove;

  protected override advanceState(move: SquareFamilyMove): void {
    this.state = applySquareFamilyMove(this.state, move, this.spec);
  }
}
