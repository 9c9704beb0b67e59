/*
 * Turns a corner move into pivot animations: the subclass picks the pivots, and this class
 * supplies the axis and the signed angle.
 */
import type { Object3D, Vector3 } from 'three';
import type { Triple } from '../define.ts';
import type { CornerMove } from './move-words.ts';
import { type PivotAnim, turnPivots } from './pivot-anims.ts';
import { unitVector } from './plane-solids.ts';
import { PuzzleModel } from './puzzle-model.ts';

export const THIRD_TURN = (2 * Math.PI) / 3;

/** A puzzle that turns by thirds about its corners. One that has `Other` moves as well begins those itself. */
export abstract class CornerTurnModel<Other = never> extends PuzzleModel<CornerMove | Other> {
  /**
   * Indexed by `move.corner`, so `corners` must come in the order that the moves count by.
   */
  readonly axes: readonly Vector3[];

  constructor(corners: readonly Triple[]) {
    super();
    this.axes = corners.map(unitVector);
  }

  /**
   * Must change nothing: `setCarve` also calls it, with no move made.
   */
  protected abstract pivotsForMove(move: CornerMove): Object3D[];

  beginMove(move: CornerMove): PivotAnim[] {
    // A plain move has dir -1 and so turns by -120°.
    return turnPivots(this.pivotsForMove(move), this.axes[move.corner]!, move.dir * THIRD_TURN);
  }

  setCarve(isCarved: boolean): void {
    const hidden = isCarved ? this.pivotsForMove({ corner: 0, dir: 1 }) : [];
    for (const pivot of this.pivots) pivot.visible = !hidden.includes(pivot);
    this.dirty = true;
  }
}
