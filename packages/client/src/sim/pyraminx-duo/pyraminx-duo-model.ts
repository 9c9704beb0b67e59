/** The Pyraminx Duo: a corner twists, and takes the three centres round it along. */
import type { Object3D } from 'three';
import {
  applyDuoTurn,
  DUO_CORNER_FACES,
  DUO_CORNER_VECTORS,
  type DuoTurn,
  duoSolvedState,
  formatDuoMove,
  isDuoSolved,
  parseDuoAlg,
} from '../../puzzles/others/pyraminx-duo.ts';
import { CornerTurnModel } from '../toolbox/corner-turn-model.ts';
import { coreSphere } from '../toolbox/piece-meshes.ts';
import { pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { TETRAHEDRON_STANCE } from '../toolbox/tetrahedron.ts';
import { buildDuoPiece, DUO_SCALE } from './duo-pieces.ts';

export class PyraminxDuoModel extends CornerTurnModel {
  readonly puzzleType = 'pyraminx_duo';
  readonly twister: PuzzleTwister<DuoTurn> = new PuzzleTwister(this, parseDuoAlg);
  state = duoSolvedState();
  private carved = false;
  /**
   * Both lists are built in index order, corner by corner and face by face, so that the numbers in
   * the state can pick pieces directly.
   */
  private readonly corners = this.hang([0, 1, 2, 3].map((corner) => buildDuoPiece('corner', corner)));
  private readonly centers = this.hang([0, 1, 2, 3].map((face) => buildDuoPiece('centre', face)));

  constructor() {
    super(DUO_CORNER_VECTORS);
    this.add(coreSphere(0.54 * DUO_SCALE));
    this.quaternion.copy(TETRAHEDRON_STANCE);
  }

  get complete(): boolean {
    return isDuoSolved(this.state);
  }

  /**
   * The carve is set again once the state is fresh, because the centres round the top corner may
   * be other pieces than before.
   */
  override reset(): void {
    this.twister.finish();
    this.state = duoSolvedState();
    super.reset();
    this.setCarve(this.carved);
    this.announce();
  }

  /** The cut stays at the top corner, whichever pieces come there. */
  override setCarve(isCarved: boolean): void {
    // The wish is kept because `reset` and `advanceState` apply it anew.
    this.carved = isCarved;
    super.setCarve(isCarved);
  }

  /**
   * Corner pieces only twist in place, so the corner's number finds its piece. Centres travel: if
   * `state.centers` holds 2 for a face, `centers[2]` is the piece to turn. The state must still be
   * the one from before the move.
   */
  protected pivotsForMove({ corner }: DuoTurn): Object3D[] {
    const centers = DUO_CORNER_FACES[corner]!.map((face) => this.centers[this.state.centers[face]!]!);
    return pivotsOf([this.corners[corner]!, ...centers]);
  }

  protected moveToString = formatDuoMove;

  /**
   * The state has to advance first, since the carve goes by the pieces that are at the top corner
   * after the turn.
   */
  protected override advanceState(move: DuoTurn): void {
    this.state = applyDuoTurn(this.state, move);
    this.setCarve(this.carved);
  }
}
