/** Scrambles for one step of a method: random positions of that step are drawn until one leaves something to do. */
import type { FaceletString } from '../cube/facelet-cube.ts';
import { scrambleToFacelets } from './packed-cubie.ts';
import { isStageSolved, type MaskedStage } from './stage-masks.ts';
import { isTrainingTargetReached } from './training-targets.ts';

/** The type of scramble that each event's generator is asked for. */
export const TRAINING_STATE_GENERATOR_TYPES = Object.freeze({
  f2l: 'f2l',
  cll: 'll',
  ell: 'ell',
  eocp: 'll',
  '2gll': '2gll',
  ollcp: 'll',
  zzll: 'zzll',
  zbls: 'zbls',
  lse: 'roux-lse',
  l10p: 'roux-l10p',
} as const);

export type TrainingStateEvent = keyof typeof TRAINING_STATE_GENERATOR_TYPES;

export type TrainingScrambleGenerator = (type: string, attempt: number) => string;

const ATTEMPTS = 64;

/** With this stage solved, the position is one of a later step. */
const tooFar: Readonly<Partial<Record<TrainingStateEvent, MaskedStage>>> = { cll: 'oll', ollcp: 'oll', eocp: 'eoll' };

export const isTimerTrainingStateEvent = (event: string): event is TrainingStateEvent =>
  Object.hasOwn(TRAINING_STATE_GENERATOR_TYPES, event);

const isFinished = (event: TrainingStateEvent, facelets: FaceletString): boolean =>
  isStageSolved(tooFar[event] ?? 'solved', facelets) || isTrainingTargetReached(event, facelets, '');

export function generateTimerTrainingStateScramble(
  event: TrainingStateEvent,
  generator: TrainingScrambleGenerator,
): string {
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    const scramble = generator(TRAINING_STATE_GENERATOR_TYPES[event], attempt);
    if (!scramble.trim()) continue;
    const facelets = scrambleToFacelets(scramble);
    if (!facelets) throw new Error(`Invalid training scramble: ${event}`);
    if (!isFinished(event, facelets)) return scramble;
  }
  throw new Error(`Training generator could not produce an unfinished case: ${event}`);
}
