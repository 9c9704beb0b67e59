/**
 * The Master Pyraminx, as the library that scrambles it draws it. The catalogue's master tetraminx is another puzzle:
 * it has no tips, and reads a small letter as a wide turn.
 */
import { polyhedralNet } from '@tavrinel/scramble-library/pictures/polyhedral-nets.ts';
import { createProperties } from '@tavrinel/scramble-library/properties.ts';
import { svgCanvas } from './svg-text.ts';

const move = /^([ULRB]w?|[ulrb])'?$/;

export function renderMasterPyraminxSvg(scramble: string): string {
  // The library passes over what it can't read, and would show a state that nobody asked for.
  const unknown = scramble.split(/\s+/).find((token) => token && !move.test(token));
  if (unknown) throw new Error(`Invalid Master Pyraminx move: ${unknown}`);
  const { width, height, elems } = polyhedralNet('mpyr', scramble, createProperties());
  return svgCanvas([width, height], { 'stroke-width': 2, 'stroke-linejoin': 'round' }, elems);
}
