/*
 * Runs the renderer from query text or options to finished SVG and checks the result as text. Most
 * drawings are reduced to the letters of their fill colours, which shows both what is drawn and in
 * which order. The query and arrow parsers are also tested by themselves, where a wrong reading
 * would be hard to see in a picture.
 */
import { expect, test } from 'vitest';
import { parseArrowList } from './arrows.ts';
import { CUBE_IMAGE_LETTER_COLORS } from './colors.ts';
import { parseCubeImageQuery } from './query.ts';
import { renderCubeImage } from './render-cube-image.ts';

/**
 * Turned round to look letters up by colour. A fill that is missing here gives undefined, which
 * `join` writes as nothing.
 */
const LETTERS = new Map<string, string>(Object.entries(CUBE_IMAGE_LETTER_COLORS).map(([key, color]) => [color, key]));

/** The letters of the colours drawn, in order; the black body has none. */
const drawn = (svg: string) => Array.from(svg.matchAll(/fill="([^"]*)"/g), ([, fill]) => LETTERS.get(fill!)).join('');

// With "trans" all six faces appear, the far ones first. In the row with `ngs=1`, F brings greys
// into the top and one yellow to the right side: top sticker 3 is hidden by force, the grey sides
// drop out, and "yyd" and "y" remain.
test.each([
  ['', 'gggggggggyyyyyyyyyrrrrrrrrr'],
  ['pzl=2&r=&alg=R', 'rwrw'],
  ['pzl=1&view=trans', 'owbgyr'],
  ['pzl=2&fd=uutnrx&alg=R&stage=oll', 'gdddyyddddd'],
  ['pzl=2&fc=y4r2', 'rryyyy'],
  ['pzl=2&view=plan&alg=F', 'yybbygrrbwoo'],
  ['pzl=2&view=plan&alg=F&stage=oll&ngs=1&pfh=up%3D3', 'yydy'],
  ['pzl=2&view=q2look&alg=F', 'yybbrrrrgy'],
  ['pzl=2&view=qlast&alg=F', 'yybbrrrroobwgy'],
  ['pzl=2&view=qcube&alg=F', 'yybbrrrrbwwgyy'],
])('%j draws %s', (query, letters) => expect(drawn(renderCubeImage(query))).toBe(letters));

// Spreading the options over the defaults would let an explicit undefined win.
test('a field left undefined keeps its default', () => {
  expect(renderCubeImage({ width: undefined })).toContain('width="128" height="128" viewBox="-0.9 -0.9 1.8 1.8"');
});

// In the first row the text up to "?" is dropped, the later `pzl` wins and "2x" reads as 2. `Size`
// differs in case and `constructor` has no reader, so both are ignored.
test.each([
  ['a?pzl=4&pzl=2x&size=0&co=0&Size=9&constructor=1', { cubeSize: 2, width: 250, height: 250, cubeOpacity: 100 }],
  ['view=trans&co=80', { cubeColor: 'silver', cubeOpacity: 80 }],
  [
    'r=y45x-34z&ac=t',
    {
      viewportRotations: [
        [1, 45],
        [0, -34],
      ],
    },
  ],
  [
    'sch=f00,w,navy,00ff00,toString,t,y',
    { colorScheme: ['#f00', '#FFFFFF', '#3375B2', '#00ff00', '#808080', 'transparent'] },
  ],
  [
    'psr=bar&psy=0&pfs=side%3D1%26up%3D5',
    { planSimplify: { side: 'bar', showYellow: false, forceShow: 'side=1&up=5' } },
  ],
])('the query %s', (query, options) => expect(parseCubeImageQuery(query)).toEqual(options));

// The item that begins with a blank and the one with a single sticker give no arrow; text after a
// blank within an item is ignored.
test('arrows are read from the start of each item', () => {
  const [s1, s2] = [
    { face: 0, number: 0 },
    { face: 1, number: 12 },
  ];
  expect(parseArrowList('U0R12U0-s8-i5-f00 rest, U0U1,U0R12-silver,U0')).toEqual([
    { s1, s2, s3: s1, scale: 8, influence: 5, color: '#f00' },
    { s1, s2, scale: 10, influence: 10, color: '#BFBFBF' },
  ]);
});

// U has stickers 0 to 8, so U0U9 is dropped. The two paths left are the line and the head of one
// arrow.
test('an arrow runs between the middles of its stickers, and only of stickers that exist', () => {
  // Rounded, so that the last digits of the trigonometry do not matter.
  const svg = renderCubeImage('view=plan&arw=U0U8,U0U9&ac=red').replace(/-?\d+\.\d+/g, (n) => Number(n).toFixed(2));
  expect(svg.match(/<path [^>]*>/g)).toEqual([
    '<path d="M -0.37,-0.37 L 0.37,0.37" fill="none" stroke="#EE0000"/>',
    expect.stringMatching(/translate\(0.37,0.37\) scale\(0.01\) rotate\(45(.00)?\)" fill="#EE0000"/),
  ]);
});

// The views cover both ways of drawing, projected and compact. The text holds a quote, angle
// brackets and an ampersand, and the mask brings `maskColor` into use.
test.each([undefined, 'plan', 'qcube'])('no option text breaks out of its attribute in the view %s', (view) => {
  const text = '"/><script>&';
  const colors = { backgroundColor: text, cubeColor: text, maskColor: text, defaultArrowColor: text };
  const svg = renderCubeImage({ ...colors, view, stickerColors: [text], mask: 'oll', arrows: 'U0U1' });
  expect(svg).not.toContain('<script');
  expect(svg).toContain('fill="&quot;/>&lt;script>&amp;"');
});

// The errors come from three places: the move parser, the mask lookup and the decoding of the
// query.
test.each([
  ['alg=1R', "Invalid move: Cannot specify num slices if outer block move indicator 'w' is not present"],
  ['stage=center', 'invalid masking center'],
  ['alg=%E0', 'URI malformed'],
])('%s fails', (query, message) => expect(() => renderCubeImage(query)).toThrow(message));
