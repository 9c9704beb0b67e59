/** What the trainers of the cubes share: a table of named cases, of which one is chosen or drawn by weight. */

import type { Arrow } from './pictures/case-pictures.ts';
import type { CaseImage, CaseState, ExtraAccessor, ScramblerRegistry } from './registry.ts';

export interface TrainerCase {
  readonly name: string;
  readonly weight: number;
}

export type CasePicture<Mark = Arrow> = [stickers: string, arrows: readonly Mark[] | undefined, name: string];

export function caseAt<Case>(cases: readonly Case[], index: number): Case {
  const row = cases[index];
  if (!row) throw new Error(`no such case: ${index}`);
  return row;
}

const weightsOf = (cases: readonly TrainerCase[]) => cases.map(({ weight }) => weight);

export const chooseCase = <Case extends TrainerCase>(
  scrMgr: ScramblerRegistry,
  cases: readonly Case[],
  chosen: CaseState | undefined,
): Case => caseAt(cases, scrMgr.fixCase(chosen as number | undefined, weightsOf(cases)));

/** The registry's view of a table. One that must be built is given as a function, and built when asked for. */
export function caseData(
  cases: readonly TrainerCase[] | (() => readonly TrainerCase[]),
  image: CaseImage,
): ExtraAccessor {
  return (position) => {
    const rows = typeof cases === 'function' ? cases() : cases;
    return [rows.map(({ name }) => name), weightsOf(rows), image][position];
  };
}

/** Two arrows are two exchanges, and point both ways. */
export const withReturns = (arrows: readonly Arrow[]): readonly Arrow[] =>
  arrows.length === 2 ? [...arrows, ...arrows.map(([from, to]): Arrow => [to, from])] : arrows;
