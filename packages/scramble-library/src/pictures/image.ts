/** The library's pictures: which one a scramble type gets, and the relays, which are made of the others. */

import { SVG } from '../drawing.ts';
import { udpolyre } from '../polyhedra/presets.ts';
import type { LibraryProperties } from '../properties.ts';
import type { SqCubie } from '../square1/model.ts';
import { type Arrow, lastLayerPicture, pyraminxTipPicture, threeFacePicture } from './case-pictures.ts';
import { clockPicture } from './clock-faces.ts';
import { cubeNet, mirrorBlocksNet } from './cube-nets.ts';
import { cubeFace, scrambledCube, stickerPlace } from './cube-stickers.ts';
import { gearCubeNet } from './gear-cube.ts';
import { cubePalette, labelStyle, paletteOf } from './palette.ts';
import { polyhedralNet } from './polyhedral-nets.ts';
import { puzzleType, scrambleType } from './scramble-types.ts';
import { slidingPicture } from './sliding-tiles.ts';
import { sqllImage, square1Picture } from './square1-layers.ts';

/** The size is read for the type `cubennn` alone. */
export type PictureRequest = readonly [type: string, scramble: string, size?: number];

/**
 * Pictures are returned as drawings, not as text; the caller renders them or puts them into
 * another drawing.
 */
export interface LibraryPictures {
  /** False for a type that has no picture. */
  draw(request: PictureRequest): SVG | false;
  /**
   * `drawImage` takes the letters ready made, with arrows if wanted; `draw` finds them by turning
   * a cube.
   */
  readonly llImage: {
    drawImage(letters: string, arrows?: readonly Arrow[]): SVG;
    draw(size: 2 | 3, scramble: string): SVG;
  };
  face3Image(letters: string): SVG;
  pyrllImage(letters: string): SVG;
  sqllImage(state: SqCubie, firstHalves: SqCubie | false): SVG;
}

/**
 * Every part of a relay gets a cell of this size, whatever the size of its own picture.
 */
const relayCell = { width: 240, height: 150 };

/**
 * The functions share nothing but `properties`. Palettes are made anew for each picture, so
 * colours set later show in the next one.
 */
export function createPictures(properties: LibraryProperties): LibraryPictures {
  // Passing `properties` on is what puts the pre-scramble first, for mirror blocks and last layers
  // as well as for plain cubes.
  const cubeAfter = (size: number, scramble: string) => scrambledCube(size, scramble, properties);
  const drawImage = (letters: string, arrows: readonly Arrow[] = []) =>
    lastLayerPicture(letters, arrows, cubePalette(properties));

  function draw([type, scramble, givenSize]: PictureRequest): SVG | false {
    const family = puzzleType(type === 'input' ? scrambleType(scramble) : type);
    // One number written three times: `333` gives 3 and `111111` gives 11. Other families give
    // NaN, which is falsy like a missing size, and go on to the tests below.
    const size = family === 'cubennn' ? givenSize : Number(/^([2-9]|1[01])\1\1$/.exec(family)?.[1]);
    if (size) return cubeNet(size, cubeAfter(size, scramble), cubePalette(properties));
    if (udpolyre.test(family)) return polyhedralNet(family, scramble, properties);
    if (family === 'sq1' || family === 'sq2') return square1Picture(scramble, family === 'sq2', properties);
    if (family === 'clk') return clockPicture(scramble, properties);
    if (family === 'gear') return gearCubeNet(scramble, cubePalette(properties));
    if (family === 'mrbl') return mirrorBlocksNet(cubeAfter(3, scramble), cubePalette(properties));
    if (/^(15|8)[pb]$/.test(family))
      return slidingPicture(family[0] === '8' ? 3 : 4, family.endsWith('b'), scramble, properties);
    // A family that matches nothing ends here as `false`. Relays call `draw` again for each part,
    // but `typeInRelay` returns no relay's name.
    return /^(r3|r3ni|rmngf|r23\d+w?)$/.test(family) && drawRelay(family, scramble);
  }

  function drawRelay(relay: string, scramble: string): SVG | false {
    const parts = relayParts(scramble);
    // Also keeps the division below from being 0 / 0.
    if (parts.length === 0) return false;
    const { width, height } = relayCell;
    // Near a square, with rows favoured: two parts stand one above the other, and five take 3 rows
    // of 2 columns with the last cell empty.
    const rows = Math.ceil(Math.sqrt(parts.length));
    const columns = Math.ceil(parts.length / rows);
    const picture = new SVG(width * columns, height * rows);
    const style = { font: '40px Arial', ...labelStyle(properties, { fill: 'col-font' }) };
    for (const [place, { label, text }] of parts.entries()) {
      const part = draw([typeInRelay(relay, label, place), text]);
      // One part without a picture gives up the whole relay, since a gap would look like a
      // finished picture with a puzzle lacking.
      if (!part) return false;
      const corner = [width * (place % columns), height * Math.floor(place / columns)] as const;
      picture.addElem(part.renderGroup(...corner, width, height));
      // Added after the part, so that it lies on top. It is the place in the relay, not the label:
      // `3oh)` in second place is marked 2.
      picture.addText(String(place + 1), corner, style, 1);
    }
    return picture;
  }

  function drawLastLayer(size: number, scramble: string): SVG {
    const state = cubeAfter(size, scramble);
    // Counts row by row from the upper left of a face, so a count of `size` stops after its upper
    // row.
    const lettersOf = (face: string, count: number) =>
      Array.from({ length: count }, (_, i) =>
        state(stickerPlace(size, cubeFace(face), i % size, Math.floor(i / size))),
      );
    // The order that `lastLayerPicture` expects. Size 2 makes 4 + 4 · 2 = 12 letters, from which
    // that function knows a 2x2x2; size 3 makes 21.
    return drawImage([...'UFRBL'].flatMap((face) => lettersOf(face, face === 'U' ? size * size : size)).join(''));
  }

  return {
    draw,
    llImage: { drawImage, draw: drawLastLayer },
    face3Image: (letters) => threeFacePicture(letters, cubePalette(properties)),
    pyrllImage: (letters) => pyraminxTipPicture(letters, paletteOf(properties, 'colpyr', 'FLRD')),
    sqllImage: (state, firstHalves) => sqllImage(state, firstHalves, properties),
  };
}

/** A part begins with its label and goes on over the lines that hold no bracket. */
function relayParts(scramble: string): { label: string; text: string }[] {
  // The lookahead sees only the line that follows, as `.` stops at a line break. `mgm) R++`
  // followed by ` D--` thus stays one part.
  return scramble.split(/\n(?=.*\))/).flatMap((lines) => {
    const [, label, text = ''] = /^(\d+|3oh|pyr|skb|sq1|clk|mgm)\)(?:\s+(.*))?$/s.exec(lines.trimStart()) ?? [];
    // Text that doesn't open with a known label is dropped, so an empty scramble has no parts. A
    // bare `2)` does count, with no moves.
    return label ? [{ label, text }] : [];
  });
}

function typeInRelay(relay: string, label: string, place: number): string {
  // Here the place decides and the label is ignored: the first part is `222`, the second `333`,
  // and so on upwards.
  if (relay.startsWith('r23')) return String(place + 2).repeat(3);
  if (relay !== 'rmngf' || label === '3oh') return '333';
  // A single digit becomes a cube, `4` giving `444`; names such as `pyr` are types already.
  return label.length === 1 ? label.repeat(3) : label;
}
