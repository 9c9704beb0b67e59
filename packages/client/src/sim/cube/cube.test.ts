/*
 * Holds the simulated cube to the facelet cube of the puzzles code: most tests drive a `Cube`
 * through its twister and compare `serialize()` with the string that `flat` makes from an
 * equivalent scramble. Animated moves advance only as the tests step the shared tweener, so a test
 * can look at the layers in mid-turn with `turning` or let them land with `playOut`. The rest
 * covers the two setup kernels, mirror blocks, stickers and the direction of centres.
 */
import { type InstancedMesh, Matrix4 } from 'three';
import { afterEach, describe, expect, test } from 'vitest';
import { faceletCubeFromScramble, toFaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { FACE } from '../define.ts';
import { sharedTweener } from '../motion/tweener.ts';
import { mirrorLayout } from '../render/mirror-layout.ts';
import { setupJob } from '../setup/cube-setup.ts';
import { applyRotationsInScript } from '../setup/layer-rotations.ts';
import { startTurnKernel } from '../setup/turn-kernel.ts';
import { Cube } from './cube.ts';
import { MoveToken, MoveTree } from './move-notation.ts';

// The tweener is shared between cubes, so turns left over from one test would otherwise run on
// into the next.
afterEach(() => sharedTweener.finish());

const flat = (text: string, order = 3) => toFaceletString(faceletCubeFromScramble(order, text));
/**
 * The names are those of the layers, in the table's order, not of the moves: a plain L turn is
 * listed as L'.
 */
const turning = (cube: Cube) => cube.table.all.filter(({ holding }) => holding).map(({ name }) => name);
function playOut(): void {
  while (sharedTweener.update(7));
}

/** In the notation that the facelet cube shares: outer blocks and rotations. */
function blockMoves(order: number, count: number): string {
  // Seeded with the order, the generator gives the same moves in each run, so a failure can be
  // repeated. The product stays below 2^53 and is therefore exact.
  let seed = order;
  const below = (limit: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % limit;
  };
  return Array.from({ length: count }, () => {
    // The faces stand twice in the string, so 12 of 15 draws are face turns. A depth of 3 with R
    // gives 3Rw, while a rotation ignores its depth.
    const [letter, depth] = ['URFDLBURFDLBxyz'.charAt(below(15)), 1 + below(order - 1)];
    return `${depth > 1 && /[A-Z]/.test(letter) ? `${depth}${letter}w` : letter}${['', "'", '2'][below(3)]}`;
  }).join(' ');
}

describe.each([2, 3, 4, 5, 6, 7, 8, 9, 50])('order %i', (order) => {
  test('the kernel and the script give the same bytes', async () => {
    const cube = new Cube(order);
    const tokens = new MoveTree(`${cube.twister.scrambler()} ${blockMoves(order, 40)} M e' S2 R4`).parse();
    // Comparing the raw buffers as hex also catches differences that a numeric comparison with a
    // tolerance would let through.
    const bytes = (placement: object) =>
      Object.values(placement).map(({ buffer }) => Buffer.from(buffer).toString('hex'));
    const kernel = await startTurnKernel();
    // Each side gets a job of its own, so neither can work on arrays that the other has already
    // changed.
    expect(bytes(kernel(setupJob(cube, tokens)))).toEqual(bytes(applyRotationsInScript(setupJob(cube, tokens))));
  });

  test('set up or animated, the colours are those of the facelet cube, and the inverse solves it', () => {
    const [cube, text] = [new Cube(order), blockMoves(order, order > 9 ? 12 : 60)];
    cube.twister.setup(text);
    expect([cube.serialize(), cube.complete]).toEqual([flat(text, order), false]);
    // The second argument plays the text inverted, which has to lead from the set-up state back to
    // the solved one.
    cube.twister.push(text, true);
    playOut();
    expect([cube.serialize(), cube.complete]).toEqual([flat('', order), true]);
  });
});

// Inner layers are spelled as differences of blocks: 2-3R is 3Rw with the outer layer taken back
// by R'. In the last row the R before # leaves no trace.
test.each([
  [3, 'M E S', "r' R u' U f F'"],
  [3, '3R 0R -R 3M', "L'"],
  [4, 'M 2U', "3Lw L' Uw U'"],
  [5, "2-3R e 2-3f'", "3Rw R' 4Dw D' 3Fw' F"],
  [3, 'R . # U ; F', 'U F'],
])('order %i: %s is %s', (order, text, blocks) => {
  const cube = new Cube(order);
  cube.twister.setup(text);
  expect(cube.serialize()).toBe(flat(blocks, order));
});

describe('the queue', () => {
  test('one axis turns together, the next waits, and a pause holds everything', () => {
    const cube = new Cube(3);
    cube.twister.push('R L R U .2 F', false, 1, 10);
    // Names are read before each step of 10. Both R turns and the L land within the first step, U
    // takes the second, the pause leaves two empty entries, and F follows.
    const seen = Array.from({ length: 6 }, () => {
      const now = turning(cube).join();
      sharedTweener.update(10);
      return now;
    });
    expect(seen).toEqual(["L',R", 'U', '', '', 'F', '']);
    expect([cube.serialize(), cube.twister.backlog]).toEqual([flat('R2 L U F'), 0]);
  });

  test('a layer that settles at once lets no move in between the layers of its own', () => {
    const cube = new Cube(3);
    // 2R and the inner half of Rw' cancel, which leaves R'. The history still keeps the moves as
    // they were pushed.
    cube.twister.push("2R Rw' U");
    playOut();
    expect([cube.serialize(), cube.history.exp]).toEqual([flat("R' U"), " 2R Rw' U"]);
  });

  test('a reset drops what waits behind it; a refused text changes nothing', () => {
    const cube = new Cube(3);
    // Pushed, the U behind # never lands and the cube ends solved, whereas in the setup text
    // further up the U after # counts.
    cube.twister.push('R # U');
    playOut();
    expect(cube.complete).toBe(true);
    cube.twister.setup('F');
    expect(() => cube.twister.setup('(R U)999999999')).toThrow();
    expect([cube.serialize(), cube.history.init]).toEqual([flat('F'), 'F']);
  });

  test('a held layer neither hangs finish nor spoils a setup', () => {
    const cube = new Cube(3);
    const held = cube.table.face('U');
    held.drag();
    held.angle = 1.2;
    cube.twister.push('R');
    // R cannot start while U is held, so `finish` has to return with R still queued instead of
    // waiting for it; the setup then clears both.
    cube.twister.finish();
    expect(cube.twister.length).toBe(1);
    cube.twister.setup('F');
    expect([cube.serialize(), cube.busy]).toEqual([flat('F'), false]);
  });

  test('a setup leaves the turn of another cube running', () => {
    const cube = new Cube(3);
    cube.twister.push('R');
    new Cube(2).twister.setup('U');
    expect(turning(cube)).toEqual(['R']);
  });

  test('a catch-up animates only the newest move, and falls back in any doubt', () => {
    const cube = new Cube(3);
    cube.twister.push('D B L');
    // R and U land at once and only F turns, on top of D B L; the second text stays unused. The
    // next two calls, with a commutator and with a held layer, take their second text as the whole
    // state instead.
    cube.twister.catchUpRealtime('R U F', 'x', 5);
    expect([cube.serialize(), turning(cube)]).toEqual([flat('D B L R U'), ['F']]);
    cube.twister.catchUpRealtime('R2 [R,U]', 'B');
    expect([cube.serialize(), cube.busy]).toEqual([flat('B'), false]);
    cube.table.face('U').drag();
    cube.twister.catchUpRealtime('R', 'L');
    expect([cube.serialize(), cube.busy]).toEqual([flat('L'), false]);
  });

  test('undo and redo go by quarter turns', () => {
    const { twister, history } = new Cube(3);
    twister.push("x U U' R R");
    playOut();
    const seen = [history.exp, history.moves];
    for (const step of ['undo', 'undo', 'redo'] as const) {
      twister[step]();
      seen.push(history.exp);
    }
    // U U' cancels and R R merges into R2, which counts as one move; the rotation x is kept but
    // not counted. The first undo therefore leaves R, the second only x.
    expect(seen).toEqual([' x R2', 1, ' x R', ' x', ' x R']);
  });
});

test.each([false, true])(
  'two layers keep their own angles, and land where a setup puts them (mirror: %s)',
  (isMirror) => {
    const [cube, setUp] = [new Cube(3, isMirror), new Cube(3, isMirror)];
    // Adding 0 turns -0 into 0, which `toEqual` would otherwise tell apart.
    const rounded = (numbers: ArrayLike<number>) => Array.from(numbers, (value) => Math.round(value * 100) + 0);
    const frames = ({ instancedRenderer }: Cube) => instancedRenderer.children.slice(0, 2) as InstancedMesh[];
    cube.twister.push('R');
    // R gets a head start of 10 before L begins, so the two layers stand at different angles when
    // they are measured.
    sharedTweener.update(10);
    cube.twister.push('L');
    sharedTweener.update(3);
    const moving = frames(cube)[1]!;
    for (const corner of [0, 26]) {
      const drawn = moving.getMatrixAt(cube.initials.get(corner)!.instance, new Matrix4()).premultiply(moving.matrix);
      const angle = cube.table.face(corner ? 'R' : 'L').angle;
      // For a turn about x, elements 5 and 6 hold cosine and sine with the same scale, so a mirror
      // block's thickness drops out. The minus is there because layer angles run against that
      // rotation.
      expect(Math.atan2(-drawn.elements[6], drawn.elements[5])).toBeCloseTo(angle);
    }
    playOut();
    setUp.twister.setup('R L');
    expect(rounded(frames(cube)[0]!.instanceMatrix.array)).toEqual(rounded(frames(setUp)[0]!.instanceMatrix.array));
    expect(moving.count).toBe(0);
  },
);

test('mirror blocks differ in thickness', () => {
  const { scale, center } = mirrorLayout(2);
  // The centre values 35.2, 41.6 and 38.4 are 32 times the thicknesses 1.1, 1.3 and 1.2.
  expect([...scale(0), ...center(7)]).toEqual([1.1, 1.3, 1.2, 35.2, 41.6, 38.4].map((value) => expect.closeTo(value)));
});

test('stickers can be changed and peeled, and pictures and arrows tell how a centre lies', () => {
  const cube = new Cube(3);
  // Cell 26 is the corner at x, y and z 2, whose U sticker is number 2 × 3 + 2 = 8, the last of
  // its face.
  cube.stick(26, FACE.U, 'Gray');
  expect(cube.serialize()).toMatch(/^U{8}GrayR/);
  // The number is a cell, not a sticker: cell 6 carries the first sticker of U. Peeling also
  // brings the grey one back to its own colour.
  cube.strip({ U: [6] });
  expect(cube.serialize()).toMatch(/^\?U{8}R/);
  expect(() => cube.stick(999_999, 0, '')).toThrow('invalid cubelet index: 999999');

  cube.twister.twist(new MoveToken('U'), true, false);
  expect(cube.serializePictureFacelets()[0]).toEqual({ face: 'U', index: 6, rotation: 90 });
  // This sequence only turns the U centre by a half turn. Colours alone cannot show it, so the
  // cube counts as complete until arrows are on.
  cube.twister.setup("(U R L U2 R' L')2");
  expect(cube.complete).toBe(true);
  cube.arrow = true;
  expect(cube.complete).toBe(false);
});
