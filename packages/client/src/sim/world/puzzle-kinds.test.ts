/** Puzzles that keep a state beside their pieces. Most have no flat picture, so the two are held against each other. */
import { Box3, type Mesh, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { ivyDistance } from '../../puzzles/small/ivy-solver.ts';
import { IvyModel } from '../ivy/ivy-model.ts';
import { MegaminxModel } from '../megaminx/megaminx-model.ts';
import { sharedTweener } from '../motion/tweener.ts';
import { isRexSolved, rexSolvedState } from '../rex/rex-state.ts';
import type { SimModel } from '../sim-model.ts';
import { SquareFamilyModel } from '../square-family/square-family-model.ts';
import { centroidOf } from '../toolbox/plane-solids.ts';
import { buildModel, loadPuzzleKind, type PuzzleKind } from './puzzle-kinds.ts';

async function modelOf(kind: PuzzleKind): Promise<SimModel> {
  await loadPuzzleKind(kind);
  return buildModel(kind);
}

function stickerPlaces(model: SimModel): Vector3[] {
  // setFromObject refreshes a mesh's own matrix but not those of its parents, so pivots that a
  // move has turned are brought up to date first.
  model.updateMatrixWorld();
  const meshes = model.getObjectsByProperty('isMesh', true) as Mesh[];
  return meshes
    .filter(({ userData }) => userData.simRole === 'sticker')
    .map((mesh) => new Box3().setFromObject(mesh, true).getCenter(new Vector3()));
}

/**
 * Each of the eight corners turns once in the first eight moves and once more in the last eight.
 */
const EVERY_CORNER = "UFR DBL' UBR DFR UFL' DBR UBL DFL' UFR UBR' DFR DBL UFL DBR' UBL' DFL";
/**
 * Inverts each move and reverses their order: "R l' D" becomes "D' l R'". A move may carry a prime
 * but no number, as R2 would come out as R'2.
 */
const backwards = (moves: string) =>
  moves
    .replace(/([A-Za-z]+)('?)/g, (_, name, prime) => (prime ? name : `${name}'`))
    .split(' ')
    .reverse()
    .join(' ');

test.each([
  ['dino', 24, EVERY_CORNER],
  ['rex', 54, EVERY_CORNER],
  ['redi', 48, "F l R' b L f B' r F R l' B f' L' r b"],
  ['ivy', 18, "R l' D B R' D L b' R D' L"],
] as const)('the %s stays a cube, and is solved again by the way back', async (kind, stickerCount, moves) => {
  const model = await modelOf(kind);
  const solved = stickerPlaces(model);
  model.twister.setup(moves);
  const scrambled = stickerPlaces(model);
  expect([solved.length, model.complete]).toEqual([stickerCount, false]);
  // Each place of the solved cube must still hold some sticker, whichever it is: pieces may trade
  // places but not leave the shape.
  expect(solved.filter((place) => !scrambled.some((other) => other.distanceTo(place) < 0.01))).toEqual([]);
  model.twister.push(backwards(moves));
  while (sharedTweener.update(7));
  expect(model.complete).toBe(true);
  // Now it matters which sticker it is: number k must be back in its own place.
  expect(stickerPlaces(model).every((place, k) => place.distanceTo(solved[k]!) < 1e-6)).toBe(true);
});

test('the ivy cube is solved when its solver says so', () => {
  const model = new IvyModel();
  const texts = ["R' R' R'", "R L R' L' ".repeat(3), "R L R' L'", 'R L D '.repeat(3)];
  for (const text of texts) {
    model.twister.setup(text);
    expect(model.complete, text).toBe(ivyDistance(text) === 0);
  }
  // A corner turned one third back is kept as a twist of 2, not -1, and the leaves of three faces
  // have changed places.
  model.twister.setup("r'");
  expect([model.pivotAtFace, model.cornerTwist]).toEqual([
    [3, 0, 2, 1, 4, 5],
    [2, 0, 0, 0],
  ]);
});

test("the megaminx's tables have as many pieces at home as its shapes, until a deep move ends them", () => {
  const model = new MegaminxModel();
  const cornersAndEdges = model.children.filter((pivot) => pivot.children[0]!.children.length > 2);
  const atHome = (pieces: readonly number[], turned: readonly number[]) =>
    pieces.filter((piece, slot) => piece === slot && turned[slot] === 0).length;
  for (const move of model.twister.parse("U F' L BL BR' R C A' I BF E' D F ".repeat(60))) {
    model.applyMoveInstant(move);
    const { cp, co, ep, eo } = model.state;
    // A quaternion and its negative are the same turn, hence the absolute value. The smallest turn
    // that carries a dodecahedron onto itself is 72 degrees, with w near 0.81, so 0.999 tells
    // pieces at rest from turned ones.
    const atRest = cornersAndEdges.filter(({ quaternion }) => Math.abs(quaternion.w) > 0.999);
    expect(atHome(cp, co) + atHome(ep, eo)).toBe(atRest.length);
  }
  const completeAfter = (text: string) => {
    model.twister.setup(text);
    return model.complete;
  };
  expect(['R++', 'R++ R--', 'U', 'U U U U U'].map(completeAfter)).toEqual([false, true, false, true]);
});

test('petals of one face may trade places', () => {
  const solved = rexSolvedState();
  // The `with` calls give copies, so the solved state is still whole for the second question.
  const traded = (a: number, b: number) => isRexSolved({ ...solved, petals: solved.petals.with(a, b).with(b, a) });
  expect([traded(0, 3), traded(3, 4)]).toEqual([true, false]);
});

test.each(['sq2', 'sq4'] as const)('each wedge of the %s stands in the slot that its state names', (kind) => {
  const model = new SquareFamilyModel(kind);
  const wedges = model.children.slice(0, model.state.pieces.length);
  /** Half way between its two cuts. */
  const bearings = () =>
    wedges.map((pivot) => {
      const points = (pivot.children[0]!.children[0] as Mesh).geometry.getAttribute('position');
      const all = Array.from({ length: points.count }, (_, k) => new Vector3().fromBufferAttribute(points, k));
      // Points are reduced to their direction from the axis and a height of 1 or -1, so their
      // distance from the axis does not count but the layer still does.
      const sum = centroidOf(all.map((point) => point.clone().setY(0).normalize().setY(Math.sign(point.y))));
      return sum.applyQuaternion(pivot.quaternion);
    });
  const slots = bearings();
  model.twister.setup('(1,0) / (2,3) / (-1,4) / (7,1) /');
  const now = bearings();
  // The state lists the piece in each slot, and that piece must now have the bearing that the slot
  // had when solved.
  expect(model.state.pieces.every((piece, slot) => now[piece]!.distanceTo(slots[slot]!) < 1e-4)).toBe(true);
  expect(model.complete).toBe(false);
  // The way back has the turns in reverse order with both numbers negated, while / undoes itself:
  // (7,1) / is answered by / (-7,-1).
  model.twister.push('/ (-7,-1) / (1,-4) / (-2,-3) / (-1,0)');
  while (sharedTweener.update(7));
  expect(model.complete).toBe(true);
});

test('undo keeps a setup that was written without brackets', () => {
  const model = new SquareFamilyModel('sq2');
  model.twister.setup('3-1 /');
  const { state } = model;
  model.twister.push('(1,0) /');
  model.twister.undo();
  // The two undos take back what was pushed and must stop at the setup, which is no move of its
  // own to undo.
  model.twister.undo();
  expect(model.state).toEqual(state);
  model.twister.redo();
  expect(model.state.pieces[0]).toBe(state.pieces[1]);
});

test.each([
  ['dino', 'UFR', 'UFL F', 'move not shown in 3D: F'],
  ['rex', 'UFR', 'ufr', 'move not shown in 3D: ufr'],
  ['redi', 'F', 'UL f', 'not a move of the Redi Cube: f'],
  ['ivy', 'R', 'L R2', 'bad: R2'],
  ['sq2', '(1, 0) /', '(1,0) x', 'move not shown in 3D'],
  ['sq4', '(1, 0) /', '3-1 /', 'move not shown in 3D'],
] as const)('the %s that shows %s stays so when it refuses %s', async (kind, good, bad, error) => {
  const model = await modelOf(kind);
  model.showScramble(good);
  // Most of the bad texts begin with a move that is fine, so a refusal must leave nothing of them
  // behind, not even that first move.
  expect(() => model.showScramble(bad)).toThrow(error);
  // Here setup gets the same bad text and does not throw, yet the good scramble must still be the
  // one in the history.
  if (kind.startsWith('sq')) model.twister.setup(bad);
  expect(model.history).toMatchObject({ init: good });
  expect(model.complete).toBe(false);
});
