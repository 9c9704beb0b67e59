/** A cube of any order opened out into a cross, from the letters of its stickers. */
import type { CubeFace } from '../base/cube-colors.ts';
import { svgCanvas, svgElement } from './svg-text.ts';

export interface FaceletNet {
  order: number;
  /** The faces U, R, F, D, L, B, each row by row. Any other letter is a sticker that is missing. */
  serialized: string;
  faceColors: Readonly<Record<CubeFace, string>>;
  stickerShape?: 'square' | 'circle';
}

const gap = 0.2;
const missingColor = '#444';

/** The column and row of each face in the cross, in the order of the letters. */
const faceBlocks = { U: [1, 0], R: [2, 1], F: [1, 1], D: [1, 2], L: [0, 1], B: [3, 1] } as const;

export function renderFaceletNetSvg({ order, serialized, faceColors, stickerShape }: FaceletNet): string {
  const n = Math.max(1, Math.round(order));
  const cells = Object.values(faceBlocks).flatMap(([column, row], face) =>
    Array.from({ length: n * n }, (_, cell) => {
      const x = gap + column * (n + gap) + (cell % n);
      const y = gap + row * (n + gap) + Math.floor(cell / n);
      const letter = serialized.charAt(face * n * n + cell);
      const fill = letter in faceBlocks ? faceColors[letter as CubeFace] : missingColor;
      const paint = { fill, stroke: '#000000', 'stroke-width': 0.1 };
      return stickerShape === 'circle'
        ? svgElement('circle', { cx: x + 0.5, cy: y + 0.5, r: 0.4, ...paint })
        : svgElement('rect', { x, y, width: 1, height: 1, ...paint });
    }),
  );
  return svgCanvas([4 * n + 5 * gap, 3 * n + 4 * gap], {}, cells);
}
