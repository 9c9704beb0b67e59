/** Seeded scrambles that are a row of random moves. */
import { drawBelow, drawFrom, type Random } from './seeded-random.ts';

/** Opposite faces stand together. */
const faces = 'UDLRFB';
const suffixes = ['', "'", '2'];
const rotations = ['x', "x'", 'x2', 'y', "y'", 'y2', 'z', "z'", 'z2'];
const backPins = ['U', 'R', 'D', 'L', 'ALL'];
const frontPins = ['UR', 'DR', 'DL', 'UL', ...backPins];

/**
 * `make` runs from the first item to the last, which fixes the order of the draws.
 */
const times = <Item>(length: number, make: () => Item): Item[] => Array.from({ length }, make);
/**
 * Halving the index pairs the faces: U and D give 0, L and R give 1, F and B give 2.
 */
const axisOf = (face: string) => faces.indexOf(face) >> 1;

/** From −5 to 6. */
const drawTwelfths = (random: Random) => drawBelow(12, random) - 5;

/** Draws until it is something else than before, but takes the last attempt as it is. */
export function drawOther(previous: string, attempts: number, draw: () => string): string {
  // The first draw counts as an attempt, so `attempts` is the most that is drawn.
  let drawn = draw();
  for (let attempt = 1; attempt < attempts && drawn === previous; attempt++) drawn = draw();
  return drawn;
}

export function randomMove333(count: number, random: Random): string[] {
  let barred: string[] = [];
  return times(count, () => {
    const allowed = [...faces].filter((face) => !barred.includes(face));
    const face = drawFrom(allowed, random);
    // After U only U is barred; after U D both are, so the next move leaves the axis; after R only
    // R is.
    barred = [face, ...barred.filter((other) => axisOf(other) === axisOf(face))];
    return face + drawFrom(suffixes, random);
  });
}

export function randomMoveBigCube(count: number, maxDepth: number, random: Random): string {
  function drawLayers(): string {
    const face = drawFrom(faces, random);
    const depth = 1 + drawBelow(maxDepth, random);
    // For face R, depth 1 gives `R`, 2 gives `Rw` and 3 gives `3Rw`.
    return depth === 1 ? face : `${depth === 2 ? '' : depth}${face}w`;
  }
  let layers = '';
  return times(count, () => {
    // Compared without the suffix, so `Rw` followed by `Rw2` is drawn again.
    layers = drawOther(layers, 51, drawLayers);
    return layers + drawFrom(suffixes, random);
  }).join(' ');
}

/** Up to two rotations. */
export const seededBldPrefix = (random: Random): string =>
  times(drawBelow(3, random), () => drawFrom(rotations, random)).join(' ');

export function seededMegaminxScramble(random: Random): string {
  const pair = () => `${drawFrom(['R++', 'R--'], random)} ${drawFrom(['D++', 'D--'], random)}`;
  return times(7, () => [...times(5, pair), drawFrom(['U', "U'"], random)].join(' ')).join('\n');
}

export function seededClockScramble(random: Random): string {
  const turn = (pins: string) => {
    const hours = drawTwelfths(random);
    // The sign follows the number: −5 becomes `5-`, and 0 becomes `0+`.
    return `${pins}${Math.abs(hours)}${hours < 0 ? '-' : '+'}`;
  };
  return [...frontPins.map(turn), 'y2', ...backPins.map(turn)].join(' ');
}

export function randomMoveSq1(random: Random): string {
  // A 0 is falsy and is drawn again, leaving −5 to −1 and 1 to 6.
  const amount = (): number => drawTwelfths(random) || amount();
  return times(12, () => `(${amount()},${amount()})`).join(' / ');
}
