/** How a sequence is mirrored on the puzzles that have a mirror plane. */
import { Alg, type AlgNode, Commutator, Conjugate, Grouping } from '../notation/alg.ts';

export interface MirrorRule {
  readonly replaceMovesByFamily?: Readonly<Record<string, string>>;
  /** Every move of another family turns the other way; without this set, none does. */
  readonly invertExceptByFamily?: ReadonlySet<string>;
}

/** Rules by the label that a menu shows. */
export type AlgTransformData = Readonly<Record<string, MirrorRule>>;

/** Swaps each pair of faces, with their wide moves and rotations. */
function mirror(facePairs: readonly (readonly [string, string])[], unchanged: readonly string[]): MirrorRule {
  const families = (face: string) => [face, face.toLowerCase(), `${face}w`, `${face}v`];
  const swaps = (from: string, to: string) => families(from).map((family, i) => [family, families(to)[i]]);
  return {
    replaceMovesByFamily: Object.fromEntries(facePairs.flatMap(([a, b]) => [...swaps(a, b), ...swaps(b, a)])),
    invertExceptByFamily: new Set(unchanged),
  };
}

export const cubeMirrors: AlgTransformData = {
  '↔ Mirror (M)': mirror([['L', 'R']], ['x', 'M', 'm']),
  '⤢ Mirror (S)': mirror([['F', 'B']], ['z', 'S', 's']),
  '↕ Mirror (E)': mirror([['U', 'D']], ['y', 'E', 'e']),
};

export const ftoMirrors: AlgTransformData = {
  '↔ Mirror (x)': mirror(
    [
      ['L', 'R'],
      ['BL', 'BR'],
    ],
    ['x'],
  ),
};

export const pyraminxMirrors: AlgTransformData = { '↔ Mirror (x)': mirror([['L', 'R']], []) };

export function mirrorAlg(alg: Alg, rule: MirrorRule): Alg {
  const { replaceMovesByFamily: replacements = {}, invertExceptByFamily: unchanged } = rule;
  const mirrored = (node: AlgNode): AlgNode => {
    switch (node.kind) {
      case 'move':
        return node.modified({
          family: Object.hasOwn(replacements, node.family) ? replacements[node.family]! : node.family,
          amount: unchanged && !unchanged.has(node.family) ? -node.amount : node.amount,
        });
      case 'grouping':
        return new Grouping(mirrorAlg(node.alg, rule), node.amount);
      case 'commutator':
        return new Commutator(mirrorAlg(node.A, rule), mirrorAlg(node.B, rule));
      case 'conjugate':
        return new Conjugate(mirrorAlg(node.A, rule), mirrorAlg(node.B, rule));
      default:
        return node;
    }
  };
  return new Alg(alg.childAlgNodes().map(mirrored));
}
