/** The sides of a sticker: straight where a plane has cut it, round where a sphere has. */

import { type Cut, EPS, Plane, type Point } from './space.ts';

const fullTurn = 2 * Math.PI;

export interface Path {
  readonly p1: Point;
  readonly p2: Point;
  getMid(): Point;
  /** The points between the ends that a drawing needs. */
  genMids(): Point[];
  /** The part of the same line or circle from one point to another. */
  slice(from: Point, to: Point): Path;
  revert(): Path;
  /** Grows along the line or circle. */
  rankKey(point: Point): number;
  /** Where a cut crosses, in the order of the path. Touching does not count. */
  intersect(cut: Cut): Point[];
}

export class Segment implements Path {
  constructor(
    readonly p1: Point,
    readonly p2: Point,
  ) {}

  getMid(): Point {
    return this.at(0.5);
  }

  genMids(): Point[] {
    return [];
  }

  slice(from: Point, to: Point): Segment {
    return new Segment(from, to);
  }

  revert(): Segment {
    return new Segment(this.p2, this.p1);
  }

  rankKey(point: Point): number {
    return chordOf(this).inprod(point);
  }

  intersect(cut: Cut): Point[] {
    return this.crossings(cut).flatMap((share) => {
      if (Math.abs(share) < EPS) return this.p1;
      if (Math.abs(share - 1) < EPS) return this.p2;
      return share > 0 && share < 1 ? this.at(share) : [];
    });
  }

  /** Of the whole line, 0 being the start and 1 the end. */
  private crossings(cut: Cut): number[] {
    if (cut instanceof Plane) {
      const [start, end] = [cut.side(this.p1), cut.side(this.p2)];
      return Math.abs(start - end) < EPS ? [] : [start / (start - end)];
    }
    const [chord, offset] = [chordOf(this), this.p1.minus(cut.ct)];
    const [a, b, c] = [chord.inprod(chord), 2 * chord.inprod(offset), offset.inprod(offset) - cut.radius ** 2];
    const discriminant = b * b - 4 * a * c;
    return discriminant <= 0 ? [] : [-1, 1].map((sign) => (sign * Math.sqrt(discriminant) - b) / (2 * a));
  }

  private at(share: number): Point {
    return this.p1.scalar(1 - share).add(this.p2, share);
  }
}

/** Runs counter-clockwise about `norm`; from a point back to itself it sweeps nothing. */
export class Arc implements Path {
  readonly radius: number;
  readonly ang: number;
  /** Unit vectors from the centre: to the start, and a quarter turn on. */
  private readonly fu: Point;
  private readonly fv: Point;

  constructor(
    readonly p1: Point,
    readonly p2: Point,
    readonly ct: Point,
    readonly norm: Point,
  ) {
    this.radius = ct.abs(p1);
    this.fu = p1.minus(ct).normalized();
    this.fv = norm.outprod(this.fu);
    this.ang = withinOneTurn(this.rankKey(p2));
  }

  getMid(): Point {
    return this.at(this.ang / 2);
  }

  /** At most ten degrees apart. */
  genMids(): Point[] {
    const steps = Math.ceil((36 * this.ang) / fullTurn);
    return Array.from({ length: steps - 1 }, (_, i) => this.at((this.ang * (i + 1)) / steps));
  }

  slice(from: Point, to: Point): Arc {
    return new Arc(from, to, this.ct, this.norm);
  }

  revert(): Arc {
    return new Arc(this.p2, this.p1, this.ct, this.norm.scalar(-1));
  }

  rankKey(point: Point): number {
    const spoke = point.minus(this.ct);
    return Math.atan2(this.fv.inprod(spoke), this.fu.inprod(spoke));
  }

  /** Either kind of cut leads to b cos t + a sin t = c. */
  intersect(cut: Cut): Point[] {
    const { ct, radius, ang } = this;
    const [across, c] =
      cut instanceof Plane
        ? [cut.norm, -cut.side(ct)]
        : [ct.minus(cut.ct), (cut.radius ** 2 - radius ** 2 - ct.abs(cut.ct) ** 2) / 2];
    const [a, b] = [radius * across.inprod(this.fv), radius * across.inprod(this.fu)];
    const reach = Math.hypot(a, b);
    if (reach < EPS || Math.abs(c) >= reach) return [];
    return [-1, 1]
      .map((sign) => withinOneTurn(sign * Math.acos(c / reach) + Math.atan2(a, b)))
      .filter((angle) => angle < ang + EPS)
      .sort((first, second) => first - second)
      .map((angle) => (angle < EPS ? this.p1 : angle > ang - EPS ? this.p2 : this.at(angle)));
  }

  private at(angle: number): Point {
    return this.ct.add(this.fu, this.radius * Math.cos(angle)).add(this.fv, this.radius * Math.sin(angle));
  }
}

export const chordOf = (path: Path): Point => path.p2.minus(path.p1);

/** An angle a hair below nought stays there rather than becoming a full turn. */
const withinOneTurn = (angle: number) => ((angle + 2 * fullTurn + EPS) % fullTurn) - EPS;
