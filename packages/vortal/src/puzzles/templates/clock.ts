/**
 * Both sides of the clock. A template can only change colours, so every hand and every twelve o'clock mark is drawn
 * in all its positions, and all but the first are transparent: turning a dial moves the colour on.
 */
import { upTo } from '../definitions/definition-rows.ts';
import { circle, element, group, type Point, pointText, polar, sticker, svgDocument } from './svg-elements.ts';

const sides = [
  { frame: '#113366', pins: '#446699', face: '#CCDDEE', mark: '#FFCC44', hand: '#CC0000' },
  { frame: '#CCDDEE', pins: '#88AACC', face: '#113366', mark: '#CC6600', hand: '#FFCC44' },
] as const;

const origin: Point = [0, 0];
const hand = 'M0 -17.8L3.9 -0.9A4 4 0 1 1 -3.9 -0.9Z';

/** A disc with a bulge around each corner dial; the two meet 15.3 degrees to either side of the diagonals. */
const onRim = (angle: number) => pointText(polar([96, 96], 100, angle));
const arcs = [45, 135, 225, 315].map(
  (corner) => `A30 30 0 0 1 ${onRim(corner + 15.3)}A100 100 0 0 1 ${onRim(corner + 74.7)}`,
);
const body = `M${onRim(29.7)}${arcs.join('')}Z`;

/** "Back Side" in strokes, one path a letter, so that it needs no font. */
const lettering = [
  'M49 218v-13h4a3 3 0 0 1 0 6h-4h4.5a3.5 3.5 0 0 1 0 7z',
  'M69 209v9m0 -4.5a4 4.5 0 1 0 0 0.1',
  'M80 210a4.5 4.5 0 1 0 0 7',
  'M84 205v13m6.5 -9l-6.5 6m2.5 -2.3l4.5 5.3',
  'M110 206.5c-3 -3 -8 -1.5 -7.5 1.8c0.5 4 8 2 8 6.5c0 3.7 -6 4.2 -8.5 1.4',
  'M115 209v9m0 -12.6v0.1',
  'M127.5 205v13m0 -4.5a4 4.5 0 1 0 0 0.1',
  'M132 213.5h8.5a4.3 4.5 0 1 0 -1 3',
];

const caption = [
  element('rect', { x: 32, y: 200, width: 128, height: 24, fill: '#D9D9D9' }),
  element('path', {
    d: lettering.join(''),
    fill: 'none',
    stroke: 'black',
    'stroke-width': 1.6,
    'stroke-linecap': 'round',
  }),
];

function side(index: 0 | 1): string[] {
  const colours = sides[index];
  const firstOnly = (orientation: number, fill: string) => (orientation === 0 ? fill : '#0000');
  const dials = upTo(9).map((place) => {
    const dial = 9 * index + place;
    return group({ transform: `translate(${36 + 60 * (place % 3)}, ${36 + 60 * Math.floor(place / 3)})` }, [
      circle({ ...sticker('FACES', dial, 0, colours.face), stroke: 'black' }, origin, 20),
      group(
        { fill: '#77889999' },
        upTo(12).map((hour) => circle({}, polar(origin, 24, 30 * hour), 1.5)),
      ),
      ...upTo(4).map((quarter) =>
        circle(
          sticker('HOUR_MARKS', dial, quarter, firstOnly(quarter, colours.mark)),
          polar(origin, 24, 90 * quarter),
          3,
        ),
      ),
      ...upTo(12).map((hour) =>
        element('path', {
          ...sticker('DIALS', dial, hour, firstOnly(hour, colours.hand)),
          d: hand,
          transform: `rotate(${30 * hour})`,
        }),
      ),
    ]);
  });
  const pins = [66, 126].flatMap((x) => [66, 126].map((y) => circle({ fill: colours.pins }, [x, y], 8)));
  // The grey outline keeps the dark side apart from a dark page and the light side from a light one.
  const frame = element('path', { ...sticker('FRAME', 0, index, colours.frame), d: body, stroke: '#778899' });
  return [frame, ...pins, ...dials];
}

export const clockSVG = svgDocument('clock', { viewBox: '0 0 480 240' }, [
  group({ transform: 'translate(24, 24)' }, side(0)),
  group({ transform: 'translate(360, 120) scale(0.8) translate(-96, -96)' }, [...caption, ...side(1)]),
]);
