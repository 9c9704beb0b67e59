import { namesRealServer } from '../base/build-addresses.ts';
import { hasSavedRow } from './official/pool/saved-pool.ts';
import type { ScrambleSourceKind } from './scramble-providers.ts';

/** The timer opens on official scrambles only where it can expect to get one, and a real one. */
export const firstScrambleSource = (): ScrambleSourceKind =>
  namesRealServer && (navigator.onLine || hasSavedRow(() => localStorage)) ? 'wca' : 'random';
