/** The FTO and the baby FTO: two squares, each showing the four faces around one vertex. */
import { group, type Point, polygon, sticker, svgDocument } from './svg-elements.ts';

/** Of each face its square, its colour, and the directions away from the square's centre and along its rows. */
const faces = {
  U: { square: 0, fill: '#ffffff', outward: [0, -1], along: [1, 0] },
  F: { square: 0, fill: '#44ee00', outward: [0, 1], along: [1, 0] },
  L: { square: 0, fill: '#8800dd', outward: [-1, 0], along: [0, 1] },
  R: { square: 0, fill: 'red', outward: [1, 0], along: [0, 1] },
  B: { square: 1, fill: '#2266ff', outward: [0, -1], along: [1, 0] },
  D: { square: 1, fill: '#f4f400', outward: [0, 1], along: [1, 0] },
  BR: { square: 1, fill: '#aaaaaa', outward: [-1, 0], along: [0, 1] },
  BL: { square: 1, fill: '#ff8000', outward: [1, 0], along: [0, 1] },
} as const;

/** A face's stickers in rows of one, three and five from the square's centre; "V1.2" is vertex piece 1, side 2. */
type StickerRows = Readonly<Record<keyof typeof faces, string>>;

const orbitNames: Readonly<Record<string, string>> = { V: 'C4RNER', E: 'EDGES', C: 'CENTERS' };

const ftoStickers: StickerRows = {
  U: 'V1.0 E11.0 C20.0 E6.0 V3.0 C22.0 E8.0 C23.0 V5.0',
  F: 'V1.2 E10.0 C0.0 E0.0 V0.3 C14.0 E1.0 C1.0 V2.1',
  L: 'V1.3 E11.1 C21.0 E10.1 V3.1 C18.0 E7.1 C9.0 V0.2',
  R: 'V1.1 E6.1 C7.0 E0.1 V5.3 C5.0 E4.1 C11.0 V2.2',
  B: 'V4.2 E2.1 C13.0 E9.1 V5.1 C10.0 E8.1 C12.0 V3.3',
  D: 'V4.0 E5.1 C8.0 E3.1 V2.0 C6.0 E1.1 C17.0 V0.0',
  BR: 'V4.1 E2.0 C15.0 E5.0 V5.2 C2.0 E4.0 C4.0 V2.3',
  BL: 'V4.3 E9.0 C16.0 E3.0 V3.2 C19.0 E7.0 C3.0 V0.1',
};

const babyFTOStickers: StickerRows = {
  U: 'V0.0 V5.0 C7.0 V2.0',
  F: 'V0.2 V3.3 C0.0 V1.1',
  L: 'V0.3 V5.1 C5.0 V3.2',
  R: 'V0.1 V2.3 C3.0 V1.2',
  B: 'V4.2 V2.1 C6.0 V5.3',
  D: 'V4.0 V1.0 C4.0 V3.0',
  BR: 'V4.1 V2.2 C1.0 V1.3',
  BL: 'V4.3 V5.2 C2.0 V3.1',
};

const rowHeight = 160;

/** The triangle of a face's n-th sticker, in row heights along the rows and outward. */
function triangle(n: number): Point[] {
  const row = Math.floor(Math.sqrt(n));
  const along = n - row * (row + 1);
  const [tip, base] = (along + row) % 2 === 0 ? [row, row + 1] : [row + 1, row];
  return [
    [along, tip],
    [along + 1, base],
    [along - 1, base],
  ];
}

function squares(rows: StickerRows, centers: readonly [number, number], gap: number): string[] {
  return Object.entries(faces).map(([name, { square, fill, outward, along }]) => {
    const place = ([a, b]: Point): Point => [
      centers[square] + along[0] * a * rowHeight + outward[0] * (gap + b * rowHeight),
      608 + along[1] * a * rowHeight + outward[1] * (gap + b * rowHeight),
    ];
    const stickers = rows[name as keyof StickerRows].split(' ').map((text, n) => {
      const [piece, orientation] = text.slice(1).split('.').map(Number);
      return polygon(sticker(orbitNames[text[0]!]!, piece!, orientation!, fill), triangle(n).map(place));
    });
    return group({ id: name, stroke: '#000000', 'stroke-width': 12 }, stickers);
  });
}

export const ftoSVG = svgDocument(
  'FTO',
  { width: 2368, height: 1216, viewBox: '0 0 2368 1216' },
  squares(ftoStickers, [608, 1760], 40),
);

/** Its centres are drawn in their first orientation only: the catalogue's model never twists them. */
export const babyFTOSVG = svgDocument(
  'Baby FTO',
  { width: 1348, height: 556, viewBox: '210 210 1588 796' },
  squares(babyFTOStickers, [608, 1400], 20),
);
