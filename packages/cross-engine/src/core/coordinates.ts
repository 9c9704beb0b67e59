/**
 * Coordinates: what a goal sees of the cube, as a number.
 *
 * Each is given by a key for the solved cube and a rule that turns keys. Its values are the keys in the order in
 * which a walk from the solved one meets them, so no coordinate needs a ranking formula of its own.
 */
import { ALL_TURNS, CORNERS, EDGES, type PieceKind } from './cube.ts';
import { kernel, lazy } from './kernel.ts';

type TurnKey = (key: number, turn: number) => number;

/** Keys below this are looked up in an array, which is several times faster than a map. */
const DENSE_KEYS = 24 ** 4;
/** One cache line: a search then waits for memory once for all turns of a value. */
const LINE_BYTES = 64;

export class Coordinate {
  readonly #walk = lazy(() => this.#walkKeys());

  constructor(
    readonly solvedKey: number,
    readonly turnKey: TurnKey,
    /** The turns that the coordinate is closed under, and the keys to start from where their order matters. */
    readonly options: { turns?: readonly number[]; seeds?: readonly number[] } = {},
  ) {}

  get keys(): ArrayLike<number> {
    return this.#walk().keys;
  }

  /** The address of its table of turns: a line for each value, with a spare byte and then three bytes a turn. */
  get turnTable(): number {
    return this.#walk().turnTable;
  }

  keyAfter(turns: readonly number[]): number {
    return turns.reduce((key, turn) => this.turnKey(key, turn), this.solvedKey);
  }

  /** −1 for a key that the coordinate's turns cannot reach. */
  valueOfKey(key: number): number {
    return this.#walk().find(key);
  }

  valueAfter(turns: readonly number[]): number {
    return this.valueOfKey(this.keyAfter(turns));
  }

  #walkKeys() {
    const { turns = ALL_TURNS, seeds = [this.solvedKey] } = this.options;
    const keys: number[] = [];
    const dense = new Int32Array(DENSE_KEYS);
    const sparse = new Map<number, number>();
    const find = (key: number) => (key < DENSE_KEYS ? dense[key]! - 1 : (sparse.get(key) ?? -1));
    const add = (key: number) => {
      if (key < DENSE_KEYS) dense[key] = keys.length + 1;
      else sparse.set(key, keys.length);
      return keys.push(key) - 1;
    };
    seeds.forEach(add);
    // The walk is made twice: a table that grew with it would leave 37 MB of garbage for the cross.
    for (let value = 0; value < keys.length; value++) {
      for (const turn of turns) {
        const key = this.turnKey(keys[value]!, turn);
        if (find(key) < 0) add(key);
      }
    }
    const turnTable = Math.ceil(kernel().reserve((keys.length + 1) * LINE_BYTES) / LINE_BYTES) * LINE_BYTES;
    const table = new DataView(kernel().memory.buffer, turnTable);
    for (let value = 0; value < keys.length; value++) {
      for (const turn of turns) {
        const turned = find(this.turnKey(keys[value]!, turn));
        const at = value * LINE_BYTES + 1 + turn * 3;
        table.setUint16(at, turned, true);
        table.setInt8(at + 2, turned >> 16);
      }
    }
    return { keys, find, turnTable };
  }
}

function homesOf(names: string): { kind: PieceKind; places: number[] } {
  const pieces = names.split(' ');
  const kind = pieces[0]!.length === 2 ? EDGES : CORNERS;
  return { kind, places: pieces.map((piece) => kind.places.indexOf(piece)) };
}

/** Up to four pieces, each known by name, with their orientations. */
export function pieces(names: string): Coordinate {
  const { kind, places } = homesOf(names);
  const { turns } = kind;
  const end = 24 ** places.length;
  return new Coordinate(
    places.reduce((key, place) => key * 24 + place * kind.sides, 0),
    (key, turn) => {
      let turned = 0;
      for (let weight = 1, rest = key; weight < end; weight *= 24, rest = (rest / 24) | 0) {
        turned += turns[turn * 24 + (rest % 24)]! * weight;
      }
      return turned;
    },
  );
}

/** Any number of things of any puzzle, each with a code below `base` that turns on its own. */
export function codes(
  solved: readonly number[],
  base: number,
  turnCode: TurnKey,
  turns: readonly number[],
): Coordinate {
  const end = base ** solved.length;
  const turnKey: TurnKey = (key, turn) => {
    let turned = 0;
    for (let weight = 1, rest = key; weight < end; weight *= base) {
      const higher = Math.floor(rest / base);
      turned += turnCode(rest - higher * base, turn) * weight;
      rest = higher;
    }
    return turned;
  };
  return new Coordinate(
    solved.reduce((key, code) => key * base + code, 0),
    turnKey,
    { turns },
  );
}

/** Where these pieces are, however they are oriented. */
export function placesOf(names: string, turns: readonly number[] = ALL_TURNS): Coordinate {
  const { kind, places } = homesOf(names);
  const turnPlace: TurnKey = (place, turn) => Math.floor(kind.turns[turn * 24 + place * kind.sides]! / kind.sides);
  return codes(places, kind.places.length, turnPlace, turns);
}

/** The key of a `pieceSet` whose pieces lie, oriented, in these places: one bit for each code. */
export function setKey(names: string): number {
  const { kind, places } = homesOf(names);
  return places.reduce((key, place) => key | (1 << (place * kind.sides)), 0);
}

/** Pieces that are not told apart. All twelve edges give the cube's flips, all eight corners its twists. */
export function pieceSet(names: string, { oriented = true, turns = ALL_TURNS } = {}): Coordinate {
  const { kind } = homesOf(names);
  const turnKey: TurnKey = (key, turn) => {
    let turned = 0;
    for (let rest = key; rest !== 0; rest &= rest - 1) {
      const code = kind.turns[turn * 24 + 31 - Math.clz32(rest & -rest)]!;
      turned |= 1 << (oriented ? code : code - (code % kind.sides));
    }
    return turned;
  };
  return new Coordinate(setKey(names), turnKey, { turns });
}

/** For a table that needs only its rows. */
export const NOTHING = new Coordinate(0, () => 0);
export const FLIPS = pieceSet(EDGES.places.join(' '));
export const TWISTS = pieceSet(CORNERS.places.join(' '));
