/** What it costs to know a puzzle well enough to draw it. */
import { getPuzzleGeometryByName } from '@tavrinel/vortal/geometry/puzzle-geometry.ts';
import { type Figure, medianOf, timed } from './bench.ts';

export async function picturesBench(): Promise<Figure[]> {
  const define777 = () =>
    getPuzzleGeometryByName('7x7x7', { orientCenters: true, addRotations: true }).getKPuzzleDefinition();
  return [
    { what: '7x7x7 definition, the first', measured: await timed(define777), atMost: 50 },
    { what: '7x7x7 definition', measured: await medianOf(21, () => timed(define777)), atMost: 50 },
  ];
}
