/** A sticker: a flat, closed chain of segments and arcs, and how a cut divides it. */

import { Arc, chordOf, type Path, Segment } from './paths.ts';
import { type Cut, EPS, origin, Plane, type Point, Sphere } from './space.ts';

export class Polygon {
  /** The paths run counter-clockwise about it. It and the centre mean nothing where the area is 0. */
  readonly norm: Point;
  readonly center: Point;
  readonly area: number;
  /** From the origin to the polygon's plane. */
  readonly dis: number;

  constructor(readonly paths: readonly Path[]) {
    const normal = normalOf(paths);
    const first = paths[0]!.p1;
    // A fan of triangles from the first corner, and for each arc what lies between it and its chord.
    let area = 0;
    let moment = origin;
    for (const path of paths) {
      const triangle = path.p1.minus(first).outprod(chordOf(path)).inprod(normal) / 2;
      area += triangle;
      moment = moment.add(first.add(path.p1).add(path.p2), triangle / 3);
      if (!(path instanceof Arc)) continue;
      const { radius, ang, ct, norm } = path;
      const sign = norm.inprod(normal);
      const bulge = (sign * radius ** 2 * (ang - Math.sin(ang))) / 2;
      const outward = chordOf(path).outprod(norm).normalized();
      area += bulge;
      moment = moment.add(ct, bulge).add(outward, (sign * 2 * (radius * Math.sin(ang / 2)) ** 3) / 3);
    }
    this.norm = area < 0 ? normal.scalar(-1) : normal;
    this.center = moment.scalar(1 / area);
    this.area = Math.abs(area);
    this.dis = this.norm.inprod(first);
  }

  static fromVertices(points: readonly Point[]): Polygon {
    return new Polygon(points.map((point, i) => new Segment(point, points[(i + 1) % points.length]!)));
  }

  /** The points of the outline, each as its coordinates along these axes. */
  projection(axes: readonly Point[]): number[][] {
    const outline = this.paths.flatMap((path) => [path.p1, ...path.genMids()]);
    return outline.map((point) => axes.map((axis) => axis.inprod(point)));
  }

  /** A cut that would only make a hole leaves the polygon whole. */
  split(cut: Cut): [positive: Polygon[], negative: Polygon[]] {
    const [positive, negative]: [Path[], Path[]] = [[], []];
    const keep = (piece: Path) => {
      const side = cut.side(piece.getMid());
      // A side that lies in the cut stays with the polygon's middle.
      ((Math.abs(side) < EPS ? cut.side(this.center) : side) < 0 ? negative : positive).push(piece);
    };
    for (const path of this.paths) {
      let start = path.p1;
      for (const end of [...path.intersect(cut), path.p2]) {
        if (end.isAt(start)) continue;
        keep(start === path.p1 && end === path.p2 ? path : path.slice(start, end));
        start = end;
      }
    }
    if (positive.length === 0) return [[], [this]];
    if (negative.length === 0) return [[this], []];
    const boundary = this.boundaryOf(cut);
    return [closePieces(positive, boundary), closePieces(negative, boundary.revert())];
  }

  /** Smaller by half the gap on every side; nothing if that leaves nothing. */
  trim(gap: number): Polygon | undefined {
    let rest: Polygon | undefined = this;
    for (const path of this.paths) {
      const outward = chordOf(path).outprod(this.norm).normalized();
      const cut =
        path instanceof Arc
          ? new Sphere(path.ct, Math.sign(path.norm.inprod(this.norm)) * path.radius - gap / 2)
          : new Plane(outward, outward.inprod(path.p2) - gap / 2);
      rest = rest?.split(cut)[1][0];
    }
    return rest;
  }

  /** The line or circle in which a cut meets the polygon's plane, with the positive side on its left. */
  private boundaryOf(cut: Cut): Path {
    const { norm } = this;
    if (cut instanceof Plane) return new Segment(origin, cut.norm.outprod(norm));
    const height = this.dis - norm.inprod(cut.ct);
    const centre = cut.ct.add(norm, height);
    const start = centre.add(chordOf(this.paths[0]!).normalized(), Math.sqrt(cut.radius ** 2 - height ** 2));
    return new Arc(start, start, centre, cut.radius > 0 ? norm.scalar(-1) : norm);
  }
}

/** Of either sign; the zero vector where all paths lie in one line. */
function normalOf(paths: readonly Path[]): Point {
  for (const path of paths) {
    if (path instanceof Arc) return path.norm;
    const across = chordOf(paths[0]!).outprod(chordOf(path));
    if (across.abs() > 10 * EPS) return across.normalized();
  }
  return origin;
}

/** Joins the pieces of outline on one side of a cut, bridging each gap to the next piece along the boundary. */
function closePieces(pieces: readonly Path[], boundary: Path): Polygon[] {
  const afterGaps = pieces
    .filter((piece, i) => !piece.p1.isAt(pieces.at(i - 1)!.p2))
    .sort((a, b) => boundary.rankKey(a.p1) - boundary.rankKey(b.p1));
  const unplaced = new Set(pieces);
  const polygons: Polygon[] = [];
  for (const first of unplaced) {
    const paths: Path[] = [];
    for (let piece = first; unplaced.delete(piece); ) {
      paths.push(piece);
      const end = piece.p2;
      if (end.isAt(first.p1)) break;
      piece = pieces[(pieces.indexOf(piece) + 1) % pieces.length]!;
      if (piece.p1.isAt(end)) continue;
      const ahead = afterGaps.findIndex(({ p1 }) => boundary.rankKey(p1) > boundary.rankKey(end));
      piece = afterGaps.splice(Math.max(ahead, 0), 1)[0]!;
      paths.push(boundary.slice(end, piece.p1));
    }
    const polygon = new Polygon(paths);
    if (polygon.area > EPS) polygons.push(polygon);
    else console.warn('invalid path length');
  }
  return polygons;
}
