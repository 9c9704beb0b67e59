/**
 * Any puzzle that the generator cuts, from its stickers alone. Each sticker is its own pivot. No move changes the shape,
 * so there are no pieces under them: the plastic is one solid, cut into slabs only while a layer turns.
 */
import { getPuzzleGeometryByDesc, type PuzzleGeometry } from '@tavrinel/vortal/geometry/puzzle-geometry.ts';
import type { StickerData3d } from '@tavrinel/vortal/geometry/sticker-data-3d.ts';
import { Move } from '@tavrinel/vortal/notation/alg.ts';
import { type Material, Matrix4, type Mesh, ShapeGeometry, Vector3 } from 'three';
import { parseWithinLimits } from '../../puzzles/notation/typed-alg-limits.ts';
import { SIZE } from '../define.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import { bodyMaterial, faceBasisAt, pointOnFace, roleMesh, stickerMaterial } from '../toolbox/piece-meshes.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { atLeast, atMost, centroidOf, hullGeometry, type Plane, planeSolidVertices } from '../toolbox/plane-solids.ts';
import { distance, offsetSides, polygonArea, roundPolygonCorners, shapeOf, vertexAt } from '../toolbox/polygons.ts';
import { PuzzleModel } from '../toolbox/puzzle-model.ts';
import { StrictTwister } from '../toolbox/strict-twister.ts';
import { type GeneratedKind, type GeneratedPuzzle, generatedPuzzle } from './generated-puzzles.ts';

/**
 * A move worked out down to its geometry. With no bounds at all, every sticker and the whole body
 * turn.
 */
export interface LayerTurn {
  readonly word: string;
  readonly axis: Vector3;
  readonly angle: number;
  /** One plane for each side of the layer that is cut; what all of them keep is turned. */
  readonly bounds: readonly Plane[];
}

/** From the middle to a vertex. */
const RADIUS = 3.4 * SIZE;
/**
 * Raises the tile off the plastic along the normal, so that the two do not share a plane.
 */
const STICKER_LIFT = 0.5;
const STICKER_INSET = 2.2;

/**
 * Coordinates come as one flat list, three numbers to a point.
 */
const pointsOf = (coords: readonly number[], scale: number): Vector3[] =>
  ownSlots(coords.length / 3).map((k) => new Vector3().fromArray(coords, 3 * k).multiplyScalar(scale));

/** A small sticker has a narrower border, so that it still shows. */
function stickerTile(corners: readonly Vector3[], normal: Vector3, paint: Material): Mesh {
  const { u, v, n, origin } = faceBasisAt(centroidOf(corners).addScaledVector(normal, STICKER_LIFT), normal);
  const outline = corners.map((corner) => pointOnFace(corner, { u, v, n, origin }));
  const sides = outline.map((point, k) => distance(point, vertexAt(outline, k + 1)));
  // Area over perimeter. A square of side 10 gives 2.5, so its inset is 0.45 × 2.5 = 1.125; at
  // side 20 that term is 2.25 and the fixed 2.2 wins.
  const breadth = polygonArea(outline) / sides.reduce((sum, side) => sum + side);
  const inset = Math.min(STICKER_INSET, 0.45 * breadth, 0.2 * Math.min(...sides));
  const inner = offsetSides(outline, Array(outline.length).fill(inset));
  const tile = new ShapeGeometry(shapeOf(roundPolygonCorners(inner, inset, 26, 3)));
  return roleMesh('sticker', tile.applyMatrix4(new Matrix4().makeBasis(u, v, n).setPosition(origin)), paint);
}

/**
 * It is made while the model's fields are still being set, so it must not parse a move until the
 * model's constructor is done.
 */
class GeneratedTwister extends StrictTwister<LayerTurn> {
  constructor(override readonly cube: GeneratedModel) {
    super(cube, (text) => cube.parseTurns(text));
  }

  /**
   * Only this path cuts the plastic; `beginMove` by itself turns stickers and leaves the body
   * whole.
   */
  protected override beginAnims(turn: LayerTurn): PivotAnim[] {
    return [...super.beginAnims(turn), ...this.cube.openBody(turn)];
  }
}

/**
 * There is no table of where pieces are. Each sticker keeps its center at rest, and its pivot's
 * quaternion carries that to where it is now; both `beginMove` and `complete` depend on this.
 */
export class GeneratedModel extends PuzzleModel<LayerTurn> {
  readonly twister: StrictTwister<LayerTurn> = new GeneratedTwister(this);
  private readonly puzzle: GeneratedPuzzle;
  private readonly pg: PuzzleGeometry;
  private readonly axes: StickerData3d['axis'];
  private readonly faces: readonly Plane[];
  private readonly stickers: readonly { pivot: Mesh; center: Vector3; face: number }[];
  /**
   * Shared by the body and all slabs, so dropping a slab disposes of its geometry but not of this.
   */
  private readonly plastic = Object.assign(bodyMaterial(), { flatShading: true });
  private readonly body: Mesh;
  private slabs: Mesh[] = [];

  constructor(readonly puzzleType: GeneratedKind) {
    super();
    this.puzzle = generatedPuzzle(puzzleType);
    this.pg = getPuzzleGeometryByDesc(this.puzzle.description, { addRotations: true });
    const { stickers, faces, axis } = this.pg.get3d();
    // The first three coordinates of a face are one vertex, which is brought to RADIUS from the
    // middle.
    const scale = RADIUS / Math.hypot(...faces[0]!.coords.slice(0, 3));
    this.axes = axis;
    // The direction to a face's middle serves as its normal, which holds where that middle lies
    // straight out from the center. The order is kept, as stickers refer to faces by index.
    this.faces = faces.map(({ coords }) => {
      const middle = centroidOf(pointsOf(coords, scale));
      return atMost(middle.clone().normalize(), middle.length());
    });
    const paints: Material[] = [];
    this.stickers = stickers
      .filter(({ orbit }) => !this.puzzle.hasCornersOnly || orbit === 'CORNERS')
      .map(({ coords, face, color }) => {
        const corners = pointsOf(coords, scale);
        paints[face] ??= stickerMaterial(color);
        return { pivot: stickerTile(corners, this.faces[face]!.n, paints[face]), center: centroidOf(corners), face };
      });
    this.pivots.push(...this.stickers.map(({ pivot }) => pivot));
    this.body = this.solidWithin([]);
    this.add(this.body, ...this.pivots);
  }

  /** Stickers that look alike may have traded places, and the puzzle may lie any way up. */
  get complete(): boolean {
    // The first sticker of each face says which way that face now points. Turns about the normal
    // itself make no difference.
    const facing: Vector3[] = [];
    return this.stickers.every(({ pivot, face }) => {
      const normal = this.faces[face]!.n.clone().applyQuaternion(pivot.quaternion);
      facing[face] ??= normal;
      return facing[face].distanceTo(normal) < 0.001;
    });
  }

  /** Throws for a move that the puzzle doesn't have. */
  parseTurns(text: string): LayerTurn[] {
    // Repeats and groups are unrolled first; whatever is not a move is then left out.
    return Array.from(parseWithinLimits(text).experimentalExpand())
      .filter((node) => node.kind === 'move')
      .map((move) => this.turnOf(move.toString()));
  }

  beginMove({ axis, angle, bounds }: LayerTurn): PivotAnim[] {
    const at = new Vector3();
    // The strict test against every plane picks the stickers by where they are now, not by where
    // they began.
    const turned = this.stickers.filter(({ pivot, center }) => {
      at.copy(center).applyQuaternion(pivot.quaternion);
      return bounds.every(({ n, d }) => n.dot(at) < d);
    });
    return turnPivots(
      turned.map(({ pivot }) => pivot),
      axis,
      angle,
    );
  }

  /** Cuts the plastic for a turn that is to be seen, until the turn lands. */
  openBody({ axis, angle, bounds }: LayerTurn): PivotAnim[] {
    // The layer, plus one slab beyond each bound, fills the body: two solids for an outer layer,
    // three for an inner slice, one for a whole turn. Slabs of an earlier turn must be gone by
    // now, as the list is replaced.
    const layer = this.solidWithin(bounds);
    this.slabs = [layer, ...bounds.map(({ n, d }) => this.solidWithin([atLeast(n, d)]))];
    this.add(...this.slabs);
    this.body.visible = false;
    return turnPivots([layer], axis, angle);
  }

  protected moveToString({ word }: LayerTurn): string {
    return word;
  }

  protected override advanceState(): void {
    // `splice` empties the list as it hands it over, so a call with nothing open does no harm. The
    // whole body can return unturned because a move leaves its shape the same.
    for (const slab of this.slabs.splice(0)) slab.removeFromParent().geometry.dispose();
    this.body.visible = true;
  }

  private solidWithin(bounds: readonly Plane[]): Mesh {
    return roleMesh('body', hullGeometry(planeSolidVertices([...this.faces, ...bounds])), this.plastic);
  }

  /**
   * The word is kept as it was typed, and only the generator sees the translated one.
   */
  private turnOf(word: string): LayerTurn {
    const move = Move.fromString(this.puzzle.translate?.(word) ?? word);
    const [, index, first, last, fromPositiveEnd, amount] = this.pg.parseMove(move);
    // The axes come in pairs, two to each set of planes, with the positive end first.
    const { coordinates, order } = this.axes[2 * index + (fromPositiveEnd ? 0 : 1)]!;
    const axis = new Vector3(...coordinates);
    // From the gripped end down, as the slices are counted.
    const cuts = this.pg.movePlaneSets[index]!.map(
      ({ a }) => ((fromPositiveEnd ? a : -a) * RADIUS) / this.pg.vertexDistance,
    ).sort((a, b) => b - a);
    // Layer k lies between cuts k - 1 and k. With two cuts, layer 0 has only a lower bound, layer
    // 1 has both, and layers 0 to 2 together have none.
    const bounds = [
      ...(first > 0 ? [atMost(axis, cuts[first - 1]!)] : []),
      ...(last < cuts.length ? [atLeast(axis, cuts[last]!)] : []),
    ];
    // Clockwise seen from the gripped end is negative about its axis: an amount of 2 at order 5 is
    // -144 degrees.
    return { word, axis, angle: (-2 * Math.PI * amount) / order, bounds };
  }
}
