/** A plain cube for checking solutions: stickers that turn in space. It shares nothing with the solver. */

type Vector = readonly number[];
interface Sticker {
  at: Vector;
  facing: Vector;
  colour: string;
}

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

const SOLVED: Sticker[] = [...'UDLRFB', ...EDGE_PLACES, ...CORNER_PLACES].flatMap((place) =>
  [...place].map((colour) => ({ at: placeOf(place), facing: DIRECTIONS[colour]!, colour })),
);

export class StickerCube {
  constructor(readonly stickers: readonly Sticker[] = SOLVED) {}

  after(moves: string): StickerCube {
    let { stickers } = this;
    for (const [, letter = '', amount] of moves.matchAll(/(\w)(2|'|)/g)) {
      const axis = DIRECTIONS[FOLLOWS[letter] ?? letter.toUpperCase()]!;
      const layers = 'xyz'.includes(letter)
        ? [-1, 0, 1]
        : 'MES'.includes(letter)
          ? [0]
          : letter in DIRECTIONS
            ? [1]
            : [0, 1];
      for (let quarters = amount === "'" ? 3 : Number(amount || 1); quarters > 0; quarters--) {
        stickers = stickers.map((sticker) =>
          layers.includes(dot(sticker.at, axis) + 0)
            ? { ...sticker, at: clockwise(sticker.at, axis), facing: clockwise(sticker.facing, axis) }
            : sticker,
        );
      }
    }
    return new StickerCube(stickers);
  }

  colourAt(place: string, face: string): string {
    const at = placeOf(place);
    return this.stickers.find((sticker) => same(sticker.at, at) && same(sticker.facing, DIRECTIONS[face]!))!.colour;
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
