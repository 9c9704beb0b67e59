/**
 * The Gear Cube's notation and pieces. A step is a half turn of a face: it takes the middle layer a quarter along and
 * spins that layer's ring of gears.
 */
import { Vector3 } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { FACE, FACE_NORMALS, type Triple } from '../define.ts';
import { ownSlots, wordsOf } from '../toolbox/move-words.ts';

export interface GearTurn {
  readonly face: number;
  /** Clockwise steps, from -5 to 6. */
  readonly amt: number;
}

/** Of the whole puzzle, about x, y or z, in clockwise quarters. */
export interface GearRotation {
  readonly rot: number;
  readonly dir: 1 | -1 | 2;
}

export type GearMove = GearTurn | GearRotation;

type Slots = readonly number[];

export interface GearState {
  readonly cp: Slots;
  readonly cent: Slots;
  /** A gear never leaves its ring. */
  readonly ring: readonly Slots[];
  /** How far each ring's gears are spun; after three steps they lie flat again. */
  readonly phase: Slots;
}

const places = (...triples: Triple[]): Vector3[] => triples.map((triple) => new Vector3(...triple));

/** Faces three apart are opposite, and share the ring of that number between them. */
export const GEAR_FACES: readonly CubeFace[] = ['U', 'R', 'F', 'D', 'L', 'B'];
export const CENTER_PLACES = places(...GEAR_FACES.map((face) => FACE_NORMALS[FACE[face]]!));
// biome-ignore format: one line
export const CORNER_PLACES = places([1, 1, 1], [-1, 1, 1], [-1, 1, -1], [1, 1, -1], [1, -1, 1], [-1, -1, 1], [-1, -1, -1], [1, -1, -1]);
export const RING_PLACES = [
  places([1, 0, 1], [1, 0, -1], [-1, 0, -1], [-1, 0, 1]),
  places([0, 1, 1], [0, -1, 1], [0, -1, -1], [0, 1, -1]),
  places([1, 1, 0], [-1, 1, 0], [-1, -1, 0], [1, -1, 0]),
];

export const gearSolvedState = (): GearState => ({
  cp: ownSlots(8),
  cent: ownSlots(6),
  ring: RING_PLACES.map(() => ownSlots(4)),
  phase: [0, 0, 0],
});

/** The slot that the piece of each slot goes to. */
interface SlotMaps {
  readonly cornerTo: Slots;
  readonly centerTo: Slots;
  readonly ringTo: readonly Slots[];
}

function slotMaps(carry: (place: Vector3) => Vector3): SlotMaps {
  const within = (all: readonly Vector3[]) => all.map(carry).map((to) => all.findIndex((place) => place.equals(to)));
  return { cornerTo: within(CORNER_PLACES), centerTo: within(CENTER_PLACES), ringTo: RING_PLACES.map(within) };
}

const halfTurned = (place: Vector3, axis: Vector3): Vector3 => place.clone().reflect(axis).negate();

const stepMaps = CENTER_PLACES.map((normal) =>
  [1, -1].map((sign) =>
    slotMaps((place) => {
      if (place.dot(normal) === 0) return normal.clone().cross(place).multiplyScalar(-sign);
      return place.dot(normal) > 0 ? halfTurned(place, normal) : place;
    }),
  ),
);

const gearStepMaps = (face: number, sign: number): SlotMaps => stepMaps[face]![sign > 0 ? 0 : 1]!;

function carried({ cp, cent, ring, phase }: GearState, { cornerTo, centerTo, ringTo }: SlotMaps): GearState {
  const moved = (slots: Slots, to: Slots) => slots.map((_, slot) => slots[to.indexOf(slot)]!);
  return {
    cp: moved(cp, cornerTo),
    cent: moved(cent, centerTo),
    ring: ring.map((gears, index) => moved(gears, ringTo[index]!)),
    phase,
  };
}

function applyGearStep(state: GearState, face: number, sign: number): GearState {
  const phase = state.phase.with(face % 3, (state.phase[face % 3]! + sign + 3) % 3);
  return carried({ ...state, phase }, gearStepMaps(face, sign));
}

export function applyGearMove(state: GearState, move: GearMove): GearState {
  if ('rot' in move) return state;
  return ownSlots(Math.abs(move.amt)).reduce((before) => applyGearStep(before, move.face, Math.sign(move.amt)), state);
}

const keyOf = ({ cp, cent, ring, phase }: GearState): string => [cp, cent, ring, phase].join();

/** Turning two opposite faces turns the whole puzzle over, and it is no less solved for that. */
const solvedKeys = [
  gearSolvedState(),
  ...CENTER_PLACES.slice(0, 3).map((axis) =>
    carried(
      gearSolvedState(),
      slotMaps((place) => halfTurned(place, axis)),
    ),
  ),
].map(keyOf);

export const isGearSolved = (state: GearState): boolean => solvedKeys.includes(keyOf(state));

export function parseGearMoves(text: string): GearMove[] {
  return wordsOf(text).flatMap((word): GearMove[] => {
    const [, axis, suffix] = /^([xyz])(['2]?)$/.exec(word) ?? [];
    if (axis) return [{ rot: 'xyz'.indexOf(axis), dir: suffix === '2' ? 2 : suffix ? -1 : 1 }];
    const [, letter, count = '1', prime] = /^([URFDLB])([2-6])?('?)$/.exec(word) ?? [];
    if (!letter) return [];
    // Twelve steps are a full circle, so six are the same either way round.
    return [{ face: GEAR_FACES.indexOf(letter as CubeFace), amt: Number(count) * (prime && count !== '6' ? -1 : 1) }];
  });
}

export function formatGearMove(move: GearMove): string {
  const [letter, amount] = 'rot' in move ? ['xyz'[move.rot], move.dir] : [GEAR_FACES[move.face], move.amt];
  return `${letter}${Math.abs(amount) > 1 ? Math.abs(amount) : ''}${amount < 0 ? "'" : ''}`;
}
