/**
 * The wings in phase 3, where only their pairing counts.
 *
 * Every edge then has one wing among the first twelve places and one among the others, and no move changes that.
 * So a state is twelve slots: each tells in which slot the partner of its first wing sits. Eight symmetries sort the
 * first four slots into classes, and within a class the rest has 20,160 arrangements.
 */

import { bitCount } from '../permutations.ts';
import { finishMoves } from './center-phases.ts';
import { identity, inverse, moveNames, type Permutation, parityOf, sequence } from './moves.ts';
import { type WingEdges, wingTurns } from './wings.ts';

/** The edge at each slot: UF UB DB DF, which one inner layer holds, then UL UR DR DL FL BL BR FR. */
const slotEdges = [0, 2, 4, 6, 1, 3, 7, 5, 8, 9, 10, 11];
const slotOfEdge = inverse(Uint8Array.from(slotEdges));

/** For each slot, the slot that holds the partner of its first wing; all at home when every edge is paired. */
export type PairingEdges = Uint8Array;

export function pairingOf(wings: WingEdges): PairingEdges {
  const places = inverse(wings);
  return Uint8Array.from(slotEdges, (edge) => slotOfEdge[places[(wings[edge]! + 12) % 24]! % 12]!);
}

/** Whether the second wings, taken as the edges of a 3x3x3, are an odd permutation. */
export const edgeParity = (wings: WingEdges): number => parityOf(wings.slice(12).map((wing) => wing % 12));

/** What a turn or symmetry does to a pairing: slot r then holds `labels[pairing[sources[r]]]`. */
export interface PairingStep {
  readonly sources: Permutation;
  readonly labels: Permutation;
}

function pairingStep(wings: Permutation): PairingStep {
  const sources = (offset: number) => Uint8Array.from(slotEdges, (edge) => slotOfEdge[wings[edge + offset]! % 12]!);
  return { sources: sources(0), labels: inverse(sources(12)) };
}

export const pairingTurns: readonly PairingStep[] = finishMoves.moves.map((move) => pairingStep(wingTurns[move]!));

/** The symmetries that keep first wings first: each pair of them differs by a half turn about U. */
export const pairingSymmetries: readonly PairingStep[] = (() => {
  const turn = (name: string) => wingTurns[moveNames.indexOf(name)]!;
  const mirror = identity(24);
  for (const [first, second] of [
    [0, 12],
    [2, 14],
    [4, 16],
    [6, 18],
    [1, 15],
    [3, 13],
    [11, 20],
    [8, 23],
    [5, 19],
    [7, 17],
    [9, 22],
    [10, 21],
  ] as const)
    [mirror[first], mirror[second]] = [second, first];
  const halfTurn = sequence(turn('Uw2'), turn('Dw2'));
  const rolledMirror = sequence(turn('Rw'), turn("Lw'"), mirror);
  return Array.from({ length: 8 }, (_, s) =>
    pairingStep(sequence(identity(24), ...Array<Permutation>(s >> 1).fill(rolledMirror), ...(s % 2 ? [halfTurn] : []))),
  );
})();

export const applyStep = ({ sources, labels }: PairingStep, pairing: PairingEdges): PairingEdges =>
  sources.map((source) => labels[pairing[source]!]!);

/** The first four slots, four bits each. */
const firstFour = (pairing: PairingEdges): number =>
  pairing[0]! | (pairing[1]! << 4) | (pairing[2]! << 8) | (pairing[3]! << 12);

export const pairingClasses = 1538;

export interface PairingClassTables {
  /** 8 × class + the symmetry that leads to its representative, for each content of the first four slots. */
  readonly classes: Uint16Array;
  /** The symmetries that leave a representative's first four slots as they are, as bits. */
  readonly ownSymmetries: Uint8Array;
  /** For each class, the place of every slot number among the eight that its representative's first four leave. */
  readonly restNumbers: Uint8Array;
}

/** Representatives are the lexicographically first of their class, and classes are numbered in their order. */
export function buildPairingClasses(): PairingClassTables {
  const none = 0xffff;
  const classes = new Uint16Array(0x10000).fill(none);
  const ownSymmetries = new Uint8Array(pairingClasses);
  const restNumbers = new Uint8Array(pairingClasses * 16);
  const inverses = [0, 1, 6, 3, 4, 5, 2, 7];
  const pairing = identity(12);
  let found = 0;
  const visit = (slot: number, taken: number) => {
    if (slot < 4) {
      for (let label = 0; label < 12; label++) {
        if ((taken >> label) & 1) continue;
        pairing[slot] = label;
        visit(slot + 1, taken | (1 << label));
      }
      return;
    }
    const own = firstFour(pairing);
    if (classes[own] !== none) return;
    let rest = 4;
    for (let label = 0; label < 12; label++) {
      if ((taken >> label) & 1) continue;
      pairing[rest++] = label;
      restNumbers[found * 16 + label] = label - bitCount(taken & ((1 << label) - 1));
    }
    pairingSymmetries.forEach((symmetry, s) => {
      const image = firstFour(applyStep(symmetry, pairing));
      if (image === own) ownSymmetries[found]! |= 1 << s;
      classes[image] = found * 8 + inverses[s]!;
    });
    found++;
  };
  visit(0, 0);
  return { classes, ownSymmetries, restNumbers };
}
