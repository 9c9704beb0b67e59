/** What the scramblers of one library instance share. Instances share nothing with each other. */

import { createRandomSource, type RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { createProperties, type LibraryProperties } from './properties.ts';
import { createRegistry, type ScramblerRegistry } from './registry.ts';

/** What is too heavy to load for every event; the types that need a missing part fail. */
export interface HeavyParts {
  /** A scramble to the 96 stickers of a 4x4x4. */
  readonly genFacelet444?: (facelets: string) => string;
}

export interface LibraryContext extends HeavyParts {
  readonly random: RandomSource;
  readonly scrMgr: ScramblerRegistry;
  readonly properties: LibraryProperties;
}

/** Each scrambler module exports one: it registers the module's keys. */
export type Registrar = (context: LibraryContext) => void;

export function createContext(parts: HeavyParts = {}): LibraryContext {
  const random = createRandomSource();
  return { ...parts, random, scrMgr: createRegistry(random), properties: createProperties() };
}

/** Draws thrown away after a seeding. */
const discarded = 256;

export const seedContext = ({ random }: LibraryContext, seed: string): void => random.setSeed(discarded, seed);
