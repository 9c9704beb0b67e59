/**
 * The library for the app's events: it starts empty and takes in one puzzle family at a time.
 *
 * A type gives the same scrambles here as in `library.ts`, but nobody waits for the code of the other families.
 */
import { createContext, type Registrar, seedContext } from './context.ts';

type Family = readonly [types: string, load: () => Promise<{ register: Registrar }>];

const families: readonly Family[] = [
  ['2223 555wca 555bld 666wca 777wca', () => import('./random-moves.ts')],
  ['mgmp clkwca redim dmdso', () => import('./assorted-moves.ts')],
  ['333fm f2l ll ell 2gll zzll zbls', () => import('./cube3x3x3/scramblers.ts')],
  ['222so 222nb 222eg 222eg0 222eg1 222eg2 222tc 222tcp 222tcn 222lsall', () => import('./cube2x2x2.ts')],
  ['sqrs', () => import('./square1/scramblers.ts')],
  ['pyrso', () => import('./pyraminx.ts')],
  ['mpyrso', () => import('./master-pyraminx/scramblers.ts')],
  ['skbso', () => import('./skewb.ts')],
  ['klmso', () => import('./megaminx/scramblers.ts')],
  ['ftoso', () => import('./fto.ts')],
];

export const loadableTypes: ReadonlyMap<string, Family[1]> = new Map(
  families.flatMap(([types, load]) => types.split(' ').map((type) => [type, load] as const)),
);

export interface FamilyLibrary {
  /** Must have ended before a scramble of the type is asked for. */
  load(type: string): Promise<void>;
  getScramble(type: string, length?: number): string;
  setSeed(seed: string): void;
}

export function createFamilyLibrary(): FamilyLibrary {
  const context = createContext();
  const { scrMgr } = context;
  return {
    async load(type) {
      const family = await loadableTypes.get(type)?.();
      if (!family) throw new Error(`no family for scramble type: ${type}`);
      if (!scrMgr.scramblers[type]) family.register(context);
    },
    getScramble: (type, length) => scrMgr.toTxt(scrMgr.scramble(type, length)),
    setSeed: (seed) => seedContext(context, seed),
  };
}
