/**
 * Puzzles made of nothing but stickers in space, against which tests check the solvers: they share no table with them.
 *
 * x points to the right, y up, z to the viewer. A turn rotates every sticker whose piece lies far enough along its axis.
 */

type Vector = readonly number[];

interface Sticker {
  readonly piece: Vector;
  readonly face: Vector;
}

/** For each place the number of the sticker that is there. */
export type StickerState = readonly number[];

const dot = (a: Vector, b: Vector) => a[0]! * b[0]! + a[1]! * b[1]! + a[2]! * b[2]!;
const sum = (vectors: readonly Vector[]) => [0, 1, 2].map((i) => vectors.reduce((total, v) => total + v[i]!, 0));
const keyOf = (...vectors: Vector[]) => String(vectors.flat().map((at) => Math.round(at * 1000) + 0));

/** Clockwise for one who looks at the puzzle from where the axis points. */
function rotated(v: Vector, axis: Vector, angle: number): Vector {
  const k = axis.map((at) => at / Math.sqrt(dot(axis, axis)));
  const cross = (i: number) => v[(i + 1) % 3]! * k[(i + 2) % 3]! - v[(i + 2) % 3]! * k[(i + 1) % 3]!;
  return v.map(
    (at, i) => at * Math.cos(angle) + cross(i) * Math.sin(angle) + k[i]! * dot(k, v) * (1 - Math.cos(angle)),
  );
}

const follow = (state: StickerState, turn: StickerState): StickerState => turn.map((from) => state[from]!);

export class StickerPuzzle {
  readonly solved: StickerState;
  private readonly faces: string[];
  private readonly turns = new Map<string, StickerState>();

  constructor(
    readonly stickers: readonly Sticker[],
    /** So many turns about one axis make a full round. */
    private readonly order: number,
    /** The axis of a move without its suffix, and from where on along it pieces turn. */
    private readonly layerOf: (family: string) => [axis: Vector, from: number],
  ) {
    this.solved = stickers.map((_, place) => place);
    this.faces = stickers.map(({ face }) => keyOf(face));
  }

  after(moves: string, start = this.solved): StickerState {
    return (moves.match(/\S+/g) ?? []).reduce((state, move) => follow(state, this.move(move)), start);
  }

  /** Faces are numbered in the order of their first stickers. */
  colours(state: StickerState): number[] {
    const order = [...new Set(this.faces)];
    return state.map((sticker) => order.indexOf(this.faces[sticker]!));
  }

  /** One text for all ways to hold a cube-shaped puzzle with these colours, and to name them; mirror images differ. */
  looks(colours: readonly number[]): string {
    const wholeTurns = [cubeFaces.U!, cubeFaces.R!].map((axis) => this.turn(axis, -Infinity, Math.PI / 2));
    const held = new Map([[String(this.solved), this.solved]]);
    for (const state of held.values()) {
      for (const turn of wholeTurns) held.set(String(follow(state, turn)), follow(state, turn));
    }
    const texts = [...held.values()].map((hold) => {
      const seen = follow(colours, hold);
      return String(seen.map((colour) => seen.indexOf(colour)));
    });
    return texts.sort()[0]!;
  }

  /**
   * How far these states are from uniform draws: chi-squared for each degree of freedom, near 1 when they are. Also
   * between how many stickers the places changed; pieces of one sticker count by their colour.
   */
  unevenness(states: readonly StickerState[]): { ratio: number; choices: number[] } {
    const pieces = this.stickers.map(({ piece }) => keyOf(piece));
    const names = pieces.map((piece, i) => (pieces.indexOf(piece) === pieces.lastIndexOf(piece) ? this.faces[i] : i));
    let [squares, freedom] = [0, 0];
    const choices = this.solved.map((place) => {
      const counts = new Map<unknown, number>();
      for (const state of states) counts.set(names[state[place]!], (counts.get(names[state[place]!]) ?? 0) + 1);
      const expected = states.length / counts.size;
      for (const count of counts.values()) squares += (count - expected) ** 2 / expected;
      freedom += counts.size - 1;
      return counts.size;
    });
    return { ratio: squares / freedom, choices: [...new Set(choices)].sort((a, b) => a - b) };
  }

  private move(text: string): StickerState {
    const known = this.turns.get(text);
    if (known) return known;
    const [, family, suffix] = /^(.+?)([2']?)$/.exec(text)!;
    const [axis, from] = this.layerOf(family!);
    const angle = ((suffix === "'" ? -1 : Number(suffix || 1)) * 2 * Math.PI) / this.order;
    this.turns.set(text, this.turn(axis, from, angle));
    return this.move(text);
  }

  private turn(axis: Vector, from: number, angle: number): StickerState {
    const targets = this.stickers.map(({ piece, face }) =>
      dot(piece, axis) > from ? keyOf(rotated(piece, axis, angle), rotated(face, axis, angle)) : keyOf(piece, face),
    );
    return this.stickers.map(({ piece, face }) => targets.indexOf(keyOf(piece, face)));
  }
}

const cubeFaces: Readonly<Record<string, Vector>> = {
  U: [0, 1, 0],
  R: [1, 0, 0],
  F: [0, 0, 1],
  D: [0, -1, 0],
  L: [-1, 0, 0],
  B: [0, 0, -1],
};

/** Faces U R F D L B, each read as on the usual net. Knows outer and wide turns, and x, y and z. */
export function stickerCube(size: number): StickerPuzzle {
  const out = size - 1;
  const stickers = Object.values(cubeFaces).flatMap((face, f) =>
    Array.from({ length: size * size }, (_, i) => {
      const [row, column] = [2 * Math.floor(i / size) - out, 2 * (i % size) - out];
      const pieces = [
        [column, out, row],
        [out, -row, -column],
        [column, -row, out],
        [column, -out, -row],
        [-out, -row, column],
        [-column, -row, -out],
      ];
      return { piece: pieces[f]!, face };
    }),
  );
  return new StickerPuzzle(stickers, 4, (family) => {
    if ('xyz'.includes(family)) return [cubeFaces['RUF'['xyz'.indexOf(family)]!]!, -Infinity];
    const [, layers, face, wide] = /^(\d?)([URFDLB])(w?)$/.exec(family)!;
    return [cubeFaces[face!]!, size - 2 * Number(layers || (wide ? 2 : 1))];
  });
}

/** 54 letters, as the 3x3x3 solvers read them. */
export const faceletsOf = (state: StickerState) => state.map((sticker) => 'URFDLB'[Math.floor(sticker / 9)]).join('');

/** A puzzle whose pieces and axes are named by their faces; a sticker's own face comes first. */
function cornerTurner(faces: Readonly<Record<string, Vector>>, names: string, axes: Readonly<Record<string, string>>) {
  const between = (name: string) => sum([...name].map((face) => faces[face]!));
  const stickers = names.split(' ').map((name) => ({ piece: between(name), face: faces[name[0]!]! }));
  return new StickerPuzzle(stickers, 3, (family) => [between(axes[family]!), 0]);
}

export const stickerSkewb = () =>
  cornerTurner(
    cubeFaces,
    'U UFL ULB URF UBR R RFU RUB RDF RBD F FLU FUR FDL FRD B BRU BUL BDR BLD L LBU LUF LDB LFD D DFR DRB DLF DBL',
    { R: 'DRB', U: 'ULB', L: 'DLF', B: 'DBL' },
  );

/** Without its tips. */
export const stickerPyraminx = () =>
  cornerTurner(
    { F: [0, 1, 8 ** 0.5], R: [6 ** 0.5, 1, -(2 ** 0.5)], L: [-(6 ** 0.5), 1, -(2 ** 0.5)], D: [0, -3, 0] },
    'FD FR FL FRL FLD FRD RL RF RD RFD RLD RFL LR LD LF LFD LFR LRD DF DL DR DRL DFR DFL',
    { U: 'FRL', L: 'FLD', R: 'FRD', B: 'RLD' },
  );
