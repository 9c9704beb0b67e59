/** The Ivy Cube. Every other corner of the cube turns, and takes the three leaves round it along. */
import { IVY_CORNER_CENTERS } from '../../puzzles/small/ivy-solver.ts';
import { THIRD_TURN } from '../toolbox/corner-turn-model.ts';
import { positionOf } from '../toolbox/cube-places.ts';
import { cycled, isInOwnSlots, ownSlots } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { IVY_CORNERS, type IvyMove, parseIvyMoves } from './ivy-notation.ts';
import { buildIvyPieces } from './ivy-pieces.ts';

const axisVec = IVY_CORNERS.map((corner) => positionOf(corner).normalize());

export class IvyModel extends PuzzleModel<IvyMove> {
  readonly puzzleType = 'ivy';
  readonly twister: PuzzleTwister<IvyMove> = new PuzzleTwister(this, parseIvyMoves);
  pivotAtFace = ownSlots(6);
  readonly cornerTwist = [0, 0, 0, 0];
  private readonly pieces = buildIvyPieces();

  constructor() {
    super();
    this.hang([...this.pieces.corners, ...this.pieces.centers]);
  }

  get complete(): boolean {
    return isInOwnSlots(this.pivotAtFace) && this.cornerTwist.every((twist) => twist === 0);
  }

  beginMove({ axis, times }: IvyMove): PivotAnim[] {
    const { corners, centers } = this.pieces;
    const turned = [corners[axis]!, ...IVY_CORNER_CENTERS[axis]!.map((face) => centers[this.pivotAtFace[face]!]!)];
    return turnPivots(pivotsOf(turned), axisVec[axis]!, times === 2 ? THIRD_TURN : -THIRD_TURN);
  }

  override reset(): void {
    this.pivotAtFace = ownSlots(6);
    this.cornerTwist.fill(0);
    super.reset();
    this.announce();
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? { axis: 0, times: 1, name: 'R' } : undefined);
  }

  protected moveToString = ({ name }: IvyMove): string => name;

  protected override advanceState({ axis, times }: IvyMove): void {
    this.pivotAtFace = cycled(this.pivotAtFace, IVY_CORNER_CENTERS[axis]!, times === 2 ? -1 : 1);
    this.cornerTwist[axis] = (this.cornerTwist[axis]! + times) % 3;
  }
}
