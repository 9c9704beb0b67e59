/** What every picture of a generated puzzle says of a sticker: which piece it belongs to, and its solved colour. */
import type { PiecedSolid } from './pieced-solid.ts';

export const gray = '#808080';

export interface DrawnSticker {
  readonly color: string;
  readonly orbit: string;
  /** The piece's number in its orbit. */
  readonly ord: number;
  readonly ori: number;
  readonly face: number;
  /** A further copy of an oriented centre, which is drawn once for each of its orientations. */
  readonly isDup?: true;
}

export function drawnSticker(puzzle: PiecedSolid, sticker: number, grayColor: string): DrawnSticker[] {
  const cubie = puzzle.faceToCubie[sticker]!;
  const face = puzzle.getfaceindex(sticker);
  const own: DrawnSticker = {
    color: puzzle.graybyori(cubie) ? grayColor : puzzle.colors[puzzle.faceNames[face]![1]]!,
    orbit: puzzle.cubieSetNames[puzzle.cubieSetNums[cubie]!]!,
    ord: puzzle.cubieOrdNums[cubie]!,
    ori: puzzle.faceToCubieOrd[sticker]!,
    face,
  };
  const drawn = [own];
  for (let ori = 1; ori < (puzzle.duplicatedFaces[sticker] ?? 1); ori++) drawn.push({ ...own, ori, isDup: true });
  return drawn;
}
