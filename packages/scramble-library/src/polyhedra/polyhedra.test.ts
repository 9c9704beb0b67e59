/*
 * Checks the polyhedral puzzles from their named presets through to finished scrambles. Most tests
 * build a puzzle with its parser, read move texts into turns and compare either the rewritten text
 * or the size of the permutation group that the turns generate. Those sizes test cutting, sticker
 * matching and move tables together, because a misplaced sticker would change them. The geometry
 * of a single cut and the scrambler have tests of their own.
 */
import { SchreierSims } from '@tavrinel/puzzle-math/groups/schreier-sims.ts';
import { createRandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { expect, test, vi } from 'vitest';
import { makePuzzle, parsePolyParam } from './make-puzzle.ts';
import { makePuzzleParser, stickerSources } from './move-parsers.ts';
import { skewbDiamondScramble } from './poly-scrambler.ts';
import { Polygon } from './polygon.ts';
import { getFamousPuzzle } from './presets.ts';
import { Plane, Point, Sphere } from './space.ts';

/**
 * Falls back to a general parser just as PolyScrambler does, so the tests read moves as the
 * scrambler would.
 */
function build(name: string) {
  const preset = getFamousPuzzle(name)!;
  const puzzle = makePuzzle(...preset.polyParam);
  return { puzzle, parser: preset.parser ?? makePuzzleParser(puzzle) };
}

const areaOf = (polygons: readonly Polygon[]) => polygons.reduce((sum, { area }) => sum + area, 0);

test.each([
  ['333', 54],
  ['pyr', 36],
  ['mpyr', 64],
  ['fto', 72],
  ['dmd', 32],
  ['klm', 192],
  ['mgm', 132],
  ['giga', 372],
  ['prc', 120],
  ['heli', 48],
  ['helicv', 72],
  ['heli2x2', 144],
  ['crz3a', 102],
  ['redi', 54],
  ['dino', 24],
  ['skb', 30],
  ['ctico', 80],
])('%s has %i stickers that cover it and that every turn permutes', (name, count) => {
  const warn = vi.spyOn(console, 'warn');
  const { puzzle } = build(name);
  const stickers = puzzle.facesPolys.flat();
  expect(stickers).toHaveLength(count);
  // Cutting must neither lose nor double any surface, so the stickers together match the same
  // solid built without cuts.
  expect(areaOf(stickers)).toBeCloseTo(areaOf(makePuzzle(puzzle.facePlanes.length, []).facesPolys.flat()));
  for (const [twisty, order] of puzzle.twistyDetails) {
    // One turn generates a cyclic group, whose size is the number of steps until every sticker is
    // home again.
    expect(new SchreierSims([stickerSources(puzzle, [[twisty, 1]])]).size()).toBe(order);
  }
  // closePieces warns when it drops a piece with almost no area.
  expect(warn).not.toHaveBeenCalled();
});

// The counts are those of the known puzzles: 222 turned by U R F leaves one corner fixed, which
// gives 7! × 3^6 = 3,674,160, and dino gives 12!/2.
test.each([
  ['222', 'U R F', 3_674_160],
  ['pyr', 'U R L B u r l b', 75_582_720],
  ['skb', 'U R L B', 3_149_280],
  ['dmd', 'U R L F', 138_240],
  ['dino', 'F L B R f l b r', 239_500_800],
])('%s turned by %s has %i positions', (name, moves, positions) => {
  const { puzzle, parser } = build(name);
  const generators = parser.parseScramble(moves).map((move) => stickerSources(puzzle, [move]));
  expect(new SchreierSims(generators).size()).toBe(positions);
});

// String flattens the pairs of twisty and power, so U' on pyr reads as 2LRF,-1. Writing the moves
// must give back the same text.
test.each([
  ['pyr', "U' u [b] Rw", '2LRF,-1,1LRF,1,0DLR,1,3DRF,1'],
  ['fto', "BR' [T] Uw", '1Br,-1,0URLF,1,2U,1'],
  ['giga', "R++ D-- U' r- DBR2' bl [u2]", '2Dbr,2,2D,-2,1U,-1,4Dbr,-1,1Dbr,-2,3Bl,1,0U,2'],
  ['crz3a', "x' R2", '0R,-1,1R,2'],
  ['skb', "U' l y", '1ULB,-1,1UFL,1,0U,1'],
  ['ctico', "UrUl2' [UL]", '1UrUl,-2,0UL,1'],
])('%s reads and writes %s', (name, text, turns) => {
  const { parser } = build(name);
  const moves = parser.parseScramble(text);
  expect([String(moves), moves.map(parser.move2str).join(' ')]).toEqual([turns, text]);
});

// Here the output differs from the input: F3 on a fifth-turn face becomes F2', since 3 − 5 = −2,
// and words that name no twisty vanish.
test.each([
  ['mgm', " +- -- U'\n ++ U\n", "R++ D-- R-- D-- U' R++ D++ U"],
  ['mgm', 'F3 y ?', "F2' [u]"],
  ['redi', "R L R x L' R L x R L R x L", "R B R x B' R B x R B R x B"],
  ['heli', 'FU UD constructor U', 'FU'],
])('%s takes %j for %s', (name, text, rewritten) => {
  const { parser } = build(name);
  expect(parser.parseScramble(text).map(parser.move2str).join(' ')).toBe(rewritten);
});

test('names are found whole, and only those that exist', () => {
  const { puzzle } = build('mgm');
  // A single face must match in full: B is one character short of 1B, so the index is −1 and the
  // lookup gives undefined.
  const names = ['1B', '1Br', 'B', '3B', 'constructor'].map(
    (text) => puzzle.twistyDetails[puzzle.getTwistyIdx(text)]?.[0],
  );
  expect(names).toEqual(['1B', '1Br', undefined, undefined, undefined]);
  // A plain object would inherit `constructor`, but the preset Map does not.
  expect(['123', 'constructor'].map((name) => getFamousPuzzle(name))).toEqual([undefined, undefined]);
  expect(parsePolyParam('c f 0.3333 e 1r0.5 constructor')).toEqual([6, [-5, 0.3333], [-5, [1, -0.5]], [-5]]);
  expect(makePuzzle(...parsePolyParam('q f 0')).facesPolys).toEqual([]);
});

test('cuts divide a square as geometry says', () => {
  const corner = (x: number, y: number) => new Point(x, y, 1);
  const square = Polygon.fromVertices([corner(0, 0), corner(2, 0), corner(2, 2), corner(0, 2)]);
  const [[rest], [quadrant]] = square.split(new Sphere(corner(0, 0), 1));
  expect(quadrant!.area).toBeCloseTo(Math.PI / 4);
  expect(quadrant!.center.x).toBeCloseTo(4 / (3 * Math.PI));
  expect(rest!.area).toBeCloseTo(4 - Math.PI / 4);
  // The circle passes the sides at distance 1 but not the corners at √2, so four corners lie
  // outside and one piece inside.
  expect(square.split(new Sphere(corner(1, 1), 1.2)).map(({ length }) => length)).toEqual([4, 1]);
  // This plane only touches the corner (0, 0), and touching does not divide.
  expect(square.split(new Plane(corner(1, 1), 1))).toEqual([[square], []]);
  // A gap of 1 moves each side in by 0.5 and leaves a unit square; a gap of 3 moves them 1.5, past
  // the middle.
  expect([square.trim(1)!.area, square.trim(3)]).toEqual([1, undefined]);
});

test('Skewb Diamond scrambles have seven to ten moves, none on the face of the last', () => {
  const random = createRandomSource();
  // The added space lets every move end alike, and the lookahead rejects a move followed by its
  // own letter.
  for (let i = 0; i < 20; i++) expect(`${skewbDiamondScramble(random)} `).toMatch(/^(([URLF])'? (?!\2)){7,10}$/);
});
