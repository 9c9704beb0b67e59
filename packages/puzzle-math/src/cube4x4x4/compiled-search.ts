/** The compiled searches of phases 2 and 3, with their tables in place. */
import wasm from '../../wasm/cube4x4x4.wasm?url&inline';
import { buildFinishTables, buildSplitTables, finishMoves, splitMoves } from './center-phases.ts';
import { inverse, type MoveList } from './moves.ts';
import {
  buildPairingClasses,
  type PairingEdges,
  type PairingStep,
  pairingSymmetries,
  pairingTurns,
} from './pairing-edges.ts';
import { type WingEdges, wingTurns } from './wings.ts';

/**
 * Beside these functions the module exports globals, one for each table or buffer, whose values
 * are byte addresses in `memory`; `#address` looks them up by name.
 */
interface Compiled {
  readonly memory: WebAssembly.Memory;
  prepare(): void;
  fill(count: number): number;
  searchSplit(split: number, bars: number, length: number, openFrom: number): number;
  pairingDistance(): number;
  searchFinish(centers: number, length: number): number;
}

/** The compiled code keeps slots 4 to 11 first. */
const laneOf = (slot: number) => (slot + 8) % 12;

/**
 * One row of 32 bytes for each step: source lanes from byte 0, labels from byte 16. Both the index
 * and the value of a source go through `laneOf`: if slot 0 takes from slot 4, byte 8 holds 0.
 * Labels are copied as they stand.
 */
function pairingRows(steps: readonly PairingStep[]): Uint8Array {
  const rows = new Uint8Array(steps.length * 32);
  steps.forEach(({ sources, labels }, row) => {
    sources.forEach((source, slot) => {
      rows[row * 32 + laneOf(slot)] = laneOf(source);
    });
    rows.set(labels, row * 32 + 16);
  });
  return rows;
}

/**
 * A row's number is the entry in `splitMoves`, not the move itself. A turn lists where each
 * place's piece comes from; its inverse lists where each piece goes.
 */
function wingTargets(): Uint8Array {
  const rows = new Uint8Array(splitMoves.moves.length * 32);
  splitMoves.moves.forEach((move, row) => void rows.set(inverse(wingTurns[move]!), row * 32));
  return rows;
}

/**
 * All methods share one memory with a single pairing and a single path, so each call writes its
 * input first and copies its result out before another can overwrite it.
 */
export class CompiledSearch {
  /** The pruning values of phase 2 and 3 that the caller needs as well. */
  readonly splitDistances: Uint8Array;
  readonly finishDistances: Uint8Array;
  readonly #compiled: Compiled;
  #found = () => true;

  constructor() {
    // The code is a few kilobytes in a data address: compiling it on the spot spares every caller a promise.
    const bytes = Uint8Array.from(atob(wasm.slice(wasm.indexOf(',') + 1)), (byte) => byte.charCodeAt(0));
    // Imports are fixed once the instance exists. The arrow reads `#found` at each call, so
    // `searchSplit` can change the callback without compiling again.
    const instance = new WebAssembly.Instance(new WebAssembly.Module(bytes), {
      search: { found: () => this.#found() },
    });
    const compiled = instance.exports as unknown as Compiled;
    this.#compiled = compiled;
    const putMoves = (name: string, { barred, familyEnd }: MoveList) => {
      this.#put(`${name}Barred`, barred);
      this.#put(`${name}FamilyEnd`, familyEnd);
    };
    const split = buildSplitTables();
    putMoves('split', splitMoves);
    this.#put('splitTurns', split.splitTurns);
    this.#put('barTurns', split.barTurns);
    this.#put('splitDistances', split.distances);
    this.#put('wingTargets', wingTargets());
    const finish = buildFinishTables();
    putMoves('finish', finishMoves);
    this.#put('finishTurns', finish.turns);
    this.#put('finishDistances', finish.distances);
    const { classes, ownSymmetries, restNumbers } = buildPairingClasses();
    this.#put('pairingTurns', pairingRows(pairingTurns));
    this.#put('pairingSymmetries', pairingRows(pairingSymmetries));
    this.#put('pairingClasses', classes);
    this.#put('ownSymmetries', ownSymmetries);
    this.#put('restNumbers', restNumbers);
    // Each slot holds its own label, so lane 0 gets 4 and lane 8 gets 0. `prepare` and `fill` run
    // with this pairing in memory.
    this.#putPairing(Uint8Array.from({ length: 12 }, (_, slot) => slot));
    this.splitDistances = split.distances;
    this.finishDistances = finish.distances;
    compiled.prepare();
    // The work is done inside the condition, with 1000 passed each time, until `fill` answers 0.
    while (compiled.fill(1000));
  }

  /** Goes through the ends of phase 2 whose wings can be paired, until `found` returns true for one. */
  searchSplit(
    {
      split,
      bars,
      wings,
      length,
      openFrom,
    }: { split: number; bars: number; wings: WingEdges; length: number; openFrom: number },
    found: (moves: number[]) => boolean,
  ): boolean {
    // Inverted, the row tells where each wing is. The halves start at bytes 0 and 16, so wing 12
    // goes to byte 16 and bytes 12 to 15 stay 0.
    const places = inverse(wings);
    const rows = new Uint8Array(32);
    rows.set(places.subarray(0, 12));
    rows.set(places.subarray(12), 16);
    this.#put('wingPlaces', rows);
    this.#found = () => found(this.#path(length, splitMoves));
    return Boolean(this.#compiled.searchSplit(split, bars, length, openFrom));
  }

  /** How many moves pair all wings; 10 for any number above nine. */
  pairingDistance(pairing: PairingEdges): number {
    this.#putPairing(pairing);
    return this.#compiled.pairingDistance();
  }

  /** The first solution of phase 3 with exactly `length` moves. */
  searchFinish(pairing: PairingEdges, centers: number, length: number): number[] | undefined {
    this.#putPairing(pairing);
    // The path is read only after a success; otherwise it may hold moves of an earlier search.
    return this.#compiled.searchFinish(centers, length) ? this.#path(length, finishMoves) : undefined;
  }

  #address(name: string): number {
    return (this.#compiled as unknown as Record<string, WebAssembly.Global>)[name]!.value;
  }

  /**
   * Copies raw bytes whatever the element width, and only the part of the buffer that the array
   * covers. The view of the memory is made anew each time, because a view goes dead when the
   * memory grows.
   */
  #put(name: string, { buffer, byteOffset, byteLength }: Uint8Array | Uint16Array | Uint32Array): void {
    new Uint8Array(this.#compiled.memory.buffer).set(
      new Uint8Array(buffer, byteOffset, byteLength),
      this.#address(name),
    );
  }

  #putPairing(pairing: PairingEdges): void {
    const lanes = new Uint8Array(16);
    pairing.forEach((label, slot) => {
      lanes[laneOf(slot)] = label;
    });
    this.#put('pairing', lanes);
  }

  /**
   * The stored bytes are entries of a move list, so `moves` must come from the list that the
   * search used. The result is a copy that later searches leave alone.
   */
  #path(length: number, { moves }: MoveList): number[] {
    return Array.from(
      new Uint8Array(this.#compiled.memory.buffer, this.#address('path'), length),
      (entry) => moves[entry]!,
    );
  }
}
