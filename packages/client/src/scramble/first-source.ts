import { namesRealServer } from '../base/build-addresses.ts';
import type { ScrambleSourceKind } from '../records/timer-records.ts';
import type { WcaSourceRequest } from './official/official-request.ts';

const isSaved = (request: WcaSourceRequest): Promise<boolean> =>
  import('./official/pool/saved-pool.ts').then(
    ({ hasSavedRow }) => hasSavedRow(() => localStorage, request),
    () => false, // offline, a browser may not have the pool's code either
  );

/** The timer opens on official scrambles only where it can expect to get one, and a real one. */
export const firstScrambleSource = async (request: WcaSourceRequest): Promise<ScrambleSourceKind> =>
  namesRealServer && (navigator.onLine || (await isSaved(request))) ? 'wca' : 'random';
