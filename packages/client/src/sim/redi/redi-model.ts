/*
 * Ties the meshes of a Redi Cube to a table of its edges and corner twists. A move's pieces are
 * looked up in that table as it stood before the move, and only then may the table advance. The
 * table knows nothing of how the whole cube is held: that lives in the model's quaternion alone.
 */
import type { Object3D } from 'three';
import { DINO_EDGES } from '../dino/dino-state.ts';
import { CornerTurnModel } from '../toolbox/corner-turn-model.ts';
import { directionsOf } from '../toolbox/cube-places.ts';
import type { CornerMove } from '../toolbox/move-words.ts';
import { type NumberedPiece, numberedPiece, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { buildRediCore, buildRediCorner, buildRediEdge } from './redi-pieces.ts';
import { readRediScramble } from './redi-scramble.ts';
import {
  applyRediMove,
  formatRediMove,
  isRediSolved,
  parseRediMoves,
  REDI_CORNERS,
  rediEdgeCycle,
  rediSolvedState,
} from './redi-state.ts';

export class RediModel extends CornerTurnModel {
  readonly puzzleType = 'redi';
  readonly twister: PuzzleTwister<CornerMove> = new PuzzleTwister(this, parseRediMoves);
  state = rediSolvedState();
  private readonly edges = this.hang(DINO_EDGES.map(buildRediEdge));
  private readonly corners = this.hang(REDI_CORNERS.map(buildRediCorner));

  constructor() {
    super(directionsOf(REDI_CORNERS));
    this.add(buildRediCore());
  }

  get complete(): boolean {
    return isRediSolved(this.state);
  }

  edgeById(id: number): NumberedPiece | undefined {
    return numberedPiece(this.edges, id);
  }

  /**
   * An unknown word throws in the reader, before the model is touched. The hold is written last
   * because `reset` sets the quaternion back to identity.
   */
  override showScramble(scramble: string): void {
    const { moves, held } = readRediScramble(scramble);
    this.twister.setup(moves.map(formatRediMove).join(' '));
    this.quaternion.copy(held);
  }

  override reset(): void {
    this.state = rediSolvedState();
    this.quaternion.identity();
    super.reset();
  }

  /**
   * A corner stays in its place, while an edge slot is looked up in the state: a 7 there turns
   * `edges[7]`.
   */
  protected pivotsForMove({ corner }: CornerMove): Object3D[] {
    const edges = rediEdgeCycle(corner).map((slot) => this.edges[this.state.edges[slot]!]!);
    return pivotsOf([this.corners[corner]!, ...edges]);
  }

  protected moveToString = formatRediMove;

  /**
   * Corner twists count modulo 3, so a corner at 2 that gains 1 is back at 0.
   */
  protected override advanceState(move: CornerMove): void {
    this.state = applyRediMove(this.state, move);
  }
}
