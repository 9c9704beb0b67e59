/**
 * The 24 ways to hold the cube, as renamings of its pieces.
 *
 * Turning a state so that its cross lies on D and its slot at FR changes no depth, so one set of tables serves every
 * colour, slot and axis.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { solvedCubieState } from '../cubie/cubie-state.ts';
import { CORNER_FACES, DOWN, EDGE_FACES, FACE_CORNERS, FACES, placeBetween } from './face-pieces.ts';

/** What each face and each place becomes, and by how much a place's first facelet moves on. */
export type CubeRotation = Readonly<Record<'face' | 'eMap' | 'eDelta' | 'cMap' | 'cDelta', readonly number[]>>;

function rotationOf(face: readonly number[]): CubeRotation {
  const follow = (places: typeof EDGE_FACES) => {
    const images = places.map((faces) => faces.map((own) => face[own]!));
    const map = images.map((faces) => placeBetween(places, faces));
    return [map, map.map((to, from) => places[to]!.indexOf(images[from]![0]!))] as const;
  };
  const [eMap, eDelta] = follow(EDGE_FACES);
  const [cMap, cDelta] = follow(CORNER_FACES);
  return { face, eMap, eDelta, cMap, cDelta };
}

function allFaceMaps(): (readonly number[])[] {
  const x = [5, 1, 0, 2, 4, 3];
  const y = [0, 2, 4, 3, 5, 1];
  const maps = new Map([[FACES.join(), FACES]]);
  for (const map of maps.values())
    for (const turn of [x, y]) {
      const turned = map.map((face) => turn[face]!);
      maps.set(turned.join(), turned);
    }
  return [...maps.values()];
}

export const CUBE_ROTATIONS: readonly CubeRotation[] = allFaceMaps().map(rotationOf);

export const inverseRotation = ({ face }: CubeRotation): CubeRotation =>
  CUBE_ROTATIONS.find((other) => FACES.every((own) => other.face[face[own]!] === own))!;

export function rotateCubieState({ cp, co, ep, eo }: CubieState, rotation: CubeRotation): CubieState {
  const { eMap, eDelta, cMap, cDelta } = rotation;
  const turned = solvedCubieState();
  for (let place = 0; place < 12; place++) {
    turned.ep[eMap[place]!] = eMap[ep[place]!]!;
    turned.eo[eMap[place]!] = eo[place]! ^ eDelta[place]! ^ eDelta[ep[place]!]!;
  }
  for (let place = 0; place < 8; place++) {
    turned.cp[cMap[place]!] = cMap[cp[place]!]!;
    turned.co[cMap[place]!] = (co[place]! + cDelta[place]! - cDelta[cp[place]!]! + 3) % 3;
  }
  return turned;
}

/** Which of the slots of D a slot of this face becomes. */
export const slotAfter = ({ cMap }: CubeRotation, face: number, slot: number): number =>
  FACE_CORNERS[DOWN]!.indexOf(cMap[FACE_CORNERS[face]![slot]!]!);

/** By face and slot: takes the face to D and the slot to FR. */
export const FRAME_ROTATIONS: readonly (readonly CubeRotation[])[] = FACES.map((face) =>
  [0, 1, 2, 3].map((slot) => CUBE_ROTATIONS.find((r) => r.face[face] === DOWN && slotAfter(r, face, slot) === 0)!),
);

/** Takes the face to D and the axis (0 is U/D, 1 is R/L, 2 is F/B) to F/B, by which a state tells its flips. */
export function eoFrameRotation(face: number, axis: number): CubeRotation {
  const rotation = CUBE_ROTATIONS.find((r) => r.face[face] === DOWN && r.face[axis]! % 3 === 2);
  if (!rotation) throw new Error(`EO axis ${axis} is the cross face's own axis — not a ZZ EOCross`);
  return rotation;
}
