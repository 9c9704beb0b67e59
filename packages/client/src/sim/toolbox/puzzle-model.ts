/**
 * What every puzzle but the NxN cube is made of. A piece is built where it sits when solved and hung on a pivot; a move
 * only turns pivots, so no shape changes after construction.
 */
import { Group, Mesh, type Object3D } from 'three';
import { SimModel } from '../sim-model.ts';
import { landPivotAnims, type PivotAnim } from './pivot-anims.ts';
import type { PuzzleTwister } from './puzzle-twister.ts';

export interface Piece {
  readonly pivot: Object3D;
  readonly group: Group;
}

export function makePiece(meshes: readonly Object3D[]): Piece {
  const group = new Group().add(...meshes);
  return { pivot: new Group().add(group), group };
}

export const pivotsOf = (pieces: readonly Piece[]): Object3D[] => pieces.map(({ pivot }) => pivot);

/** A piece's id is the slot that it has when solved. */
export interface NumberedPiece extends Piece {
  readonly id: number;
}

export const numberedPiece = (pieces: readonly Piece[], id: number): NumberedPiece | undefined =>
  pieces[id] && { id, ...pieces[id] };

/** The texts of the moves made since the last setup. */
export class ModelMoveHistory {
  readonly moves: string[] = [];
  readonly redoStack: string[] = [];
  /** The text of the last setup. */
  init = '';

  get length(): number {
    return this.moves.length;
  }

  clear(): void {
    this.moves.length = 0;
    this.redoStack.length = 0;
  }

  record(text: string): void {
    this.moves.push(text);
    this.redoStack.length = 0;
  }
}

export abstract class PuzzleModel<Move> extends SimModel {
  readonly order = 0;
  readonly history = new ModelMoveHistory();
  abstract readonly puzzleType: string;
  abstract override readonly twister: PuzzleTwister<Move>;
  protected readonly pivots: Object3D[] = [];

  /** What the move would turn from the present state; changes nothing. */
  abstract beginMove(move: Move): PivotAnim[];
  /** Asked before the move is made. */
  protected abstract moveToString(move: Move): string;
  /** Nothing for a puzzle whose pivots are all its state. */
  protected advanceState?(move: Move): void;
  onAnimationStart?(): void;

  allPivots(): Object3D[] {
    return [...this.pivots];
  }

  finishMove(anims: readonly PivotAnim[], move: Move): void {
    const text = this.moveToString(move);
    this.land(anims, move);
    this.history.record(text);
    this.announce();
  }

  applyMoveInstant(move: Move): void {
    this.finishMove(this.beginMove(move), move);
  }

  applyMovesInstant(moves: readonly Move[]): void {
    this.reset();
    for (const move of moves) this.applyMoveInstant(move);
  }

  /** Neither recorded nor announced. */
  applyMoveSilent(move: Move): void {
    this.land(this.beginMove(move), move);
  }

  reset(): void {
    for (const pivot of this.pivots) pivot.quaternion.identity();
    this.dirty = true;
  }

  announce(): void {
    this.dirty = true;
    for (const callback of this.callbacks) callback();
  }

  override dispose(): void {
    this.twister.abandon();
    this.traverse((node) => {
      if (node instanceof Mesh) for (const part of [node.geometry, node.material].flat()) part.dispose();
    });
    this.callbacks.length = 0;
    this.pivots.length = 0;
    this.clear();
  }

  protected hang<Hung extends Piece>(pieces: Hung[]): Hung[] {
    this.pivots.push(...pivotsOf(pieces));
    this.add(...pivotsOf(pieces));
    return pieces;
  }

  protected land(anims: readonly PivotAnim[], move: Move): void {
    landPivotAnims(anims);
    this.advanceState?.(move);
  }

  /** The cut-away view: shows every piece but those that a move would turn now. */
  protected hideTurnedBy(move: Move | undefined): void {
    for (const pivot of this.pivots) pivot.visible = true;
    if (move !== undefined) for (const { pivot } of this.beginMove(move)) pivot.visible = false;
    this.dirty = true;
  }
}
