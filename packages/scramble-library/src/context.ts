/** What the scramblers of one library instance share. Instances share nothing with each other. */

import { createRandomSource, type RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { createProperties, type LibraryProperties } from './properties.ts';
import { createRegistry, type ScramblerRegistry } from './registry.ts';

export interface LibraryContext {
  readonly random: RandomSource;
  readonly registry: ScramblerRegistry;
  readonly properties: LibraryProperties;
}

/** Each scrambler module exports one: it registers the module's keys. */
export type Registrar = (context: LibraryContext) => void;

export function createContext(): LibraryContext {
  const random = createRandomSource();
  return { random, registry: createRegistry(random), properties: createProperties() };
}
