/*
 * Ties the Rex Cube's state to the meshes that show it. The state lists, for each slot, the id of
 * the piece that is there, while `pieces` is indexed by id and never reordered. A move finds its
 * pivots by going from slot to id to piece, and the state itself is replaced by a new one.
 */
import type { Object3D } from 'three';
import { SIZE } from '../define.ts';
import { CornerTurnModel } from '../toolbox/corner-turn-model.ts';
import { CUBE_CORNERS, directionsOf, formatCubeCornerMove, parseCubeCornerMoves } from '../toolbox/cube-places.ts';
import type { CornerMove } from '../toolbox/move-words.ts';
import { bodyMaterial, coreSphere } from '../toolbox/piece-meshes.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { buildRexPieces } from './rex-pieces.ts';
import { applyRexMove, isRexSolved, REX_CYCLES, REX_KINDS, rexSolvedState } from './rex-state.ts';

type RexPieceKind = 'center' | 'petal' | 'edge';

export class RexModel extends CornerTurnModel {
  readonly puzzleType = 'rex';
  readonly twister: PuzzleTwister<CornerMove> = new PuzzleTwister(this, parseCubeCornerMoves);
  state = rexSolvedState();
  private readonly pieces = buildRexPieces();

  constructor() {
    super(directionsOf(CUBE_CORNERS));
    for (const kind of REX_KINDS) this.hang(this.pieces[kind]);
    this.add(coreSphere(SIZE, bodyMaterial()));
  }

  get complete(): boolean {
    return isRexSolved(this.state);
  }

  stateOf(kind: RexPieceKind): readonly number[] {
    return this.state[`${kind}s`];
  }

  /** The corners whose turn would move the piece now. */
  candidateCornersForPiece(kind: RexPieceKind, id: number): number[] {
    // Looks for the slot where the piece is now, not the one it came from. In the solved state
    // petal 0 is in slot 0, which the cycles of corners 2, 3 and 6 contain, so the answer is [2,
    // 3, 6].
    const slot = this.stateOf(kind).indexOf(id);
    return REX_CYCLES.flatMap((cycles, corner) => (cycles[`${kind}s`].flat().includes(slot) ? corner : []));
  }

  override reset(): void {
    this.state = rexSolvedState();
    super.reset();
  }

  protected pivotsForMove({ corner }: CornerMove): Object3D[] {
    return REX_KINDS.flatMap((kind) =>
      REX_CYCLES[corner]![kind].flat().map((slot) => this.pieces[kind][this.state[kind][slot]!]!.pivot),
    );
  }

  protected moveToString = formatCubeCornerMove;

  protected override advanceState(move: CornerMove): void {
    this.state = applyRexMove(this.state, move);
  }
}
