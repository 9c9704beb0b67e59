import { Alg, type Move } from './alg.ts';
import { pushMoveWithCancellation, SimplifyConfig, type SimplifyOptions } from './cancel-moves.ts';

/** A new alg: the move added at the end, merged with the moves before it as the options say. */
export function appendMoveWithCancellation(alg: Alg, move: Move, options: SimplifyOptions = {}): Alg {
  const nodes = [...alg.childAlgNodes()];
  pushMoveWithCancellation(nodes, move, new SimplifyConfig(options));
  return new Alg(nodes);
}
