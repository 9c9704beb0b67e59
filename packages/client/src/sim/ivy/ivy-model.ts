/** The Ivy Cube. Every other corner of the cube turns, and takes the three leaves round it along. */
import type { Vector3 } from 'three';
import { IVY_CORNER_CENTERS } from '../../puzzles/small/ivy-solver.ts';
import { THIRD_TURN } from '../toolbox/corner-turn-model.ts';
import { positionOf } from '../toolbox/cube-places.ts';
import { cycled, isInOwnSlots, ownSlots } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { IVY_CORNERS, type IvyMove, ivyMove, parseIvyMoves } from './ivy-notation.ts';
import { buildIvyPieces } from './ivy-pieces.ts';

const axisVec = IVY_CORNERS.map((corner) => positionOf(corner).normalize());

export class IvyModel extends PuzzleModel<IvyMove> {
  readonly puzzleType = 'ivy';
  readonly twister: PuzzleTwister<IvyMove> = new PuzzleTwister(this, parseIvyMoves);
  /**
   * Indexed by face, with the number of the leaf that lies there now. Finding the face of a leaf
   * takes an indexOf.
   */
  pivotAtFace = ownSlots(6);
  /**
   * Clockwise thirds turned by each corner, kept within 0 to 2.
   */
  readonly cornerTwist = [0, 0, 0, 0];
  private readonly pieces = buildIvyPieces();

  constructor() {
    super();
    this.hang([...this.pieces.corners, ...this.pieces.centers]);
  }

  get complete(): boolean {
    return isInOwnSlots(this.pivotAtFace) && this.cornerTwist.every((twist) => twist === 0);
  }

  cornerAxisVec(axis: number): Vector3 {
    // The axes are shared by all models and by every turn, so the caller gets a copy that it may
    // change.
    return axisVec[axis]!.clone();
  }

  /** The two grips whose turn would move the leaf now. */
  cornersForCenterPiece(id: number): number[] {
    const face = this.pivotAtFace.indexOf(id);
    return IVY_CORNER_CENTERS.flatMap((faces, axis) => (faces.some((around) => around === face) ? axis : []));
  }

  /** The move that follows a drag round a grip's axis; a negative one is clockwise, seen from outside. */
  pickMove(axis: number, dragSign: number): IvyMove {
    return ivyMove(axis, dragSign < 0 ? 1 : 2);
  }

  /**
   * A grip's corner turns in place and is taken by its axis, but the leaves travel and must be
   * looked up by face. Two clockwise thirds are shown as one third the other way, the shorter path
   * to the same place.
   */
  beginMove({ axis, times }: IvyMove): PivotAnim[] {
    const { corners, centers } = this.pieces;
    const turned = [corners[axis]!, ...IVY_CORNER_CENTERS[axis]!.map((face) => centers[this.pivotAtFace[face]!]!)];
    return turnPivots(pivotsOf(turned), axisVec[axis]!, times === 2 ? THIRD_TURN : -THIRD_TURN);
  }

  override reset(): void {
    this.pivotAtFace = ownSlots(6);
    this.cornerTwist.fill(0);
    super.reset();
    // Comes last, when both the leaves and the twists are back at their solved values.
    this.announce();
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? ivyMove(0, 1) : undefined);
  }

  protected moveToString = ({ name }: IvyMove): string => name;

  protected override advanceState({ axis, times }: IvyMove): void {
    // Going round a cycle of three twice is the same as going back once, hence the -1. The twist
    // simply adds up: two counterclockwise turns give 2 + 2 = 4, which leaves 1.
    this.pivotAtFace = cycled(this.pivotAtFace, IVY_CORNER_CENTERS[axis]!, times === 2 ? -1 : 1);
    this.cornerTwist[axis] = (this.cornerTwist[axis]! + times) % 3;
  }
}
