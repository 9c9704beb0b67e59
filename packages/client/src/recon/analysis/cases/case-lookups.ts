/**
 * Names last-layer cases by the server's algorithm sets.
 *
 * Each algorithm is undone once, and the cube that it solves is entered in an index. A lookup tries the sixteen ways
 * in which the same case can lie (the layer turned, the cube turned), and no algorithm at all.
 */

import type { CubeFace } from '../../../base/cube-colors.ts';
import { type Late, late } from '../../../base/late.ts';
import { pauseIfDue } from '../../../base/pauses.ts';
import { type FaceletCube, type FaceletString, toFaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { applyMoveText, detectSolveStage, stageIndex } from '../../../puzzles/cube/solve-stages.ts';
import { invertAlgText } from '../../../puzzles/notation/invert-alg-text.ts';
import { rewriteRotationFree } from '../../../puzzles/notation/rotation-free.ts';
import { applyFaceletMove } from '../../../puzzles/steps/facelet-moves.ts';
import { scrambleToFacelets } from '../../../puzzles/training/packed-cubie.ts';
import { recognizeCfopStage } from '../cfop-recognition.ts';
import { type AlgSet, fetchAlgSet } from './alg-sets.ts';

type SetId = 'oll' | 'pll' | 'zbll';
type NamesBySignature = ReadonlyMap<string, string>;

const isInTopLayer = (facelet: number): boolean => facelet < 9 || (facelet % 9 < 3 && facelet !== 27 + (facelet % 9));

/** The whole cube; for OLL, the top layer only as far as it shows the top colour. */
const signatureOf = (set: SetId, state: FaceletString): string =>
  set === 'oll' ? state.replace(/[^U]/g, (letter, facelet) => (isInTopLayer(facelet) ? '-' : letter)) : state;

/** Each colour named for the face where its centre is now. */
function withCentersAsNames(cube: FaceletCube): FaceletString {
  const names = Object.fromEntries(Object.entries(cube).map(([face, stickers]) => [stickers[4], face]));
  return toFaceletString(cube).replace(/./g, (color) => names[color as CubeFace]);
}

async function indexOf(set: SetId, { cases }: AlgSet): Promise<NamesBySignature> {
  const index = new Map<string, string>();
  for (const { name, algs } of cases) {
    for (const { alg } of algs[0] ?? []) {
      // Rotations go before the inverting, so that the case is seen as it is held when the algorithm begins.
      const setUp = invertAlgText(rewriteRotationFree(alg) ?? '');
      const signature = setUp && signatureOf(set, scrambleToFacelets(setUp)!);
      if (signature && !index.has(signature)) index.set(signature, name);
    }
    await pauseIfDue();
  }
  return index;
}

/** A set is loaded when first asked about; one that failed is tried again by the next lookup. No lookup fails. */
export class CaseLookups {
  /** How many lookups went without their set. */
  failures = 0;
  readonly #indexes: Readonly<Record<SetId, Late<NamesBySignature>>>;

  constructor(loadSet: (puzzle: string, set: string) => Promise<AlgSet> = fetchAlgSet) {
    const lateIndex = (set: SetId) => late(async () => indexOf(set, await loadSet('3x3', set)));
    this.#indexes = { oll: lateIndex('oll'), pll: lateIndex('pll'), zbll: lateIndex('zbll') };
  }

  ollCaseName = (cube: FaceletCube) => this.#nameIn('oll', cube);
  pllCaseName = (cube: FaceletCube) => this.#nameIn('pll', cube);
  zbllCaseName = (cube: FaceletCube) => this.#nameIn('zbll', cube);

  async #nameIn(set: SetId, cube: FaceletCube): Promise<string | undefined> {
    let index: NamesBySignature;
    try {
      index = await this.#indexes[set]();
    } catch (error) {
      this.failures++;
      console.warn('[recon-text] algorithm set failed:', set, error);
      return undefined;
    }
    // Two twisted corners are a case of either face that they share: the one on top is meant.
    const crossDown =
      stageIndex(detectSolveStage(cube)) >= stageIndex('f2l') ? cube : recognizeCfopStage(cube).canonicalPattern;
    return ['', 'y', 'y2', "y'"]
      .map((rotation) => withCentersAsNames(applyMoveText(crossDown, rotation)))
      .flatMap((held) => [held, ...['U ', 'U2', "U'"].map((auf) => applyFaceletMove(held, auf))])
      .map((state) => index.get(signatureOf(set, state)))
      .find((name) => name !== undefined);
  }
}
