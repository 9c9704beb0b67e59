/**
 * A puzzle's group as a row of stages: one of a stage's algs puts its pieces in place, and no later stage moves them.
 *
 * As text a chain is a line "SubgroupSizes 24 21 …" and then lines "Alg R U", stage by stage, without the empty alg
 * that belongs to each. Other lines mean nothing.
 */
import type { KPuzzle, KTransformation } from '../../model/kpuzzle.ts';
import { Alg } from '../../notation/alg.ts';

export interface ChainPiece {
  readonly orbitName: string;
  readonly permutationIdx: number;
}

export interface ChainEntry {
  readonly alg: Alg;
  readonly transformation: KTransformation;
}

export interface ChainStage {
  readonly pieceOrdering: readonly ChainPiece[];
  /** By `stageKey`: what brings the pieces home from there. */
  readonly lookup: ReadonlyMap<string, ChainEntry>;
}

export interface SGSData {
  readonly ordering: readonly ChainStage[];
}

/** Where a transformation takes these pieces, and the twist that would undo its own. */
export function stageKey(pieces: readonly ChainPiece[], { kpuzzle, transformationData }: KTransformation): string {
  let key = '';
  for (const { orbitName, permutationIdx } of pieces) {
    const { permutation, orientationDelta } = transformationData[orbitName]!;
    const { numOrientations } = kpuzzle.lookupOrbitDefinition(orbitName)!;
    const place = permutation.indexOf(permutationIdx);
    key += ` ${place} ${(numOrientations - orientationDelta[place]!) % numOrientations}`;
  }
  return key;
}

export function isDisturbed({ orbitName, permutationIdx }: ChainPiece, transformation: KTransformation): boolean {
  const { permutation, orientationDelta } = transformation.transformationData[orbitName]!;
  return permutation[permutationIdx] !== permutationIdx || orientationDelta[permutationIdx] !== 0;
}

export function parseSGS(kpuzzle: KPuzzle, text: string): SGSData {
  const sizes: number[] = [];
  const algs: Alg[] = [];
  for (const line of text.split('\n')) {
    const [keyword, ...fields] = line.split(' ');
    if (keyword === 'SubgroupSizes') sizes.push(...fields.map(Number));
    if (keyword === 'Alg') algs.push(Alg.fromString(fields.join(' ')));
  }
  const expected = sizes.reduce((sum, size) => sum + size - 1, 0);
  if (algs.length !== expected) throw new Error(`Bad sgs; expected ${expected} algs but saw ${algs.length}`);

  // From the last stage to the first: each owns the pieces that it moves and no later one does.
  const free = new Set<ChainPiece>(
    kpuzzle.definition.orbits.flatMap(({ orbitName, numPieces }) =>
      Array.from({ length: numPieces }, (_, permutationIdx) => ({ orbitName, permutationIdx })),
    ),
  );
  const stages = sizes.toReversed().map((size): ChainStage => {
    const entries = [...algs.splice(algs.length - size + 1), new Alg()].map((alg) => ({
      alg,
      transformation: kpuzzle.algToTransformation(alg),
    }));
    const pieceOrdering = entries.flatMap(({ transformation }) =>
      [...free].filter((piece) => isDisturbed(piece, transformation) && free.delete(piece)),
    );
    const lookup = new Map(
      entries.map(({ alg, transformation }) => [
        stageKey(pieceOrdering, transformation),
        { alg: alg.invert(), transformation: transformation.invert() },
      ]),
    );
    return { pieceOrdering, lookup };
  });
  return { ordering: stages.reverse() };
}
