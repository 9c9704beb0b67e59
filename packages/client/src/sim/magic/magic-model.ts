/** A folding-panel puzzle. Nothing turns about an axis: the tiles are placed by how far along its route the puzzle is. */
import { BoxGeometry, BufferGeometry, Group, Matrix4, MeshBasicMaterial, MeshPhongMaterial, Vector3 } from 'three';
import {
  formatMagicToken,
  type MagicKind,
  type MagicToken,
  parseMagicNotation,
} from '../../puzzles/notation/magic-notation.ts';
import {
  applyMagicToken,
  type MagicRouteState,
  magicRouteLength,
  magicRoutePosition,
  magicRouteStart,
} from '../../puzzles/notation/magic-route.ts';
import { SIZE } from '../define.ts';
import { roleMesh } from '../toolbox/piece-meshes.ts';
import type { PivotAnim } from '../toolbox/pivot-anims.ts';
import { centroidOf } from '../toolbox/plane-solids.ts';
import { toCounterClockwise } from '../toolbox/polygons.ts';
import { PuzzleModel } from '../toolbox/puzzle-model.ts';
import { StrictTwister } from '../toolbox/strict-twister.ts';
import { MAGIC_TILE_COLOR, magicTileFaces, type TileArea } from './magic-artwork.ts';
import { magicPoses, magicStackOffsets } from './magic-poses.ts';

/** In tiles. */
const HALF_THICKNESS = 0.012;

/** On the front for a side of 1, on the back for -1. Each layer lies a hair above the one before. */
function artwork({ color, polygons }: TileArea, layer: number, side: 1 | -1) {
  // The plastic ends at 0.012, so the first layer clears it by 0.0003 of a tile.
  const height = side * (0.0123 + 0.00004 * layer);
  const triangles = polygons.flatMap((polygon) => {
    const ring = toCounterClockwise(polygon).map(([x, y]) => new Vector3(x, y, height));
    // Seen from behind, a counterclockwise outline runs clockwise. Without the reversal the back's
    // triangles would face into the tile and be culled.
    if (side < 0) ring.reverse();
    // A fan from the first corner, which needs a convex outline. Four corners give the triangles
    // 0, 1, 2 and 0, 2, 3.
    return ring.slice(2).flatMap((point, k) => [ring[0]!, ring[k + 1]!, point]);
  });
  // A hair is too little for the depth buffer to tell: the order of drawing decides.
  const ink = new MeshBasicMaterial({ color, depthWrite: false, polygonOffset: true, polygonOffsetFactor: -1 });
  const mesh = roleMesh('artwork', new BufferGeometry().setFromPoints(triangles), ink);
  // The body keeps the default order of 0, so even the lowest layer is drawn after it.
  mesh.renderOrder = layer + 1;
  return mesh;
}

function buildTiles(kind: MagicKind): Group[] {
  // Slightly less than a full tile, which leaves a gap of 0.018 between neighbours. The box and
  // the plastic are shared by all tiles.
  const box = new BoxGeometry(0.982, 0.982, 2 * HALF_THICKNESS);
  const plastic = new MeshPhongMaterial({ color: MAGIC_TILE_COLOR, shininess: 90 });
  return magicTileFaces(kind).map(({ front, back }) =>
    new Group().add(
      roleMesh('body', box, plastic),
      ...front.map((area, layer) => artwork(area, layer, 1)),
      ...back.map((area, layer) => artwork(area, layer, -1)),
    ),
  );
}

/** Tries every fold before it is queued, from where the moves before it will leave the puzzle. */
class MagicTwister extends StrictTwister<MagicToken> {
  /** Where the running move ends. */
  private landing = magicRouteStart();

  constructor(override readonly cube: MagicModel) {
    // The puzzle type is read when a text is parsed, so it need not be set yet while the model is
    // still building its twister.
    super(cube, (text) => parseMagicNotation(text, cube.puzzleType));
  }

  override setupMoves(moves: readonly MagicToken[], text = ''): void {
    // Walked before anything is touched: if a move leaves the route, this throws and the puzzle
    // and its history stay as they were. The moves only lead to a state and are not entered in the
    // history.
    const state = this.walk(magicRouteStart(), moves);
    this.finish();
    this.cube.history.clear();
    this.cube.history.init = text;
    this.cube.setState(state);
  }

  override pushMoves(moves: readonly MagicToken[]): void {
    // A trial run whose result is dropped; it matters only that it throws before anything is
    // queued. While a fold runs, the state is still the one it started from, so the trial begins
    // at the landing and goes through the waiting moves first.
    this.walk(this.busy ? this.landing : this.cube.state, [...this.queue, ...moves]);
    super.pushMoves(moves);
  }

  override twist(move: MagicToken, instant: boolean, finishCurrent: boolean): boolean {
    // Has to come before the check below, since canFold reads the state and must see where the
    // running fold ends.
    if (finishCurrent) this.finish();
    if (this.busy || (move.kind === 'fold' && !this.cube.canFold(move.dir))) return false;
    return super.twist(move, instant, false);
  }

  /**
   * Only a fold takes time. Any other token, such as a change of direction, is applied at once,
   * and the queue then has to be moved on by hand because no animation will end and do it.
   */
  protected override animate(move: MagicToken): void {
    this.landing = this.walk(this.cube.state, [move]);
    if (move.kind === 'fold') super.animate(move);
    else {
      this.cube.applyMoveInstant(move);
      this.startNext();
    }
  }

  /**
   * There are no pivots to turn, so the whole puzzle is drawn at a position between the two ends
   * of the fold. From 23 to 22, a progress of 0.75 draws it at 22.25.
   */
  protected override showProgress(_: readonly PivotAnim[], progress: number): void {
    const { puzzleType, state } = this.cube;
    const [from, to] = [magicRoutePosition(puzzleType, state), magicRoutePosition(puzzleType, this.landing)];
    this.cube.renderPosition(from + (to - from) * progress);
  }

  private walk(from: MagicRouteState, moves: readonly MagicToken[]): MagicRouteState {
    return moves.reduce((state, move) => applyMagicToken(state, move, this.cube.puzzleType), from);
  }
}

export class MagicModel extends PuzzleModel<MagicToken> {
  readonly twister: StrictTwister<MagicToken> = new MagicTwister(this);
  state = magicRouteStart();
  /** As drawn: between two steps while it folds. */
  positionOnRoute = 0;
  private readonly tiles: readonly Group[];

  constructor(readonly puzzleType: MagicKind) {
    super();
    this.tiles = buildTiles(puzzleType);
    this.add(...this.tiles);
    this.scale.setScalar(1.25 * SIZE);
    this.renderPosition(0);
  }

  /**
   * Depends on the step alone, so the far end counts in whichever direction the route is followed.
   */
  get complete(): boolean {
    return !this.canFold(1);
  }

  canFold(dir: 1 | -1): boolean {
    return dir === 1 ? this.state.step < magicRouteLength(this.puzzleType) : this.state.step > 0;
  }

  /**
   * The tiles are moved by showProgress instead.
   */
  beginMove(): PivotAnim[] {
    return [];
  }

  setState(state: MagicRouteState): void {
    this.show(state);
    this.announce();
  }

  /** The shape stays centred, however it is folded. */
  renderPosition(position: number): void {
    const poses = magicPoses(this.puzzleType, position);
    const lifts = magicStackOffsets(this.puzzleType, position);
    // The poses drift as the puzzle folds, so their centre is subtracted anew at each position.
    // The lifts are added afterwards and do not shift it.
    const middle = centroidOf(poses.map((pose) => new Vector3(...pose.position)));
    for (const [index, pose] of poses.entries()) {
      const [tile, normal] = [this.tiles[index]!, new Vector3(...pose.normal)];
      const basis = new Matrix4().makeBasis(new Vector3(...pose.right), new Vector3(...pose.up), normal);
      tile.quaternion.setFromRotationMatrix(basis);
      tile.position.fromArray(pose.position).sub(middle);
      tile.position.addScaledVector(normal, HALF_THICKNESS * lifts[index]!);
    }
    this.positionOnRoute = position;
    this.dirty = true;
  }

  override onAnimationStart(): void {
    this.announce();
  }

  override reset(): void {
    // A fold still running would otherwise go on after the state is back at the start.
    this.twister.finish();
    this.setState(magicRouteStart());
  }

  protected moveToString = formatMagicToken;

  protected override advanceState(move: MagicToken): void {
    this.show(applyMagicToken(this.state, move, this.puzzleType));
  }

  private show(state: MagicRouteState): void {
    // Drawn before the state is stored: a position off the route throws here and leaves the old
    // state standing. The copy keeps the model's state apart from the caller's object.
    this.renderPosition(magicRoutePosition(this.puzzleType, state));
    this.state = { ...state };
  }
}
