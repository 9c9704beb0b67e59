/** The stored chains, each loaded and read when first asked for. `tools/chains/main.ts` makes their texts. */
import type { KPuzzle } from '../../model/kpuzzle.ts';
import { puzzles } from '../../puzzles/catalogue.ts';
import { getCached } from '../../puzzles/lazy-value.ts';
import { cachedMegaminxKPuzzleWithoutMO, skewbKPuzzleWithoutMOCached } from './chain-models.ts';
import { parseSGS, type SGSData } from './stabiliser-chain.ts';

const storedChain = (model: () => Promise<KPuzzle>, load: () => Promise<{ default: string }>) =>
  getCached(async () => {
    const [kpuzzle, text] = await Promise.all([model(), load()]);
    return parseSGS(kpuzzle, text.default);
  });

export const cachedData222 = storedChain(puzzles['2x2x2'].kpuzzle, () => import('./texts/2x2x2.txt?raw'));
export const cachedSGSDataMegaminx = storedChain(
  cachedMegaminxKPuzzleWithoutMO,
  () => import('./texts/megaminx.txt?raw'),
);
export const sgsDataPyraminx = storedChain(puzzles.pyraminx.kpuzzle, () => import('./texts/pyraminx.txt?raw'));
export const sgsDataSkewb = storedChain(skewbKPuzzleWithoutMOCached, () => import('./texts/skewb.txt?raw'));
/** No solver of the worker uses it: marked pure, its text stays out of the built app. */
export const sgsDataFTO = /* @__PURE__ */ storedChain(
  () => puzzles.fto.kpuzzle(),
  () => import('./texts/fto.txt?raw'),
);

const fromStage = (first: number, chain: () => Promise<SGSData>) => async (): Promise<SGSData> => ({
  ordering: (await chain()).ordering.slice(first),
});

/** Without the stages that turn the whole puzzle. */
export const sgsDataPyraminxFixedOrientation = fromStage(2, sgsDataPyraminx);
export const sgsDataSkewbFixedCorner = fromStage(1, sgsDataSkewb);
