/** A puzzle from one of the five regular solids, its faces at distance 1, and the cuts across each kind of axis. */

import type { Path } from './paths.ts';
import { PolyhedronPuzzle, type TwistyDetail } from './polyhedron-puzzle.ts';
import { type Cut, Plane, Point, Sphere } from './space.ts';

/** Planes by their distance along the axis, and spheres. A sphere of negative radius turns what lies inside it. */
export type CutList = readonly (number | readonly [centre: number, radius: number])[];
/** For each move of an axis the cuts that bound it. Left out, each cut makes one move. */
export type MoveList = readonly (number | readonly number[])[];

export type PolyParam = readonly [
  nface: number | undefined,
  faceCuts: CutList,
  edgeCuts?: CutList | undefined,
  cornCuts?: CutList | undefined,
  faceMoves?: MoveList,
  edgeMoves?: MoveList,
  cornMoves?: MoveList,
];

interface Solid {
  readonly normals: readonly Point[];
  readonly names: string;
  /** What is up on each face: a direction, or the normal of another face. */
  readonly upwards: readonly (number | Point)[];
  readonly faceOrder: number;
  readonly cornerOrder: number;
}

const { sqrt, sin, cos, PI } = Math;
const up = new Point(0, 1, 0);
const fifths = [0, 1, 2, 3, 4];
const onRing = (fifth: number, radius: number, height: number) =>
  new Point(radius * sin(0.4 * fifth * PI), height, radius * cos(0.4 * fifth * PI));
const withOpposites = (normals: Point[]) => [1, -1].flatMap((sign) => normals.map((n) => n.normalized().scalar(sign)));
const twice = <T>(half: T[]) => [...half, ...half];

function solidOf(nface: number | undefined): Solid {
  const usual = { faceOrder: 3, cornerOrder: 3 };
  const side = (across: number, depth: number) => new Point((across * sqrt(6)) / 3, 1 / 3, (depth * sqrt(2)) / 3);
  switch (nface) {
    case 4: {
      const normals = [up.scalar(-1), side(-1, -1), side(1, -1), side(0, 2)];
      return { ...usual, normals, names: 'D L R F', upwards: [3, 2, 1, up] };
    }
    case 6: {
      const normals = withOpposites([up, new Point(1, 0, 0), new Point(0, 0, 1)]);
      return { ...usual, faceOrder: 4, normals, names: 'U R F D L B', upwards: [5, 0, 0, 2, 0, 0] };
    }
    case 8: {
      const front = new Point(0, -1 / 3, sqrt(8) / 3);
      const normals = withOpposites([up, side(1, 1), side(-1, 1), front]);
      const upwards = twice([7, up.minus(front), up.minus(front), 0]);
      return { ...usual, cornerOrder: 4, normals, names: 'U R L F D Bl Br B', upwards };
    }
    case 12: {
      const normals = withOpposites([up, ...fifths.map((i) => onRing(i, 2, 1))]);
      const names = 'U F R Br Bl L D B Dbl Dl Dr Dbr';
      return { ...usual, faceOrder: 5, normals, names, upwards: twice([7, 0, 3, 7, 7, 4]) };
    }
    case 20: {
      const normals = withOpposites(
        fifths.flatMap((i) => [onRing(i, sqrt(5) + 1, sqrt(5) + 2), onRing(i, sqrt(5) + 3, 1)]),
      );
      const names = 'U F Ur R Ubr Br Ubl Bl Ul L D B Dl Lb Dfl Fl Dfr Fr Dr Rb';
      return { ...usual, cornerOrder: 5, normals, names, upwards: twice([11, 0, 13, 2, 15, 4, 17, 6, 19, 8]) };
    }
    default:
      return { ...usual, normals: [], names: '', upwards: [] };
  }
}

interface Axis {
  readonly direction: Point;
  /** The names of the faces that meet there, run together. */
  name: string;
}

export function makePuzzle(
  ...[nface, faceCuts, edgeCuts, cornCuts, faceMoves, edgeMoves, cornMoves]: PolyParam
): PolyhedronPuzzle {
  const { normals, names, upwards, faceOrder, cornerOrder } = solidOf(nface);
  const puzzle = new PolyhedronPuzzle(
    normals.map((normal) => new Plane(normal)),
    upwards.map((upward) => (typeof upward === 'number' ? normals[upward]! : upward)),
    names.match(/\w+/g) ?? [],
  );
  const surfaces: Cut[] = [];
  const details: TwistyDetail[] = [];
  const addAxes = (axes: Axis[], order: number, cuts: CutList, moves: MoveList = cuts.map((_, i) => i)) => {
    for (const { direction, name } of axes) {
      moves.forEach((bounds, move) => {
        details.push([`${move}${name}`, order, ...[bounds].flat().map((cut) => surfaces.length + cut)]);
      });
      for (const cut of cuts) {
        surfaces.push(
          typeof cut === 'number' ? new Plane(direction, cut) : new Sphere(direction.scalar(cut[0]), cut[1], direction),
        );
      }
    }
  };
  const faceAxes = normals.map((direction, face) => ({ direction, name: puzzle.faceNames[face]! }));
  addAxes(faceAxes, faceOrder, faceCuts, faceMoves);
  if (edgeCuts)
    addAxes(
      axesThrough(puzzle, (edge) => edge.getMid()),
      2,
      edgeCuts,
      edgeMoves,
    );
  if (cornCuts)
    addAxes(
      axesThrough(puzzle, (edge) => edge.p2),
      cornerOrder,
      cornCuts,
      cornMoves,
    );
  puzzle.setTwisty(surfaces, details);
  return puzzle;
}

/** The axes through one point of each edge of the uncut faces. */
function axesThrough(puzzle: PolyhedronPuzzle, pointOf: (edge: Path) => Point): Axis[] {
  const axes: Axis[] = [];
  puzzle.enumFacesPolys((face, _, { paths }) => {
    for (let i = -1; i < paths.length - 1; i++) {
      const direction = pointOf(paths.at(i)!).normalized();
      const known = axes.find((axis) => axis.direction.isAt(direction));
      if (known) known.name += puzzle.faceNames[face];
      else axes.push({ direction, name: puzzle.faceNames[face]! });
    }
  });
  return axes;
}

/** The arguments of `makePuzzle` from a text such as "c f 0.3333 e 1r0.5": shape, then cuts by kind of axis. */
export function parsePolyParam(text: string): PolyParam {
  const [shape, ...tokens] = text.trim().split(/\s+/);
  const lists: Record<'f' | 'e' | 'v', CutList[number][]> = { f: [-5], e: [-5], v: [-5] };
  let current = lists.f;
  for (const token of tokens) {
    const sphere = /^(\d+(?:\.\d+)?)r([+-]?\d+(?:\.\d+)?)$/.exec(token);
    if (token === 'f' || token === 'e' || token === 'v') current = lists[token];
    else if (sphere) current.push([Number(sphere[1]), -Number(sphere[2])]);
    else if (/^[+-]?\d+(\.\d+)?$/.test(token)) current.push(Number(token));
  }
  return [[4, 6, 8, 12, 20][['t', 'c', 'o', 'd', 'i'].indexOf(shape!)], lists.f, lists.e, lists.v];
}
