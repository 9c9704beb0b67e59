/** The 24 ways to hold a cube, as permutations of its facelets, worked out from where each facelet lies in space. */

/** x towards R, y towards U, z towards F. */
type Vector = readonly [x: number, y: number, z: number];

/** U, R, F, D, L, B: where the face looks, where its columns grow and where its rows grow. */
// biome-ignore format: one face a row
const faceFrames: readonly (readonly [normal: Vector, right: Vector, down: Vector])[] = [
  [[0, 1, 0], [1, 0, 0], [0, 0, 1]],
  [[1, 0, 0], [0, 0, -1], [0, -1, 0]],
  [[0, 0, 1], [1, 0, 0], [0, -1, 0]],
  [[0, -1, 0], [1, 0, 0], [0, 0, -1]],
  [[-1, 0, 0], [0, 0, 1], [0, -1, 0]],
  [[0, 0, -1], [-1, 0, 0], [0, -1, 0]],
];

/** Each facelet stands off its face, so that the three of a corner have places of their own. */
const faceletPlaces = faceFrames.flatMap(([normal, right, down]) =>
  Array.from({ length: 9 }, (_, cell): Vector => {
    const [row, column] = [Math.floor(cell / 3) - 1, (cell % 3) - 1];
    const along = (axis: 0 | 1 | 2) => 2 * normal[axis] + column * right[axis] + row * down[axis];
    return [along(0), along(1), along(2)];
  }),
);

function faceletRotation(rotate: (place: Vector) => Vector): number[] {
  const landed = faceletPlaces.map((place) => rotate(place).join());
  return faceletPlaces.map((place) => landed.indexOf(place.join()));
}

function allOrientations(): number[][] {
  const rotations = [
    faceletRotation(([x, y, z]) => [x, z, -y]),
    faceletRotation(([x, y, z]) => [-z, y, x]),
    faceletRotation(([x, y, z]) => [y, -x, z]),
  ];
  const identity = faceletPlaces.map((_, facelet) => facelet);
  const found = new Map([[identity.join(), identity]]);
  for (const seen of found.values()) {
    for (const rotation of rotations) {
      const next = seen.map((facelet) => rotation[facelet]!);
      found.set(next.join(), next);
    }
  }
  return [...found.values()];
}

const D_CENTER = 31;

function oneOfEachBottomFirst(orientations: number[][]): number[][] {
  const bottoms = [...new Set(orientations.map((seen) => seen[D_CENTER]))];
  const groups = bottoms.map((bottom) => orientations.filter((seen) => seen[D_CENTER] === bottom));
  return [...groups.map((group) => group[0]!), ...groups.flatMap((group) => group.slice(1))];
}

/** Held in orientation P, a cube shows its facelet P[k] at k. The first is as it is; the first six differ below. */
export const ORIENTATION_PERMUTATIONS: readonly (readonly number[])[] = Object.freeze(
  oneOfEachBottomFirst(allOrientations()),
);
