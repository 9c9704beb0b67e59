/** The shortest algorithm that the app knows for the last layer of a cube with its cross on D. */
import { type FaceletCube, parseMoveToken } from '../../puzzles/cube/facelet-cube.ts';
import { applyMoveText, detectSolveStage, FACE_ORDER, stageIndex } from '../../puzzles/cube/solve-stages.ts';
import { recognizeOllCase, recognizePllCase } from '../../puzzles/training/case-recognition.ts';
import { OLL_RECOGNITION_CASES, PLL_RECOGNITION_SCRAMBLES } from '../../puzzles/training/recognition-cases.ts';

export type LastLayerStep = 'oll' | 'pll';

export interface LibraryAlg {
  readonly case: string;
  readonly turns: number;
  readonly solution: string;
}

const AUFS = ['', 'U', 'U2', "U'"];

export const recognizeCase = (cube: FaceletCube, step: LastLayerStep): string | undefined =>
  (step === 'oll' ? recognizeOllCase : recognizePllCase)(cube)?.case;

function algsFor(name: string, step: LastLayerStep): string[] {
  if (step === 'pll') return Object.values(PLL_RECOGNITION_SCRAMBLES[name]!);
  const { alg, alg2 } = OLL_RECOGNITION_CASES[name]!;
  return alg2 ? [alg, alg2] : [alg];
}

/** An algorithm may leave the cube lying on any face. */
const isDone = (cube: FaceletCube, step: LastLayerStep): boolean =>
  FACE_ORDER.some((face) => stageIndex(detectSolveStage(cube, face)) >= stageIndex(step));

/** The turn of U that comes before it is part of recognising the case: it is neither written nor counted. */
export function referenceLibraryAlg(cube: FaceletCube, step: LastLayerStep): LibraryAlg | undefined {
  const name = recognizeCase(cube, step);
  if (name === undefined) return undefined;
  if (name === 'skip') return { case: name, turns: 0, solution: '' };
  let best: LibraryAlg | undefined;
  for (const alg of algsFor(name, step)) {
    const count = alg.split(' ').filter((token) => !parseMoveToken(token)[0]?.isRotation).length;
    for (const before of AUFS) {
      const turned = applyMoveText(cube, `${before} ${alg}`);
      const after = AUFS.find((auf) => isDone(applyMoveText(turned, auf), step));
      const turns = count + (after ? 1 : 0);
      if (after !== undefined && turns < (best?.turns ?? Infinity)) {
        best = { case: name, turns, solution: `${alg} ${after}`.trim() };
      }
    }
  }
  return best;
}
