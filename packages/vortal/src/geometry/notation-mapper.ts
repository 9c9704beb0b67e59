/**
 * Between the notation that players write and the one a generated puzzle has of itself.
 *
 * Inside, a family is the name of a grip, that is of a face, an edge or a vertex: in upper case it turns one slice, in
 * lower case a block, and with a final "v" the whole puzzle. This file holds the mappers that fit any solid.
 */
import { Move } from '../notation/alg.ts';
import { type FaceNameSwizzler, splitFamily } from './face-name-swizzler.ts';

/** Both directions answer null for a move that the other side has no word for. */
export interface NotationMapper {
  notationToInternal(move: Move): Move | null;
  notationToExternal(move: Move): Move | null;
}

export class IdentityMapper implements NotationMapper {
  notationToInternal(move: Move): Move {
    return move;
  }

  notationToExternal(move: Move): Move {
    return move;
  }
}

/** Face k of one list is face k of the other. */
export class FaceRenamingMapper implements NotationMapper {
  readonly #internal: FaceNameSwizzler;
  readonly #external: FaceNameSwizzler;

  constructor(internal: FaceNameSwizzler, external: FaceNameSwizzler) {
    this.#internal = internal;
    this.#external = external;
  }

  notationToInternal(move: Move): Move {
    return renamed(move, this.#external, this.#internal);
  }

  notationToExternal(move: Move): Move {
    return renamed(move, this.#internal, this.#external);
  }
}

function renamed(move: Move, from: FaceNameSwizzler, to: FaceNameSwizzler): Move {
  const [grip, suffix] = splitFamily(move.family);
  const upper = grip.toUpperCase();
  const name = to.joinByFaceIndices(from.splitByFaceNames(upper));
  const family = (upper === grip ? name : name.toLowerCase()) + suffix;
  return family === move.family ? move : move.modified({ family });
}

/** The text stays as it is when the move has no other name. */
export function externalMoveName(mapper: NotationMapper, text: string): string {
  const move = Move.fromString(text);
  const external = mapper.notationToExternal(move);
  return !external || external === move ? text : external.toString();
}
