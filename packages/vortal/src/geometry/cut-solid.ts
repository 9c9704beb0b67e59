/** The second layer of a generated puzzle: the planes that cut the solid, its stickers, and its axes with their slices. */
import type { Face } from './face.ts';
import { cutIntoStickers, shortestEdgeOf, withMatchingCorners } from './face-stickers.ts';
import type { PartialGeometryOptions } from './geometry-options.ts';
import { EXPERIMENTAL_PUZZLE_CUT_TYPES, type FeatureKind, type PuzzleDescription } from './puzzle-description.ts';
import { epsilon, type Quat } from './quat.ts';
import { Solid } from './solid.ts';

export type AxisEnds = readonly [
  positiveName: string,
  positiveKind: FeatureKind,
  negativeName: string,
  negativeKind: FeatureKind,
  slices: number,
];

/** A plane out here cuts nothing; it only gives the puzzle an axis to be rotated about. */
const beyondTheSolid = 10;

export class CutSolid extends Solid {
  /** Every copy of every cut, whether it meets the solid or not. */
  readonly movePlanes: Quat[] = [];
  /** Those that do. */
  readonly movePlanesFiltered: Quat[] = [];
  /** The stickers: at first those of face 0, after `allstickers` those of one face after the other. */
  faces: Face[];
  readonly stickersPerFace: number;
  readonly shortestEdge: number;

  // One entry for each axis:
  readonly movePlaneNormals: Quat[] = [];
  /** The cutting planes, from the negative end to the positive one. */
  readonly movePlaneSets: Quat[][] = [];
  /** The rotations about the axis, right-handed and the smallest first. */
  readonly moveRotations: Quat[][] = [];
  readonly movesetorders: number[] = [];
  readonly movesetgeos: AxisEnds[] = [];

  constructor(description: PuzzleDescription, options: PartialGeometryOptions) {
    super(description, options);
    const [polygon] = this.faceNames[0]!;
    const featureOfKind = new Map<FeatureKind, [normal: Quat, distance: number]>([
      ['f', [this.facePlanes[0]![0].makenormal(), 1]],
      ['v', [polygon[0]!.makenormal(), this.vertexDistance]],
      ['e', [polygon[0]!.sum(polygon[1]!).makenormal(), this.edgeDistance]],
    ]);
    const cuts = [...description.cuts];
    for (const cutType of this.options.addRotations ? EXPERIMENTAL_PUZZLE_CUT_TYPES : []) {
      if (!cuts.some((cut) => cut.cutType === cutType)) cuts.push({ cutType, distance: beyondTheSolid });
    }
    for (const { cutType, distance } of cuts) {
      const feature = featureOfKind.get(cutType);
      if (!feature) throw new Error(`Bad cut argument: ${cutType}`);
      this.#addCopies(feature[0].makecut(distance), distance < feature[1]);
    }

    this.faces = withMatchingCorners(cutIntoStickers(polygon, this.movePlanesFiltered), polygon, this.rotations);
    this.stickersPerFace = this.faces.length;
    this.log(`Faces is now ${this.stickersPerFace}`);
    this.shortestEdge = shortestEdgeOf(this.faces);
    this.log(`Short edge is ${this.shortestEdge}`);
  }

  #addCopies(cut: Quat, isCutting: boolean): void {
    for (const rotation of this.rotations) {
      const plane = cut.rotateplane(rotation);
      if (this.movePlanes.some((known) => known.isNearUpToSign(plane))) continue;
      this.movePlanes.push(plane);
      if (isCutting) this.movePlanesFiltered.push(plane);
    }
  }

  protected findAxes(): void {
    for (const plane of this.movePlanes) {
      const normal = plane.makenormal();
      if (this.movePlaneNormals.some((known) => known.isNearUpToSign(normal))) continue;
      const planes = alongAxis(this.movePlanesFiltered, normal).map((cut) => cut.normalizeplane());
      const turns = this.rotations.filter((rotation) => Math.abs(rotation.a) < 1 - epsilon);
      const rotations = alongAxis(turns, normal).sort((a, b) => a.angle() - b.angle());
      const positive = this.geometryNormals.find(([direction]) => direction.dot(normal) > 1 - epsilon);
      const negative = this.geometryNormals.find(([direction]) => direction.dot(normal) < epsilon - 1);
      if (!positive || !negative) throw new Error('Saw positive or negative sides as null');
      this.movePlaneNormals.push(normal);
      this.movePlaneSets.push(planes.sort((a, b) => a.a - b.a));
      this.moveRotations.push(rotations);
      this.movesetorders.push(rotations.length + 1);
      this.movesetgeos.push([positive[1], positive[2], negative[1], negative[2], planes.length + 1]);
    }
    this.log(`Move plane sets: ${this.movePlaneSets.map((planes) => planes.length).join(',')}`);
  }

  #planesBelow(axis: number, point: Quat): number {
    const planes = this.movePlaneSets[axis]!;
    const height = point.dot(this.movePlaneNormals[axis]!);
    let [low, high] = [0, planes.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      if (planes[middle]!.a < height) low = middle + 1;
      else high = middle;
    }
    return low;
  }

  /** Slices are counted from the positive end of their axis. */
  sliceOf(axis: number, point: Quat): number {
    return this.movePlaneSets[axis]!.length - this.#planesBelow(axis, point);
  }

  #sliceCounts(point: Quat): number[] {
    const counts: number[] = [];
    for (let axis = 0; axis < this.movePlaneSets.length; axis++) {
      if (this.movePlaneSets[axis]!.length > 0) counts.push(this.#planesBelow(axis, point));
    }
    return counts;
  }

  /** For each axis that is cut, how many of its planes lie below the sticker. */
  keyface3(sticker: Face): number[] {
    return this.#sliceCounts(sticker.centermass());
  }

  /** A text that two points share exactly when no plane parts them. */
  keyface2(point: Quat): string {
    let key = '';
    for (const count of this.#sliceCounts(point)) key += countText(count);
    return key;
  }

  keyface(sticker: Face): string {
    return this.keyface2(sticker.centermass());
  }

  getfaceindex(sticker: number): number {
    return Math.floor(sticker / this.stickersPerFace);
  }
}

/** The planes or rotations that have this axis, each written so that it points the way the axis does. */
function alongAxis(values: readonly Quat[], normal: Quat): Quat[] {
  return values
    .filter((value) => value.makenormal().isNearUpToSign(normal))
    .map((value) => (value.dot(normal) < 0 ? value.smul(-1) : value));
}

/** Digits to the base 47; the last comes from other characters than those before it, so none is a blank or ambiguous. */
function countText(count: number): string {
  const last = 33 + (count % 47);
  if (count < 47) return String.fromCharCode(last);
  if (count < 2256) return String.fromCharCode(79 + Math.floor(count / 47), last);
  if (count >= 106079) throw new Error('Too many slices for cubie encoding');
  return String.fromCharCode(79 + Math.floor((count - 47) / 2209), 80 + (Math.floor((count - 47) / 47) % 47), last);
}
