/** The picture of one scramble. The code, the model and the template of each puzzle are fetched when it is first drawn. */
import { toVortalNotation } from '@tavrinel/vortal/notation/kilominx-faces.ts';
import { remapRlxScramble } from '../puzzles/notation/viewer-notation.ts';
import type { OwnDrawing, PreviewGridEntry } from './preview-grid.ts';

export interface PreviewRequest {
  readonly entry: PreviewGridEntry;
  readonly scramble: string;
}

export interface PreviewFailure {
  /** Fetching the code, building the puzzle, or applying the scramble. */
  readonly step: 'load' | 'create' | 'draw';
  readonly message: string;
}

/** With neither, the scramble has no picture and nothing went wrong. */
export interface PreviewOutcome {
  /**
   * Also undefined when a drawing function returns nothing for the scramble.
   */
  readonly svg?: string | undefined;
  readonly failure?: PreviewFailure;
}

type Drawing = (scramble: string) => string | undefined;

/**
 * Each case imports its own module, so drawing one puzzle doesn't fetch the code of the others.
 * All of them come back in one shape, a function of the scramble alone.
 */
async function loadOwnDrawing(key: OwnDrawing): Promise<Drawing> {
  switch (key) {
    case 'sq1': {
      const { renderSq1Svg, SQ1_FACE_COLORS } = await import('./square1-drawing.ts');
      return (scramble) => renderSq1Svg(scramble, SQ1_FACE_COLORS);
    }
    case 'mega': {
      const { renderMegaminxNetSvg, MEGAMINX_FACE_COLORS } = await import('./megaminx-drawing.ts');
      return (scramble) => renderMegaminxNetSvg(scramble, MEGAMINX_FACE_COLORS);
    }
    case 'pyraminx_duo':
      return (await import('./pyraminx-duo-drawing.ts')).renderPyraminxDuoSvg;
    case 'mpyram':
      return (await import('./master-pyraminx-drawing.ts')).renderMasterPyraminxSvg;
    case 'sphere':
      return (await import('./sphere-drawing.ts')).renderSphereNetSvg;
    case 'magic':
    case 'mmagic':
      // Both keys share a renderer that takes the key first; bind fills it in.
      return (await import('./magic-drawing.ts')).renderMagicSvg.bind(null, key);
    default:
      // Takes every key without a case of its own, so a new special drawing needs its case above.
      return (await import('./native-puzzle-drawing.ts')).renderNativePuzzleSvg.bind(null, key);
  }
}

/**
 * Two puzzles have their scrambles rewritten before the viewer code reads them; the others pass
 * unchanged.
 */
function inViewerNotation(puzzleId: string, scramble: string): string {
  if (puzzleId === 'redi_cube') return remapRlxScramble(scramble);
  return puzzleId === 'kilominx' ? toVortalNotation(scramble) : scramble;
}

export async function drawPreview({ entry, scramble }: PreviewRequest): Promise<PreviewOutcome> {
  // Moved on just before each stage begins, so the catch knows which one threw. A bad move, for
  // example, is reported as "draw", a module that can't be fetched as "load".
  let step: PreviewFailure['step'] = 'load';
  try {
    // An entry with its own drawing skips the "create" step and never loads the viewer library.
    if (entry.inlineSvg !== undefined) {
      const draw = await loadOwnDrawing(entry.inlineSvg);
      step = 'draw';
      return { svg: draw(scramble) };
    }
    const { loadPuzzlePicture } = await import('@tavrinel/vortal/puzzles/puzzle-picture.ts');
    step = 'create';
    const draw = await loadPuzzlePicture(entry.vortalPuzzle);
    step = 'draw';
    return { svg: draw(inViewerNotation(entry.vortalPuzzle, scramble)) };
  } catch (error) {
    // Errors become a value here, so callers look at failure and need no catch.
    return { failure: { step, message: error instanceof Error ? error.message : String(error) } };
  }
}
