/** A solid with its stickers and its turning parts, the twisties. What a turn does is found by turning the stickers. */

import { Polygon } from './polygon.ts';
import { type Cut, EPS, Plane, Point, RotTrans } from './space.ts';

/** A twisty is what lies on the positive side of all its surfaces; with none named, of that of its own index. */
export type TwistyDetail = readonly [name: string, order: number, ...surfaces: number[]];

/** No two stickers are likely to be equally far along it. */
const skewDirection = new Point(1, 2, 3).normalized();

export class PolyhedronPuzzle {
  /** For each face the directions that are right and up when it is drawn. */
  readonly faceUVs: readonly (readonly [u: Point, v: Point])[];
  /** For each face its stickers. They are numbered face by face. */
  readonly facesPolys: Polygon[][];
  twistyPlanes: readonly Cut[] = [];
  twistyDetails: readonly TwistyDetail[] = [];
  /** For each twisty where one step counter-clockwise takes each sticker; −1 for those that it does not hold. */
  moveTable: readonly (readonly number[])[] = [];
  private readonly twistyOfText = new Map<string, number>();

  constructor(
    readonly facePlanes: readonly Plane[],
    upwards: readonly Point[],
    readonly faceNames: readonly string[],
  ) {
    this.faceUVs = facePlanes.map(({ norm }, face) => {
      const v = upwards[face]!.add(norm, -upwards[face]!.inprod(norm)).normalized();
      return [v.outprod(norm), v];
    });
    this.facesPolys = facePlanes.map((plane, face) => {
      const [u, v] = this.faceUVs[face]!;
      const centre = plane.norm.scalar(plane.dis);
      const square = Polygon.fromVertices([
        centre.add(u, 100),
        centre.add(v, 100),
        centre.add(u, -100),
        centre.add(v, -100),
      ]);
      const others = facePlanes.filter((other) => other !== plane);
      return others.reduce((left, other) => left[0]?.split(other)[1].slice(0, 1) ?? [], [square]);
    });
  }

  setTwisty(surfaces: readonly Cut[], details: readonly TwistyDetail[]): void {
    this.twistyPlanes = surfaces;
    this.twistyDetails = details.map((detail, i) => (detail.length > 2 ? detail : [detail[0], detail[1], i]));
    this.twistyOfText.clear();
    this.cutFacePolygons();
    this.makeMoveTable();
  }

  /** Stops when the callback answers true. */
  enumFacesPolys(visit: (face: number, inFace: number, polygon: Polygon, sticker: number) => unknown): void {
    let sticker = 0;
    this.facesPolys.some((polygons, face) => polygons.some((polygon, i) => visit(face, i, polygon, sticker++)));
  }

  /** The twisty of a text such as "1U" or "2FRU", or −1. A corner or an edge may be named by some of its faces. */
  getTwistyIdx(text: string): number {
    if (!this.twistyOfText.has(text)) this.twistyOfText.set(text, this.findTwisty(text));
    return this.twistyOfText.get(text)!;
  }

  private findTwisty(text: string): number {
    const wanted = readTwisty(text);
    if (!wanted) return -1;
    let best = -1;
    let leastLeft = wanted.faces.length === 1 ? 1 : Number.POSITIVE_INFINITY;
    this.twistyDetails.forEach(([name], index) => {
      const left = name.length - text.length;
      const twisty = readTwisty(name);
      if (left >= leastLeft || !twisty?.layer.endsWith(wanted.layer)) return;
      if (wanted.faces.every((face) => twisty.faces.includes(face))) [best, leastLeft] = [index, left];
    });
    return best;
  }

  /** Planes come first: by then no sphere can make a mere hole in a sticker. */
  private cutFacePolygons(): void {
    const isPlane = (cut: Cut) => Number(cut instanceof Plane);
    for (const cut of this.twistyPlanes.toSorted((a, b) => isPlane(b) - isPlane(a))) {
      this.facesPolys.forEach((polygons, face) => {
        const parts = polygons.map((polygon) => polygon.split(cut).flat());
        this.facesPolys[face] = [
          ...parts.flatMap((part) => part.slice(0, 1)),
          ...parts.flatMap((part) => part.slice(1)),
        ];
      });
    }
  }

  private makeMoveTable(): void {
    const centres = this.facesPolys.flat().map(({ center }) => center);
    const sorted = centres
      .map((centre, sticker) => ({ centre, sticker, along: centre.inprod(skewDirection) }))
      .sort((a, b) => a.along - b.along);
    const stickerAt = (point: Point) => {
      const least = point.inprod(skewDirection) - EPS;
      let low = 0;
      for (let high = sorted.length; low < high; ) {
        const middle = (low + high) >> 1;
        if (sorted[middle]!.along < least) low = middle + 1;
        else high = middle;
      }
      while (low < sorted.length && !sorted[low]!.centre.isAt(point)) low++;
      return sorted[low]?.sticker ?? -1;
    };
    this.moveTable = this.twistyDetails.map(([, order, ...surfaces]) => {
      const cuts = surfaces.map((surface) => this.twistyPlanes[surface]!);
      const step = new RotTrans(cuts[0]!.norm, (2 * Math.PI) / order);
      return centres.map((centre) => (cuts.some((cut) => cut.side(centre) < 0) ? -1 : stickerAt(step.perform(centre))));
    });
  }
}

function readTwisty(text: string): { layer: string; faces: string[] } | undefined {
  const [, layer, axis] = /^(\d*)([A-Z][A-Za-z]*)$/.exec(text) ?? [];
  return axis ? { layer: layer!, faces: axis.split(/(?=[A-Z])/) } : undefined;
}
