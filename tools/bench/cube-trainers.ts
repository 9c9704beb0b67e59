/** The library's trainers and its 4x4x4: what making the library costs, then the first scramble and the usual one. */
import { createWholeLibrary } from '@tavrinel/scramble-library/whole-library.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * The numbers under `first` and `usual` are limits in milliseconds; `length` is handed on to
 * `getScramble`.
 */
const types = [
  { type: 'f2l', length: 0, first: 300, usual: 5 },
  { type: 'zbll', length: 0, first: 50, usual: 5 },
  { type: 'easyc', length: 53, first: 100, usual: 10 },
  { type: 'easyxc', length: 76, first: 100, usual: 20 },
  { type: '2gen', length: 0, first: 1000, usual: 50 },
  { type: '444wca', length: 0, first: 2000, usual: 200 },
  { type: '444ll', length: 0, first: 2000, usual: 200 },
];

export async function cubeTrainersBench(): Promise<Figure[]> {
  const figures: Figure[] = [
    { what: 'making a scramble library', measured: await timed(createWholeLibrary), atMost: 5 },
  ];
  // The timed call above gives back only its duration, so a second library is made to draw from.
  const { getScramble } = createWholeLibrary();
  for (const { type, length, first, usual } of types) {
    const scramble = () => timed(() => getScramble(type, length));
    // Order matters: the first entry is measured before the second one starts, so its single call
    // is the first for this type, and the 21 calls of the median come after it.
    figures.push(
      { what: `first ${type} scramble, its own tables included`, measured: await scramble(), atMost: first },
      { what: `${type} scramble`, measured: await medianOf(21, scramble), atMost: usual },
    );
  }
  return figures;
}
