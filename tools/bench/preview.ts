/** The picture of a scramble, for the puzzles that cost most. The app draws them in a worker. */

import { generateNativePuzzleScramble } from '@tavrinel/client/catalogue/native-puzzles.ts';
import { drawPreview } from '@tavrinel/client/pictures/draw-preview.ts';
import { previewGridEntry } from '@tavrinel/client/pictures/preview-grid.ts';
import { type Bench, type Figure, medianOf, timed } from './bench.ts';

/**
 * Repeating gives 100 turns for 777 and 77 for mega. The last scramble is generated once, when the
 * module loads, so all its runs draw the same picture.
 */
const scrambles = {
  '777': "3Rw U' Fw2 L 3Dw' B2 Uw R' 3Fw2 D ".repeat(10),
  mega: "R++ D-- R-- D++ R++ D++ R-- D-- R++ D-- U' ".repeat(7),
  mmagic: 'Forward',
  masterbrilic: generateNativePuzzleScramble('masterbrilic'),
};

export const previewBench: Bench = async () => {
  const figures: Figure[] = [];
  for (const [key, scramble] of Object.entries(scrambles)) {
    // A failure comes back as a value, not as an exception. Thrown here, it can't pass for a quick
    // drawing.
    const draw = async () => {
      const { failure } = await drawPreview({ entry: previewGridEntry(key)!, scramble });
      if (failure) throw new Error(failure.message);
    };
    // This call has to come before the median, so that the first drawing is kept out of it and
    // only shown beside it.
    const first = await timed(draw);
    figures.push({
      what: `picture of ${key}, once its puzzle is known`,
      measured: await medianOf(15, () => timed(draw)),
      atMost: 16,
      yardstick: `the first: ${first.toFixed(0)} ms`,
    });
  }
  return figures;
};
