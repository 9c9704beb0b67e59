/**
 * Four reals, read in three ways so that one arithmetic serves all:
 * a rotation (a unit quaternion), a point (0, x, y, z), or a plane (offset, then its normal).
 */

/** What lies closer than this is the same. */
export const epsilon = 1e-9;

const norm = (a: number, b: number, c: number, d: number): number => Math.sqrt(a * a + b * b + c * c + d * d);

export class Quat {
  // Only declared: a field that first holds `undefined` makes the engine box every number stored in it.
  declare readonly a: number;
  declare readonly b: number;
  declare readonly c: number;
  declare readonly d: number;

  constructor(a: number, b: number, c: number, d: number) {
    this.a = a;
    this.b = b;
    this.c = c;
    this.d = d;
  }

  mul(q: Quat): Quat {
    const { a, b, c, d } = this;
    return new Quat(
      a * q.a - b * q.b - c * q.c - d * q.d,
      a * q.b + b * q.a + c * q.d - d * q.c,
      a * q.c - b * q.d + c * q.a + d * q.b,
      a * q.d + b * q.c - c * q.b + d * q.a,
    );
  }

  toString(): string {
    return `Q[${this.a},${this.b},${this.c},${this.d}]`;
  }

  dist(q: Quat): number {
    return norm(this.a - q.a, this.b - q.b, this.c - q.c, this.d - q.d);
  }

  isNear(q: Quat): boolean {
    return this.dist(q) < epsilon;
  }

  /** The same rotation, plane or axis: q and its negative say the same. */
  isNearUpToSign(q: Quat): boolean {
    return this.isNear(q) || norm(this.a + q.a, this.b + q.b, this.c + q.c, this.d + q.d) < epsilon;
  }

  len(): number {
    return norm(this.a, this.b, this.c, this.d);
  }

  cross(q: Quat): Quat {
    return new Quat(0, this.c * q.d - this.d * q.c, this.d * q.b - this.b * q.d, this.b * q.c - this.c * q.b);
  }

  /** Of the vector parts alone. */
  dot(q: Quat): number {
    return this.b * q.b + this.c * q.c + this.d * q.d;
  }

  /** Scaled so that the vector part has length 1. */
  normalize(): Quat {
    const length = Math.sqrt(this.dot(this));
    return new Quat(this.a / length, this.b / length, this.c / length, this.d / length);
  }

  normalizeplane(): Quat {
    return this.normalize();
  }

  makenormal(): Quat {
    return this.makecut(0).normalize();
  }

  /** The plane with this normal and that offset. */
  makecut(offset: number): Quat {
    return new Quat(offset, this.b, this.c, this.d);
  }

  smul(factor: number): Quat {
    return new Quat(this.a * factor, this.b * factor, this.c * factor, this.d * factor);
  }

  sum(q: Quat): Quat {
    return new Quat(this.a + q.a, this.b + q.b, this.c + q.c, this.d + q.d);
  }

  sub(q: Quat): Quat {
    return new Quat(this.a - q.a, this.b - q.b, this.c - q.c, this.d - q.d);
  }

  angle(): number {
    return 2 * Math.acos(this.a);
  }

  invrot(): Quat {
    return new Quat(this.a, -this.b, -this.c, -this.d);
  }

  /** The matrix is given row by row. */
  det3x3(a: number, b: number, c: number, d: number, e: number, f: number, g: number, h: number, i: number): number {
    return a * (e * i - f * h) + b * (f * g - d * i) + c * (d * h - e * g);
  }

  /** This point turned by the rotation q: q · this · q⁻¹, multiplied out. */
  rotatepoint(q: Quat): Quat {
    const { b: x, c: y, d: z } = this;
    const tx = 2 * (q.c * z - q.d * y);
    const ty = 2 * (q.d * x - q.b * z);
    const tz = 2 * (q.b * y - q.c * x);
    return new Quat(
      this.a,
      x + q.a * tx + (q.c * tz - q.d * ty),
      y + q.a * ty + (q.d * tx - q.b * tz),
      z + q.a * tz + (q.b * ty - q.c * tx),
    );
  }

  /** This plane with its normal turned by q and its offset kept. */
  rotateplane(q: Quat): Quat {
    return this.rotatepoint(q);
  }

  /** The points turned by this rotation. */
  rotateface(points: readonly Quat[]): Quat[] {
    return points.map((point) => point.rotatepoint(this));
  }

  /** Some unit vector at a right angle to this one. */
  orthogonal(): Quat {
    const [x, y, z] = [Math.abs(this.b), Math.abs(this.c), Math.abs(this.d)];
    if (x < y && x < z) return this.cross(new Quat(0, 1, 0, 0)).normalize();
    if (y < x && y < z) return this.cross(new Quat(0, 0, 1, 0)).normalize();
    // The z axis has no cross product with itself.
    return this.cross(x < epsilon && y < epsilon ? new Quat(0, 1, 0, 0) : new Quat(0, 0, 0, 1)).normalize();
  }

  /** The shortest rotation that turns this direction into that one. */
  pointrotation(target: Quat): Quat {
    const [from, to] = [this.normalize(), target.normalize()];
    if (from.isNear(to)) return new Quat(1, 0, 0, 0);
    const sum = from.sum(to);
    const halfway = sum.len() < epsilon ? from.orthogonal() : sum.normalize();
    return from.cross(halfway).makecut(from.dot(halfway));
  }

  /** For unit vectors: this one without its part along q. */
  unproject(q: Quat): Quat {
    return this.sum(q.smul(-this.dot(q) / (this.len() * q.len())));
  }

  /** The one point that three planes share, if there is one. */
  intersect3(p: Quat, q: Quat): Quat | false {
    const { a, b, c, d } = this;
    const determinant = this.det3x3(b, c, d, p.b, p.c, p.d, q.b, q.c, q.d);
    if (Math.abs(determinant) < epsilon) return false;
    return new Quat(
      0,
      this.det3x3(a, c, d, p.a, p.c, p.d, q.a, q.c, q.d) / determinant,
      this.det3x3(b, a, d, p.b, p.a, p.d, q.b, q.a, q.d) / determinant,
      this.det3x3(b, c, a, p.b, p.c, p.a, q.b, q.c, q.a) / determinant,
    );
  }

  side(distance: number): -1 | 0 | 1 {
    if (distance > epsilon) return 1;
    return distance < -epsilon ? -1 : 0;
  }

  /** The two parts into which this plane cuts a convex polygon; null when it misses or only touches it. */
  cutface(points: readonly Quat[]): [negative: Quat[], positive: Quat[]] | null {
    const distances = points.map((point) => this.dot(point) - this.a);
    const sides = distances.map(this.side);
    if (!sides.includes(-1) || !sides.includes(1)) return null;
    const parts: [Quat[], Quat[]] = [[], []];
    points.forEach((point, i) => {
      const next = (i + 1) % points.length;
      if (sides[i]! <= 0) parts[0].push(point);
      if (sides[i]! >= 0) parts[1].push(point);
      if (sides[i]! * sides[next]! >= 0) return;
      const crossing = point.sum(points[next]!.sub(point).smul(distances[i]! / (distances[i]! - distances[next]!)));
      for (const part of parts) part.push(crossing);
    });
    return parts;
  }

  cutfaces(polygons: readonly Quat[][]): Quat[][] {
    return polygons.flatMap((polygon) => this.cutface(polygon) ?? [polygon]);
  }

  /** The side of this plane on which a polygon lies that it does not cut. */
  faceside(points: readonly Quat[]): -1 | 1 {
    for (const point of points) {
      const side = this.side(this.dot(point) - this.a);
      if (side !== 0) return side;
    }
    throw new Error('Could not determine side of plane in faceside');
  }

  sameplane(plane: Quat): boolean {
    return this.normalize().isNearUpToSign(plane.normalize());
  }
}

export function centroid(points: readonly Quat[]): Quat {
  return points.reduce((sum, point) => sum.sum(point)).smul(1 / points.length);
}
