/** The TriQuad: four faces around the corner of `U` on the left, three around that of `R` on the right. */
import { between, circle, group, type Point, polygon, rectangle, sticker, svgDocument } from './svg-elements.ts';

const [red, purple, orange, yellow, lime, blue, white, black] = [
  '#ff0000',
  '#8800dd',
  '#ffa500',
  '#ffff00',
  '#00ff00',
  '#2266ff',
  '#ffffff',
  '#000000',
] as const;

/** A sticker is written as the letter of its orbit, its piece and its orientation: "C1.2". */
const orbitNames: Readonly<Record<string, string>> = {
  C: 'CORNERS',
  U: 'CORNER_U',
  R: 'CORNER_R',
  E: 'EDGES',
  B: 'BIG_CENTERS',
  S: 'SMALL_CENTERS',
};

type Quad = readonly [axis: Point, first: Point, tip: Point, second: Point];

const [axisU, axisR]: readonly [Point, Point] = [
  [27, 33],
  [52, 33],
];
const [c0, c1, c2, c3, c4] = [
  [39.5, 45.5],
  [39.5, 20.5],
  [14.5, 20.5],
  [14.5, 45.5],
  [70, 33],
] as const;

/** Each face is three rows of three cells, from its axis to its tip; "*" is a cell that never moves, "-" none. */
const faces: readonly (readonly [fill: string, outline: Quad, cells: string])[] = [
  [red, [axisU, c0, axisR, c1], 'U0.0 E0.0 C0.1 E1.1 B0.0 S0.0 C1.2 S1.0 R0.0'],
  [purple, [axisU, c1, [27, 8], c2], 'U0.1 E1.0 C1.1 E2.1 B1.0 S2.0 C2.2 S3.0 *'],
  [orange, [axisU, c2, [2, 33], c3], 'U0.2 E2.0 C2.1 E3.1 B2.0 S4.0 C3.2 S5.0 *'],
  [yellow, [axisU, c3, [27, 58], c0], 'U0.3 E3.0 C3.1 E0.1 B3.0 S6.0 C0.2 S7.0 *'],
  [lime, [axisR, c4, [63, 55], c0], 'R0.1 S9.0 C4.2 S8.0 B4.0 E5.0 C0.0 E4.1 -'],
  [blue, [axisR, c1, [63, 11], c4], 'R0.2 S11.0 C1.0 S10.0 B5.0 E7.0 C4.1 E6.1 -'],
];

/** The stickers that lie beyond the six faces. */
const outside: readonly (readonly [text: string, fill: string, outline: readonly Point[]])[] = [
  [
    'E7.1',
    purple,
    [
      [35.8, 15.8],
      [31.7, 11.7],
      [34.2, 9.2],
      [38.3, 13.3],
    ],
  ],
  [
    'E4.0',
    yellow,
    [
      [35.8, 50.2],
      [31.7, 54.3],
      [34.2, 56.8],
      [38.3, 52.7],
    ],
  ],
  [
    'C2.0',
    white,
    [
      [14, 19],
      [10, 15],
      [6, 19],
      [10, 23],
    ],
  ],
  [
    'C3.0',
    white,
    [
      [14, 47],
      [10, 51],
      [6, 47],
      [10, 43],
    ],
  ],
  ['E6.0', white, rectangle(72, 21, 5, 8)],
  ['C4.0', white, rectangle(72, 29, 5, 8)],
  ['E5.1', white, rectangle(72, 37, 5, 8)],
  ['S12.0', white, rectangle(77, 29, 5, 8)],
];

/** Which of its two markers is black tells the two small centres of a face apart. */
const blackMarkers = [1, 2, 1, 2, 1, 2, 1, 2, 2, 1, 2, 1];

function drawn(text: string, fill: string, outline: readonly Point[]): string[] {
  if (text === '-') return [];
  if (text === '*') return [polygon({ fill }, outline)];
  const orbit = orbitNames[text[0]!]!;
  const [piece, orientation] = text.slice(1).split('.').map(Number) as [number, number];
  const body = sticker(orbit, piece, orientation, fill);
  const center = between(outline[0]!, outline[2]!, 0.5);
  if (orbit === 'BIG_CENTERS') {
    return [
      polygon({ fill: black }, outline),
      polygon(
        body,
        outline.map((point) => between(center, point, 0.85)),
      ),
    ];
  }
  if (orbit !== 'SMALL_CENTERS') return [polygon(body, outline)];
  const markers = [1, 2].map((marker) => {
    const attributes = {
      ...sticker(orbit, piece, marker, blackMarkers[piece] === marker ? black : fill),
      stroke: 'none',
    };
    return circle(attributes, between(center, outline[2 * marker - 1]!, 0.4), 0.7);
  });
  return [polygon(body, outline), ...markers];
}

const onFaces = faces.flatMap(([fill, [axis, first, tip, second], cells]) => {
  const place = ([x, y]: Point) => between(between(axis, first, x / 3), between(second, tip, x / 3), y / 3);
  return cells.split(' ').flatMap((text, i) => drawn(text, fill, rectangle(i % 3, Math.floor(i / 3), 1, 1).map(place)));
});

export const triQuadSVG = svgDocument('TriQuad', { width: 320, height: 250, viewBox: '0 0 84.666665 66.145831' }, [
  group({ stroke: black, 'stroke-width': 0.36 }, [...onFaces, ...outside.flatMap((row) => drawn(...row))]),
]);
