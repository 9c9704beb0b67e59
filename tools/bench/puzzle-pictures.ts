/** The picture of the largest official puzzle: what the first one costs, and each one after it. */
import { createScrambleLibrary } from '@tavrinel/scramble-library/library.ts';
import { loadPuzzlePicture } from '@tavrinel/vortal/puzzles/puzzle-picture.ts';
import { type Bench, medianOf, timed } from './bench.ts';

/**
 * Times the 7x7x7 picture in three stages: loading its drawing function, the first picture, and
 * the median of 21 more. A new scramble is fetched before each clock starts, so only the drawing
 * is counted.
 */
export const puzzlePicturesBench: Bench = async () => {
  const library = createScrambleLibrary();
  const loading = await timed(() => loadPuzzlePicture('7x7x7'));
  // `timed` hands back just the duration, so the function itself has to be asked for again.
  const picture = await loadPuzzlePicture('7x7x7');
  const drawOne = () => {
    const scramble = library.getScramble('777wca', 100);
    return timed(() => picture(scramble));
  };
  // Has to run before the median, or this would no longer be the first drawing.
  const first = await drawOne();
  return [
    {
      what: 'first picture of a 7x7x7 scramble',
      measured: first,
      atMost: 16,
      yardstick: `puzzle and net loaded in ${loading.toFixed(0)} ms`,
    },
    { what: 'picture of a 7x7x7 scramble', measured: await medianOf(21, drawOne), atMost: 16 },
  ];
};
