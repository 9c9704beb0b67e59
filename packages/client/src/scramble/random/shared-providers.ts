/** The app's own generators, run in the calling thread. Each is loaded when first needed: no puzzle pays for another. */
import { isNativePuzzleId } from '../../catalogue/native-puzzle-aspects.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { isTimerTrainerEvent } from '../../puzzles/training/trainer-case.ts';
import type { ProvidedScramble, ScrambleRequest, SharedScrambleProvider } from '../scramble-providers.ts';

/**
 * Draws a 2x2x2 scramble. The defaults in the signature apply where a setting is undefined, so a
 * bare `{ event: '222' }` means type 'full' and mode 'optimal'.
 */
async function pocketScramble({ scramble222Type = 'full', scramble222Mode = 'optimal' }: ScrambleRequest) {
  // Checked before the import, so a refused type loads no generator. The special case sets are
  // turned away with an error instead of being answered with an ordinary scramble.
  if (scramble222Type !== 'full')
    throw new Error(`2x2 scramble type requires a shared specialist provider: ${scramble222Type}`);
  const { randomScramble222Optimal, randomScramble222Wca } = await import(
    '../../difficulty/cube222/cube222-scrambles.ts'
  );
  return scramble222Mode === 'optimal' ? randomScramble222Optimal() : randomScramble222Wca();
}

/**
 * Gear and ivy return early, each loading its own solver module. What remains must be
 * `pyraminx_duo`; the check stands before the last import, so a wrong event fails without loading
 * anything.
 */
async function smallPuzzleScramble(event: TimerEventId, random?: () => number): Promise<string> {
  if (event === 'gear') return (await import('../../puzzles/small/gear-solver.ts')).generateGearTimerScramble(random);
  if (event === 'ivy') return (await import('../../puzzles/small/ivy-solver.ts')).generateIvyTimerScramble(random);
  if (event !== 'pyraminx_duo') throw new Error(`Small-puzzle provider cannot generate event: ${event}`);
  const { generatePyraminxDuoScramble } = await import('../../puzzles/others/pyraminx-duo.ts');
  return generatePyraminxDuoScramble(random);
}

async function nativePuzzleScramble(event: TimerEventId, random?: () => number): Promise<string> {
  const { generateNativePuzzleScramble } = await import('../../catalogue/native-puzzles.ts');
  // Besides refusing foreign events, the guard narrows `event` to the id type that the generator
  // is called with.
  if (!isNativePuzzleId(event)) throw new Error(`Native random-move provider cannot generate event: ${event}`);
  return generateNativePuzzleScramble(event, random);
}

/**
 * Joins two parts: a source of candidate scrambles, and the generator that asks it for them by
 * type.
 */
async function trainingStateScramble(event: TimerEventId): Promise<string> {
  const { isTimerTrainingStateEvent, generateTimerTrainingStateScramble } = await import(
    '../../puzzles/training/training-states.ts'
  );
  if (!isTimerTrainingStateEvent(event)) throw new Error('Unknown training state event');
  // The module is awaited here, once, because the callback below has to answer with a string at
  // once and could not wait for an import. Just one of the two modules is loaded: `lse` takes the
  // Roux candidates, `cll` the library's.
  const candidateOf: (type: string) => string =
    event === 'lse' || event === 'l10p'
      ? (await import('../../puzzles/training/roux-states.ts')).generateRouxTrainingCandidate
      : (await import('./library-adapter.ts')).generateQuarnelScramble;
  return generateTimerTrainingStateScramble(event, (type) => candidateOf(type));
}

/**
 * Passes the wanted cases and the random source to the trainer, then moves the case and its
 * solution into `metadata`, the shape that a dispatched result carries.
 */
async function trainerCaseScramble(event: TimerEventId, request: ScrambleRequest, random?: () => number) {
  if (!isTimerTrainerEvent(event)) throw new Error(`Trainer provider cannot generate event: ${event}`);
  const { generateTimerTrainerScramble } = await import('../../puzzles/training/trainer-scrambles.ts');
  const options = { caseIds: request.trainerCaseIds, random };
  const { scramble, caseId, solutionAlg } = await generateTimerTrainerScramble(event, options);
  return { scramble, metadata: { caseId, solutionAlg } };
}

/**
 * As an async function it turns whatever its helpers throw into a rejection. The switch has no
 * default: with strict null checks, a provider added to the union without a case here is a compile
 * error.
 */
export async function runSharedScrambleProvider(
  provider: SharedScrambleProvider,
  event: TimerEventId,
  request: ScrambleRequest,
  random?: () => number,
): Promise<ProvidedScramble> {
  switch (provider) {
    case 'wca-pocket':
      return pocketScramble(request);
    case 'small-puzzle-random-state':
      return smallPuzzleScramble(event, random);
    case 'native-random-move':
      return nativePuzzleScramble(event, random);
    case 'quarnel-nonwca':
      return (await import('./nonwca-scrambles.ts')).generateQuarnelNonWcaTimerScramble(event);
    case 'training-state':
      return trainingStateScramble(event);
    case 'trainer-case':
      return trainerCaseScramble(event, request, random);
  }
}
