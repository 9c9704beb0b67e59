/** A plain cube for checking solutions: stickers that turn in space. It shares nothing with the solver. */

type Vector = readonly number[];

const DIRECTIONS: Record<string, Vector> = {
  U: [0, 1, 0],
  D: [0, -1, 0],
  L: [-1, 0, 0],
  R: [1, 0, 0],
  F: [0, 0, 1],
  B: [0, 0, -1],
};
const FOLLOWS: Record<string, string> = { M: 'L', E: 'D', S: 'F', x: 'R', y: 'U', z: 'F' };

const dot = (a: Vector, b: Vector) => a[0]! * b[0]! + a[1]! * b[1]! + a[2]! * b[2]!;
const same = (a: Vector, b: Vector) => a.every((value, axis) => value === b[axis]);
const placeOf = (faces: string) =>
  [0, 1, 2].map((axis) => [...faces].reduce((sum, face) => sum + DIRECTIONS[face]![axis]!, 0));
const clockwise = (v: Vector, n: Vector) =>
  [0, 1, 2].map((i) => n[i]! * dot(n, v) + v[(i + 1) % 3]! * n[(i + 2) % 3]! - v[(i + 2) % 3]! * n[(i + 1) % 3]!);

export const EDGE_PLACES = 'UR UF UL UB DR DF DL DB FR FL BL BR'.split(' ');
export const CORNER_PLACES = 'UFR UFL UBL UBR DFR DFL DBL DBR'.split(' ');

const PLACES = [...'UDLRFB', ...EDGE_PLACES, ...CORNER_PLACES];
const STICKERS = PLACES.flatMap((place) =>
  [...place].map((face) => ({ at: placeOf(place), facing: DIRECTIONS[face]!, colour: face })),
);
const stickerAt = (at: Vector, facing: Vector) =>
  STICKERS.findIndex((sticker) => same(sticker.at, at) && same(sticker.facing, facing));

function remembering<Result>(find: (name: string) => Result): (name: string) => Result {
  const found = new Map<string, Result>();
  return (name) => {
    if (!found.has(name)) found.set(name, find(name));
    return found.get(name)!;
  };
}

/** Where each sticker goes in a quarter turn. */
const quarterTurn = remembering((letter) => {
  const axis = DIRECTIONS[FOLLOWS[letter] ?? letter.toUpperCase()]!;
  const layers = 'xyz'.includes(letter)
    ? [-1, 0, 1]
    : 'MES'.includes(letter)
      ? [0]
      : letter in DIRECTIONS
        ? [1]
        : [0, 1];
  return STICKERS.map(({ at, facing }, own) =>
    layers.includes(dot(at, axis) + 0) ? stickerAt(clockwise(at, axis), clockwise(facing, axis)) : own,
  );
});

/** The sticker on the face that is named last, of the piece at the place before it. */
const stickerNamed = remembering((name) => stickerAt(placeOf(name.slice(0, -1)), DIRECTIONS[name.at(-1)!]!));

export class StickerCube {
  constructor(private readonly colours: readonly string[] = STICKERS.map(({ colour }) => colour)) {}

  after(moves: string): StickerCube {
    let { colours } = this;
    for (const [, letter = '', amount] of moves.matchAll(/(\w)(2|'|)/g)) {
      const targets = quarterTurn(letter);
      for (let quarters = amount === "'" ? 3 : Number(amount || 1); quarters > 0; quarters--) {
        const turned = [...colours];
        for (const [from, to] of targets.entries()) turned[to] = colours[from]!;
        colours = turned;
      }
    }
    return new StickerCube(colours);
  }

  colourAt(place: string, face: string): string {
    return this.colours[stickerNamed(place + face)]!;
  }

  /** Whether a sticker has the colour of one of these centres. */
  shows(place: string, face: string, centres: string): boolean {
    return [...centres].some((centre) => this.colourAt(centre, centre) === this.colourAt(place, face));
  }

  hasSolved(places: string): boolean {
    return places.split(' ').every((place) => [...place].every((face) => this.shows(place, face, face)));
  }

  /** Whether the edge here can be solved without a quarter turn of F or B. */
  isOriented(place: string): boolean {
    return !this.shows(place, place[0]!, 'LR') && !this.shows(place, place[1]!, 'UD');
  }
}
