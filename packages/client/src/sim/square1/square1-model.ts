/** The Square-1: eight pieces above, eight below, and a middle layer of two halves. */
import { Mesh, Vector3 } from 'three';
import { stripLineComments } from '../../puzzles/notation/move-tokens.ts';
import {
  applySq1Token,
  isSq1Solved,
  parseSq1,
  type Sq1State,
  type Sq1Token,
  sq1StateFromAlg,
} from '../../puzzles/others/square1-state.ts';
import { type Direction, ownSlots } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { type Piece, PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { SlicingTwister } from '../toolbox/slicing-twister.ts';
import {
  buildLayerPiece,
  buildMiddleHalf,
  isSq1CornerPiece,
  MIDDLE_HALF_HEIGHT,
  SLICE_AXIS,
  sq1SlotPose,
} from './square1-pieces.ts';

const AXES = { x: new Vector3(1, 0, 0), y: new Vector3(0, 1, 0), z: new Vector3(0, 0, 1) };
/**
 * One slot of a layer, 30 degrees.
 */
const STEP = Math.PI / 6;
const IGNORED_COLOR = '#666666';

/** Through the middle of a piece, in its own frame. */
const outwardsOf = (id: number): Vector3 => new Vector3(1, 0, isSq1CornerPiece(id) ? -1 : 0).normalize();

/**
 * Reads the piece number behind the letters, so "SA8" gives 8, an edge. A middle sticker's number
 * is no piece, which is why CP looks for the S first.
 */
const isOnCorner = (key: string): boolean => isSq1CornerPiece(Number(key.replace(/\D+/, '')));
const isCap = (key: string): boolean => /^[UD]/.test(key);

/** The stickers that a stage of training leaves in colour. */
const STICKERINGS = new Map<string, (key: string) => boolean>([
  ['CO', (key) => isCap(key) && isOnCorner(key)],
  ['EO', isCap],
  ['OBL', isCap],
  ['CP', (key) => isCap(key) || (key.startsWith('S') && isOnCorner(key))],
  ['EP', (key) => !key.startsWith('M')],
]);

/** No corner lies across the cut. */
const canSliceSq1 = ({ pieces }: Sq1State): boolean =>
  [0, 12].every((layer) => pieces[layer + 5] !== pieces[layer + 6] && pieces[layer + 11] !== pieces[layer]);

/**
 * A rotation is a half turn whatever its axis, so it is written with a 2.
 */
function sq1HistoryText(token: Sq1Token): string {
  if (token.kind === 'turn') return `(${token.top},${token.bot})`;
  return token.kind === 'slice' ? '/' : `${token.axis}2`;
}

class Square1Twister extends SlicingTwister<Sq1Token> {
  constructor(private readonly square: Square1Model) {
    super(square, parseSq1);
  }

  override skippedWord(text: string): string | undefined {
    // Words inside a comment would otherwise be reported as skipped.
    return super.skippedWord(stripLineComments(text));
  }

  protected allows(move: Sq1Token): boolean {
    // Turns and rotations can't be blocked. A slice is refused while a corner fills slots 5 and 6,
    // or 11 and 0, of either layer, so this depends on the state at the time of the call.
    return move.kind !== 'slice' || canSliceSq1(this.square.state);
  }
}

export class Square1Model extends PuzzleModel<Sq1Token> {
  readonly puzzleType = 'sq1';
  readonly twister: Square1Twister = new Square1Twister(this);
  state = sq1StateFromAlg('');
  /**
   * An index here is the piece's id: 0 to 7 belong to the top, 8 to 15 to the bottom.
   */
  private readonly layerPieces = this.hang(ownSlots(16).map(buildLayerPiece));
  private readonly pieces = pivotsOf(this.layerPieces);
  /**
   * Right is 0 and left is 1, as applyStateInstant and beginMove expect.
   */
  private readonly middle = pivotsOf(this.hang([buildMiddleHalf('right'), buildMiddleHalf('left')]));

  constructor() {
    super();
    // The pieces are built in their own frames and get their places only from a state.
    this.reset();
  }

  get complete(): boolean {
    return isSq1Solved(this.state);
  }

  /** The sign is that of the piece's own layer: 1 for the top. */
  pieceById(pieceId: number): (Piece & { pieceId: number; layerSign: Direction }) | undefined {
    const piece = this.layerPieces[pieceId];
    return piece && { ...piece, pieceId, layerSign: pieceId < 8 ? 1 : -1 };
  }

  /**
   * Poses the whole puzzle afresh from a state, without regard to where the pivots stood before.
   */
  applyStateInstant(state: Sq1State): void {
    const { pieces, grip, sliceSolved, smallSliceFlipped = false } = state;
    // The list is copied, so that a caller's later change to it doesn't reach the model.
    this.state = { ...state, pieces: pieces.slice() };
    this.quaternion.identity();
    // Grips 1, 2 and 3 are half turns about x, y and z, and 0 is none.
    if (grip) this.quaternion.setFromAxisAngle(Object.values(AXES)[grip - 1]!, Math.PI);
    // A corner fills two neighbouring slots but is posed once, from the first of them. If it fills
    // 11 and 0, slot 0 finds it in slot 11 and leaves it to that one.
    pieces.forEach((id, slot) => {
      // A corner across a layer's last and first slot begins at the last.
      if (id === pieces[slot % 12 === 0 ? slot + 11 : slot - 1]) return;
      const { angleRad, isTop } = sq1SlotPose(slot, isSq1CornerPiece(id));
      const pivot = this.pieces[id]!;
      // Bottom pieces have the shape of top ones, mirrored.
      pivot.scale.y = id < 8 ? 1 : -1;
      // The sign of this height is what beginMove later reads to tell the layers apart.
      pivot.position.set(0, (isTop ? 1 : -1) * MIDDLE_HALF_HEIGHT, 0);
      pivot.quaternion.setFromAxisAngle(AXES.y, angleRad);
      // In the other layer it is turned over: mirrored, a corner would have its sides exchanged.
      if (isTop !== id < 8) pivot.rotateOnAxis(outwardsOf(id), Math.PI);
    });
    // The left half is flipped by smallSliceFlipped alone. The right half agrees with it when
    // sliceSolved is true and differs when it is false, so a single ordinary slice flips just the
    // right one.
    [sliceSolved === smallSliceFlipped, smallSliceFlipped].forEach((isFlipped, half) => {
      this.middle[half]!.quaternion.setFromAxisAngle(SLICE_AXIS, isFlipped ? Math.PI : 0);
    });
    this.dirty = true;
  }

  override reset(): void {
    this.applyStateInstant(sq1StateFromAlg(''));
  }

  /**
   * `direction` matters to a slice alone, and even there a half turn ends in the same place either
   * way round.
   */
  beginMove(move: Sq1Token, direction: Direction = 1): PivotAnim[] {
    const { grip = 0 } = this.state;
    if (move.kind === 'rotation') return turnPivots([this], AXES[move.axis], -Math.PI);
    if (move.kind === 'turn') {
      // Bit 1 of the grip means the puzzle is upside down, after a half turn about x or z, so the
      // viewer's top is the model's bottom.
      const [top, bottom] = grip & 1 ? [move.bot, move.top] : [move.top, move.bot];
      return this.pieces.flatMap((pivot) =>
        turnPivots([pivot], AXES.y, STEP * (pivot.position.y > 0 ? -top : bottom), true),
      );
    }
    // Bit 2 is set after a half turn about y or z, which brings the model's left half to the
    // viewer's right.
    const side = grip & 2 ? -1 : 1;
    // Picks pieces by where their middles point now, not by slot. The direction is level, so the
    // mirroring of bottom pieces doesn't affect it.
    const sliced = this.pieces.filter(({ quaternion }, id) => {
      const outwards = outwardsOf(id).applyQuaternion(quaternion);
      return side * outwards.dot(SLICE_AXIS) > 0.001;
    });
    return turnPivots([...sliced, this.middle[side === 1 ? 0 : 1]!], SLICE_AXIS, direction * Math.PI, true);
  }

  /** A name that is no stage shows every colour. */
  setStickering(name: string): void {
    const isKept = STICKERINGS.get(name.toUpperCase()) ?? (() => true);
    this.traverse((node) => {
      const { stickerKey, color } = node.userData;
      // Bodies carry no stickerKey and keep their colour. The original colour is stored on the
      // mesh, so one stage can follow another without a reset.
      if (node instanceof Mesh && stickerKey) node.material.color.set(isKept(stickerKey) ? color : IGNORED_COLOR);
    });
    this.dirty = true;
  }

  protected moveToString = sq1HistoryText;

  protected override advanceState(move: Sq1Token): void {
    this.state = applySq1Token(this.state, move);
  }
}
