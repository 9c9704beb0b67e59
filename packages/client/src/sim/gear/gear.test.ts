/*
 * Holds the gear model against two other accounts of the same puzzle: the plain slot state and the
 * solver's distance. Moves go in as text through the twister, and the result is read back from the
 * stickers' world directions, from the pivots' turns and from the model's own answers. One model
 * is shared, so each test that uses it sets it up or resets it first. The last test leaves the
 * model aside and measures the corner solid alone.
 */
import { Mesh, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { gearDistance } from '../../puzzles/small/gear-solver.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import { vertexAt } from '../toolbox/polygons.ts';
import { GearModel } from './gear-model.ts';
import { CORNER_BODY } from './gear-outlines.ts';
import { cornerBlock } from './gear-pieces.ts';
import {
  applyGearMove,
  CENTER_PLACES,
  CORNER_PLACES,
  formatGearMove,
  gearSolvedState,
  isGearSolved,
  parseGearMoves,
  RING_PLACES,
} from './gear-state.ts';

const gear = new GearModel();

/** Whether every sticker lies flat, and those of one colour on one face. */
function looksSolved(text: string): boolean {
  gear.twister.setup(text);
  const facing = new Map<unknown, Vector3>();
  let isSolved = true;
  // Stickers are built facing their own +z, which is what `getWorldDirection` returns for a mesh.
  // The first one met of each paint sets the direction that the rest must share.
  gear.traverse((node) => {
    if (!(node instanceof Mesh) || node.userData.simRole !== 'sticker') return;
    const [paint, normal] = [node.material[0], node.getWorldDirection(new Vector3())];
    if (!facing.has(paint)) facing.set(paint, normal);
    isSolved &&= facing.get(paint)!.distanceTo(normal) < 1e-6;
  });
  return isSolved;
}

test('a sequence repeated comes home when the solver says so, in its state and to the eye', () => {
  // One step is a half turn for the face, a quarter for the middle layer and a third of the gears'
  // cycle, so "R" alone comes home only after twelve.
  for (const moves of ['R', 'R3 U', "R U2' F5", "U3 F3 R3'", "F R' U R4"]) {
    for (let times = 1; times <= 12; times++) {
      const text = `${moves} `.repeat(times);
      const isSolved = gearDistance(text) === 0;
      // `looksSolved` has to come first in the array, since it sets up the position that
      // `gear.complete` then reads.
      expect([looksSolved(text), gear.complete], text).toEqual([isSolved, isSolved]);
    }
  }
});

// "R L'" carries the middle layer two quarters the same way while the spins cancel, which is the
// whole puzzle turned half over.
test.each(["R L'", "y R y' B'", 'x z2'])('%s leaves it solved', (text) => {
  expect([looksSolved(text), gear.complete]).toEqual([true, true]);
});

test('three steps lay the gears flat, but not the pieces', () => {
  const state = applyGearMove(gearSolvedState(), { face: 1, amt: 3 });
  expect([state.phase, isGearSolved(state)]).toEqual([[0, 0, 0], false]);
});

test('pieces stand in the slots that they are said to have, and a face answers to its letter', () => {
  gear.twister.setup("R y U2' x F");
  const homes = [CORNER_PLACES, CENTER_PLACES, ...RING_PLACES];
  const slotOf = (kind: number, id: number) =>
    kind === 0 ? gear.cornerSlotOf(id) : kind === 1 ? gear.centerSlotOf(id) : gear.gearSlotOf(kind - 2, id);
  // The homes are flattened in the order of the pivots: eight corners, six centers, then the three
  // rings of four.
  const said = homes.flatMap((places, kind) => places.map((_, id) => places[slotOf(kind, id)]!));
  const real = homes.flat().map((home, k) => home.clone().applyQuaternion(gear.allPivots()[k]!.quaternion));
  expect(real.filter((place, k) => place.distanceTo(said[k]!) > 1e-6)).toEqual([]);
  const axes = ownSlots(6).map((face) => gear.beginMove({ face: gear.worldLetterForFace(face), amt: 1 })[0]!.axis);
  expect(axes).toEqual(CENTER_PLACES);
});

// Parts are numbered corners 0 to 7, centers 8 to 13, gears 14 to 25 and core 26, so edge 5 is
// part 19.
test.each([
  ['corner', undefined, true, [4, 5, 6, 7]],
  ['center', undefined, false, [8, 9, 10, 11, 12, 13, 26]],
  ['center', 2, false, [10]],
  ['edge', 5, false, [19]],
  ['core', 3, false, [26]],
  [undefined, undefined, false, ownSlots(28)],
] as const)('isolating %s %s, cut away: %s, shows parts %j', (kind, index, isCarved, shown) => {
  gear.reset();
  gear.setCarve(isCarved);
  gear.setIsolate(kind, index);
  expect(gear.children.flatMap(({ visible }, k) => (visible ? k : []))).toEqual(shown);
});

test('moves are printed as they are read', () => {
  // Six steps lose their prime, and "R7" and "L1" are dropped because a count must be from 2 to 6.
  expect(parseGearMoves("R6' R7 U2' F' x2 y' L1 B5").map(formatGearMove).join(' ')).toBe("R6 U2' F' x2 y' B5");
});

/**
 * Counts the unit cubes whose middles fall inside the outline seen along each of the three axes,
 * by the even-odd rule.
 */
function unitCubesUnderTheOutline(): number {
  const isInside = (x: number, y: number) =>
    CORNER_BODY.filter(([ax, ay], k) => {
      const [bx, by] = vertexAt(CORNER_BODY, k + 1);
      return ay > y !== by > y && x < ax + ((bx - ax) * (y - ay)) / (by - ay);
    }).length % 2;
  const steps = ownSlots(80).map((k) => 44.25 + k);
  const grid = steps.map((x) => steps.map((y) => isInside(x, y)));
  let count = 0;
  for (const row of grid)
    for (const y of row.keys()) for (const z of row.keys()) count += row[y]! * row[z]! * grid[y]![z]!;
  return count;
}

test('a corner is a solid the right way out, clear of the paths of the gears', () => {
  const positions = cornerBlock().getAttribute('position');
  const points = Array.from({ length: positions.count }, (_, k) => new Vector3().fromBufferAttribute(positions, k));
  let volume = 0;
  // Sums signed tetrahedra from the origin, three points to a triangle, so a solid turned inside
  // out would come out negative.
  for (let k = 0; k < points.length; k += 3) volume += points[k]!.dot(points[k + 1]!.clone().cross(points[k + 2]!)) / 6;
  expect(volume / unitCubesUnderTheOutline()).toBeCloseTo(1, 1);
  expect(points.filter(({ x, y, z }) => x <= 54 && Math.hypot(y, z) > 120)).toEqual([]);
});
