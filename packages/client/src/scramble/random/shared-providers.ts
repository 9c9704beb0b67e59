/** The app's own generators, run in the calling thread. Each is loaded when first needed: no puzzle pays for another. */
import type { ScrambleLibrary } from '@tavrinel/scramble-library/library.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { ProvidedScramble, ScrambleRequest, SharedScrambleProvider } from '../scramble-providers.ts';

let library: ScrambleLibrary | undefined;

async function libraryScramble(type: string): Promise<string> {
  const { createScrambleLibrary } = await import('@tavrinel/scramble-library/library.ts');
  library ??= createScrambleLibrary();
  return library.getScramble(type, 0);
}

async function pocketScramble({ scramble222Type = 'full', scramble222Mode = 'optimal' }: ScrambleRequest) {
  if (scramble222Type !== 'full')
    throw new Error(`2x2 scramble type requires a shared specialist provider: ${scramble222Type}`);
  const { randomScramble222Optimal, randomScramble222Wca } = await import(
    '../../difficulty/cube222/cube222-scrambles.ts'
  );
  return scramble222Mode === 'optimal' ? randomScramble222Optimal() : randomScramble222Wca();
}

async function smallPuzzleScramble(event: TimerEventId, random?: () => number): Promise<string> {
  if (event === 'ivy') return libraryScramble('ivyso');
  if (event !== 'pyraminx_duo') throw new Error(`Small-puzzle provider cannot generate event: ${event}`);
  const { generatePyraminxDuoScramble } = await import('../../puzzles/others/pyraminx-duo.ts');
  return generatePyraminxDuoScramble(random);
}

async function nativePuzzleScramble(event: TimerEventId, random?: () => number): Promise<string> {
  const { isNativePuzzleId, generateNativePuzzleScramble } = await import('../../catalogue/native-puzzles.ts');
  if (!isNativePuzzleId(event)) throw new Error(`Native random-move provider cannot generate event: ${event}`);
  return generateNativePuzzleScramble(event, random);
}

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
      throw new Error(`Quarnel non-WCA provider cannot generate event: ${event}`);
    case 'training-state':
      throw new Error('Unknown training state event');
    case 'trainer-case':
      throw new Error(`Trainer provider cannot generate event: ${event}`);
  }
}
