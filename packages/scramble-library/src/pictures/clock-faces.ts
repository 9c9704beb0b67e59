/** The clock: on the left the side that faces the scrambler at the end, on the right the other. */

import { moveArr } from '../clock.ts';
import { ctxRotate, ctxTransform, type PointList, SVG } from '../drawing.ts';
import type { LibraryProperties } from '../properties.ts';
import { coloursOf, grey } from './palette.ts';

const settings = ['UR', 'DR', 'DL', 'UL', 'U', 'R', 'D', 'L', 'ALL'];
/** What the pins that a setting leaves down make on the other side. */
const otherSettings = new Map(Object.entries({ U: 'D', R: 'R', D: 'U', L: 'L' }));
const moveText = /^(UR|DR|DL|UL|U|R|D|L|ALL|all)(?:(\d[+-]?)|\((\d[+-]?),(\d[+-]?)\))?$/;

/** Column by column on either side: the state's dial. The second side sees the first's corners from behind. */
const shownDials = [0, 3, 6, 1, 4, 7, 2, 5, 8, 2, 10, 8, 9, 11, 13, 0, 12, 6];
const shownPins = ['UL', 'DL', 'UR', 'DR', 'UR', 'DR', 'UL', 'DL'];

const hand: PointList = [
  [0, 3, 3, 0, -3, -3],
  [-24, -3, 2, 4, 2, -3],
];

function scrambledClock(scramble: string) {
  const dials = new Array<number>(14).fill(0);
  const raised = new Set<string>();
  let sideOffset = 9;
  /** The amount is as seen from the front, also where the dials of the far side are turned. */
  const turn = (setting: string, amount: string, isFarSide = false) => {
    const hours = Number(amount[0]) * (amount.endsWith('-') === isFarSide ? 1 : -1);
    moveArr[settings.indexOf(setting) + (isFarSide ? 9 - sideOffset : sideOffset)]!.forEach((share, dial) => {
      dials[dial] = (dials[dial]! + (hours + 12) * share) % 12;
    });
  };
  for (const token of scramble.split(/\s+/)) {
    if (token === 'y2') sideOffset = 9 - sideOffset;
    const [, name, single, near = single, far] = moveText.exec(token) ?? [];
    if (!name) continue;
    if (near) turn(name.toUpperCase(), near, name === 'all');
    else raised.add(name);
    if (far && otherSettings.has(name)) turn(otherSettings.get(name)!, far, true);
  }
  return { dials, raised, sideOffset };
}

export function clockPicture(scramble: string, properties: LibraryProperties): SVG {
  const { dials, raised, sideOffset } = scrambledClock(scramble);
  const [outline = grey, firstSide = grey, secondSide = grey, bright = grey, lowered = grey] = coloursOf(
    properties,
    'colclk',
  );
  const picture = new SVG(375, 180);
  const circle = (x: number, y: number, radius: number, style: string) =>
    picture.addElem(`<circle cx="${x}" cy="${y}" r="${radius}" style="${style}" />`);

  shownDials.forEach((dial, index) => {
    const place = (index + sideOffset) % 18;
    const [x, y] = [3 * [10, 30, 50, 75, 95, 115][Math.floor(place / 3)]!, 30 + 60 * (place % 3)];
    const hour = index >= 9 && dial < 9 ? (12 - dials[dial]!) % 12 : dials[dial]!;
    circle(x, y, 27, `fill:${index < 9 ? firstSide : secondSide};`);
    picture.addPoly(ctxTransform(ctxRotate(hand, (hour * Math.PI) / 6), [1, x, y]), bright, outline);
  });
  shownPins.forEach((pin, place) => {
    const isUp = place < 4 ? raised.has(pin) : !raised.has(pin);
    circle(
      3 * [20, 40, 85, 105][place >> 1]!,
      60 + 60 * (place % 2),
      9,
      `fill:${isUp ? bright : lowered};stroke:#000;`,
    );
  });
  return picture;
}
