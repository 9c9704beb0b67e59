/** What the smallest turn of each slice does to the pieces. It is worked out once; every move is read from it. */

import type { SliceRange } from './move-names.ts';
import { OrbitsTransformation } from './orbit-list.ts';
import { OrbitPermutation } from './orbit-permutation.ts';
import type { PiecedSolid } from './pieced-solid.ts';
import { epsilon, type Quat } from './quat.ts';

/**
 * For each slice of an axis its cycles, end to end. A cycle is as many pairs (cubie, orientation number) as the axis
 * has turns, each pair the place to which the turn carries the one before.
 */
export type AxisCycles = readonly (readonly number[])[];

/** Gives the piece in the middle of each face one orientation for each side, counted from its marked neighbour. */
export function orientCenters(puzzle: PiecedSolid): void {
  puzzle.cubies.forEach((stickers, cubie) => {
    if (stickers.length !== 1) return;
    const sticker = stickers[0]!;
    const face = puzzle.getfaceindex(sticker);
    if (!puzzle.faceCenterMass[sticker]!.isNear(puzzle.facePlanes[face]![0].makecut(0))) return;
    const [mark] = puzzle.facePlanes[puzzle.centerMark(face)]!;
    const reach = puzzle.faces[sticker]!.points().map((point) => mark.dot(point));
    const furthest = reach.indexOf(Math.max(...reach));
    const next = (furthest + 1) % reach.length;
    puzzle.faces[sticker] = puzzle.faces[sticker]!.rotateforward(
      reach[furthest]! - reach[next]! < epsilon ? next : furthest,
    );
    const sides = puzzle.baseFaces[face]!.length;
    puzzle.cubies[cubie] = new Array<number>(sides).fill(sticker);
    puzzle.duplicatedFaces[sticker] = sides;
    puzzle.duplicatedCubies[cubie] = sides;
    puzzle.orbitOrientations[puzzle.cubieSetNums[cubie]!] = sides;
  });
}

export function cyclesOfAxis(puzzle: PiecedSolid, axis: number): AxisCycles {
  const turn = puzzle.moveRotations[axis]![0]!;
  const order = puzzle.movesetorders[axis]!;
  const slices = Array.from({ length: Math.max(2, puzzle.movePlaneSets[axis]!.length + 1) }, (): number[] => []);
  const hasCycle = new Uint8Array(puzzle.cubies.length);
  puzzle.faceCenterMass.forEach((center, start) => {
    if (hasCycle[puzzle.faceToCubie[start]!]) return;
    const isOrientedCenter = puzzle.duplicatedFaces[start] !== undefined;
    if (!isOrientedCenter && center.rotatepoint(turn).isNear(center)) return;
    const cycles = slices[puzzle.sliceOf(axis, center)]!;
    // A centre shows its twist by where its first vertex goes.
    let vertex = puzzle.faces[start]!.get(0);
    let point = center;
    for (let step = 0; step < order; step++) {
      const sticker = step === 0 ? start : puzzle.findface(point);
      const cubie = puzzle.faceToCubie[sticker]!;
      cycles.push(cubie, isOrientedCenter ? centerTwist(puzzle, sticker, vertex) : puzzle.faceToCubieOrd[sticker]!);
      hasCycle[cubie] = 1;
      point = point.rotatepoint(turn);
      if (isOrientedCenter) vertex = vertex.rotatepoint(turn);
    }
  });
  return slices;
}

/** In sides of the face: a centre whose corners are cut off has more vertices than orientations. */
function centerTwist(puzzle: PiecedSolid, sticker: number, vertex: Quat): number {
  const points = puzzle.faces[sticker]!.points();
  const index = points.findIndex((point) => point.isNear(vertex));
  if (index < 0) throw new Error("Couldn't find rotation of center faces; ignoring for now.");
  return (index * puzzle.duplicatedFaces[sticker]!) / points.length;
}

/** One turn of a range of slices. Orbits that it leaves alone share their lists with every other such move. */
export function turnOfSlices(
  puzzle: PiecedSolid,
  [first, last]: SliceRange,
  inverted: boolean,
  slices: AxisCycles,
  included: readonly boolean[] | undefined,
  order: number,
): OrbitsTransformation {
  const { cubieSetNums, cubieOrdNums, cubieOrbitSizes, orbitOrientations, options } = puzzle;
  const resting = cubieOrbitSizes.map((size, orbit) =>
    OrbitPermutation.identity(size, options.fixedOrientation ? 1 : orbitOrientations[orbit]!),
  );
  const turned: ({ perm: number[]; ori: number[] } | undefined)[] = [];
  const stride = 2 * order;
  const step = inverted ? stride - 2 : 2;
  for (const cycles of slices.slice(first, last + 1)) {
    for (let start = 0; start < cycles.length; start += stride) {
      const orbit = cubieSetNums[cycles[start]!]!;
      const { perm, ori, orimod } = resting[orbit]!;
      turned[orbit] ??= { perm: [...perm], ori: [...ori] };
      const changed = turned[orbit];
      for (let pair = 0; pair < stride; pair += 2) {
        const from = start + pair;
        const to = start + ((pair + step) % stride);
        const place = cubieOrdNums[cycles[to]!]!;
        changed.perm[place] = cubieOrdNums[cycles[from]!]!;
        if (orimod > 1) changed.ori[place] = (cycles[to + 1]! - cycles[from + 1]! + orimod) % orimod;
      }
    }
  }
  const orbits = resting.map((still, orbit) => {
    const changed = turned[orbit];
    return changed ? new OrbitPermutation(changed.perm, changed.ori, still.orimod) : still;
  });
  return new OrbitsTransformation(included ? orbits.filter((_, orbit) => included[orbit]) : orbits);
}
