/** The scramble of a drill: one chosen case again and again. Seeded drills draw the turn of U before the rotation. */
import type { ColorNeutralLevel } from '../catalogue/color-neutral.ts';
import { randomColorNeutralTrainingScramble } from '../catalogue/training-rotations.ts';
import { invertAlgText } from '../puzzles/notation/invert-alg-text.ts';
import { OLL_CASES, PLL_CASES } from '../puzzles/training/oll-pll-cases.ts';
import { clampedRandomIndex } from '../puzzles/training/trainer-scrambles.ts';

export interface DrillRequest {
  readonly type: 'oll' | 'pll';
  readonly id: string;
}

export interface DrillScrambleResult {
  scramble: string;
  targetCase: string;
}

const DRILL_AUF_PREFIXES = ['', 'U', 'U2', "U'"];

/** Nothing when there is no such case. */
export function generateDrillScramble(
  request: DrillRequest | undefined,
  random: () => number = Math.random,
  cnMode: ColorNeutralLevel = 'none',
): DrillScrambleResult | undefined {
  const cases = request?.type === 'oll' ? OLL_CASES : request?.type === 'pll' ? PLL_CASES : [];
  const drilled = cases.find(({ id }) => id === request?.id);
  if (!drilled) return undefined;
  const turn = DRILL_AUF_PREFIXES[clampedRandomIndex(DRILL_AUF_PREFIXES.length, random)];
  const setUp = `${turn} ${invertAlgText(drilled.solutionAlg)}`.trim();
  return { scramble: randomColorNeutralTrainingScramble(setUp, cnMode, random), targetCase: drilled.id };
}
