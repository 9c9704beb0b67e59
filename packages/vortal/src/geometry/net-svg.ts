/** The solved puzzle as SVG text. Readers recolour it by its ids, and rely on the order of elements and attributes. */
import { drawnSticker, gray } from './drawn-stickers.ts';
import type { Mapping2d } from './flat-net.ts';
import type { PiecedSolid } from './pieced-solid.ts';

/**
 * Each face becomes a group that starts with its title, followed by the polygons of its stickers.
 * The mapping gives the flat coordinates of one corner, which are strung together for the points
 * attribute.
 */
export function netSvg(puzzle: PiecedSolid, mapping: Mapping2d, width: number, height: number): string {
  const { faces, faceNames, stickersPerFace } = puzzle;
  let svg =
    `<svg id="svg" xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 ${width} ${height}">\n` +
    '<style type="text/css"><![CDATA[.sticker { stroke: #000000; stroke-width: 1px; }]]></style>\n';
  for (const [face, [, name]] of faceNames.entries()) {
    svg += `<g><title>${name}</title>\n`;
    // The stickers of a face lie in one run: with 9 to a face, face 2 has 18 to 26.
    for (let sticker = face * stickersPerFace; sticker < (face + 1) * stickersPerFace; sticker++) {
      const points = faces[sticker]!.points()
        .flatMap((point) => mapping(face, point))
        .join(' ');
      // One sticker can yield several polygons, which differ in id and colour but share their
      // outline.
      for (const { orbit, ord, ori, color } of drawnSticker(puzzle, sticker, gray)) {
        svg += `<polygon id="${orbit}-l${ord}-o${ori}" class="sticker" style="fill: ${color}" points="${points}"/>\n`;
      }
    }
    svg += '</g>';
  }
  return `${svg}</svg>`;
}
