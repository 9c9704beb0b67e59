/** The scramble library's models are held against the catalogue's puzzles, which know nothing of them. */
import { createScrambleLibrary } from '@tavrinel/scramble-library/library.ts';
import { solveScramble as solveMasterPyraminx } from '@tavrinel/scramble-library/master-pyraminx/scramblers.ts';
import { solveScramble as solveDino } from '@tavrinel/scramble-library/small-puzzles/redi.ts';
import { expect, it } from 'vitest';
import { puzzles } from './catalogue.ts';

const { getScramble, setSeed } = createScrambleLibrary();

it('solves a Master Pyraminx as the master tetraminx, which is one without tips', async () => {
  setSeed('tetraminx');
  // The three appended moves make sure that wide moves reach both the solver and the model,
  // whatever the library draws.
  const scramble = `${getScramble('mpyrso')} Rw U Bw'`;
  // Tip turns are dropped first, because the second step writes wide moves in lower case too: "Rw"
  // becomes "r". In the other order the wide moves would be dropped as tips.
  const moves = `${scramble} ${solveMasterPyraminx(scramble)}`
    .replace(/ [lrbu]'?/g, '')
    .replace(/(.)w/g, (_, tip: string) => tip.toLowerCase());
  const solved = (await puzzles.master_tetraminx.kpuzzle()).defaultPattern();
  const { patternData } = solved.applyAlg(moves);
  for (const [orbit, { pieces }] of Object.entries(solved.patternData))
    expect(patternData[orbit]!.pieces, orbit).toEqual(pieces);
});

it('solves the edges of a Redi Cube as a Dino Cube', async () => {
  setSeed('redi');
  const corners: Record<string, string> = { F: 'F', L: 'UL', B: 'U', R: 'UR', f: 'D', l: 'L', b: 'B', r: 'R' };
  const scramble = getScramble('rediso');
  // One pass renames each letter and leaves the primes, so "B b'" becomes "U B'" and a new name is
  // not renamed again.
  const moves = `${scramble} ${solveDino(scramble)}`.replace(/\w/g, (corner) => corners[corner]!);
  const solved = (await puzzles.redi_cube.kpuzzle()).defaultPattern();
  // Only the edges are compared, so the corners may be left twisted.
  expect(solved.applyAlg(moves).patternData.EDGES).toEqual(solved.patternData.EDGES);
});
