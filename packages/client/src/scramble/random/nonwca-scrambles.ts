/**
 * The two events whose scrambles come from the scramble library. It runs in the random-scramble worker, unseeded.
 *
 * Each loads its own module of the library and no other, which is why this stands apart from `library-adapter.ts`.
 */
import { createContext } from '@tavrinel/scramble-library/context.ts';

const QUARNEL_NONWCA_TYPES = Object.freeze({ kilominx: 'klmso', mpyram: 'mpyrso' } as const);

const modules = {
  klmso: () => import('@tavrinel/scramble-library/megaminx/scramblers.ts'),
  mpyrso: () => import('@tavrinel/scramble-library/master-pyraminx/scramblers.ts'),
};

const context = createContext();

const isQuarnelNonWcaTimerEvent = (event: string): event is keyof typeof QUARNEL_NONWCA_TYPES =>
  Object.hasOwn(QUARNEL_NONWCA_TYPES, event);

export async function generateQuarnelNonWcaTimerScramble(event: string): Promise<string> {
  if (!isQuarnelNonWcaTimerEvent(event)) throw new Error(`Quarnel non-WCA provider cannot generate event: ${event}`);
  const type = QUARNEL_NONWCA_TYPES[event];
  const { registry } = context;
  if (!registry.scramblers[type]) (await modules[type]()).register(context);
  const scramble = registry.toTxt(registry.scramble(type, 0)).trim();
  if (!scramble) throw new Error(`Quarnel non-WCA provider returned empty: ${event} (${type})`);
  return scramble;
}
