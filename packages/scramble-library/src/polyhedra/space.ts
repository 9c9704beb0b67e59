/** Points, rotations, and the two kinds of surface along which a puzzle is cut. */

/** Positions, distances and angles that differ by less are the same. */
export const EPS = 1e-6;

export class Point {
  constructor(
    readonly x: number,
    readonly y: number,
    readonly z: number,
  ) {}

  /** The distance to a point, or the length. */
  abs(from: Point = origin): number {
    return Math.sqrt((this.x - from.x) ** 2 + (this.y - from.y) ** 2 + (this.z - from.z) ** 2);
  }

  isAt(other: Point): boolean {
    return this.abs(other) < EPS;
  }

  add(other: Point, factor = 1): Point {
    return new Point(this.x + factor * other.x, this.y + factor * other.y, this.z + factor * other.z);
  }

  minus(other: Point): Point {
    return this.add(other, -1);
  }

  scalar(factor: number): Point {
    return new Point(this.x * factor, this.y * factor, this.z * factor);
  }

  normalized(): Point {
    const length = this.abs();
    return length < EPS ? new Point(1, 0, 0) : this.scalar(1 / length);
  }

  inprod(other: Point): number {
    return this.x * other.x + this.y * other.y + this.z * other.z;
  }

  outprod({ x, y, z }: Point): Point {
    return new Point(this.y * z - this.z * y, this.z * x - this.x * z, this.x * y - this.y * x);
  }

  triangleArea(p1: Point, p2: Point): number {
    return p1.minus(this).outprod(p2.minus(this)).abs() / 2;
  }
}

export const origin = new Point(0, 0, 0);

/** Counter-clockwise as seen from the tip of the axis, which is a unit vector. */
export class RotTrans {
  private readonly rows: readonly [Point, Point, Point];

  constructor({ x, y, z }: Point, angle: number) {
    const [c, s] = [Math.cos(angle), Math.sin(angle)];
    const t = 1 - c;
    this.rows = [
      new Point(t * x * x + c, t * x * y - s * z, t * x * z + s * y),
      new Point(t * x * y + s * z, t * y * y + c, t * y * z - s * x),
      new Point(t * x * z - s * y, t * y * z + s * x, t * z * z + c),
    ];
  }

  perform(point: Point): Point {
    const { rows } = this;
    return new Point(rows[0].inprod(point), rows[1].inprod(point), rows[2].inprod(point));
  }
}

export class Plane {
  constructor(
    readonly norm: Point,
    readonly dis = 1,
  ) {}

  /** Positive where the normal points. */
  side(point: Point): number {
    return this.norm.inprod(point) - this.dis;
  }
}

export class Sphere {
  /** `norm` is the axis about which what it cuts off is turned. */
  constructor(
    readonly ct: Point,
    readonly radius: number,
    readonly norm = ct.normalized(),
  ) {}

  /** Positive outside; with a negative radius, inside. */
  side(point: Point): number {
    return (point.abs(this.ct) - Math.abs(this.radius)) * (this.radius > 0 ? 1 : -1);
  }
}

export type Cut = Plane | Sphere;
