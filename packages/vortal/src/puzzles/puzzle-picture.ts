/** The flat picture of a catalogue puzzle after a sequence of moves, as SVG text that fills the box it is put in. */
import { puzzles } from './catalogue.ts';
import { templatePainter } from './template-painter.ts';

/** Throws when the text is no sequence, or holds a move that the puzzle does not have. */
type PuzzlePicture = (algText: string) => string;

const pictures = new Map<string, PuzzlePicture>();

export async function loadPuzzlePicture(puzzleId: string): Promise<PuzzlePicture> {
  const entry = puzzles[puzzleId];
  if (!entry) throw new Error(`Unknown puzzle: ${puzzleId}`);
  const [kpuzzle, template] = await Promise.all([entry.kpuzzle(), entry.svg()]);
  let picture = pictures.get(puzzleId);
  if (!picture) {
    const paint = templatePainter(kpuzzle, template);
    picture = (algText) => paint(kpuzzle.defaultPattern().applyAlg(algText));
    pictures.set(puzzleId, picture);
  }
  return picture;
}
