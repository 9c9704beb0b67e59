/*
 * Checks the drawings as plain text, with no page: fills, attributes and counts are picked out of
 * the SVG by pattern. Where it can, a test reaches one answer by two ways, such as the room
 * reserved for a picture against the size drawn, or a sphere against a net made from the cube's
 * state. The choice of picture for an event and the limits on typed sequences are tested here too.
 */
import { expect, test } from 'vitest';
import { DEFAULT_FACE_COLORS } from '../base/cube-colors.ts';
import { TIMER_EVENTS } from '../catalogue/timer-events.ts';
import { faceletCubeFromScramble, toFaceletString } from '../puzzles/cube/facelet-cube.ts';
import { parseWithinLimits } from '../puzzles/notation/typed-alg-limits.ts';
import { DUO_FACE_COLORS } from '../sim/triangle-face.ts';
import { renderFaceletNetSvg } from './facelet-net-drawing.ts';
import { renderMagicSvg } from './magic-drawing.ts';
import { renderMasterPyraminxSvg } from './master-pyraminx-drawing.ts';
import { previewKeyForEvent, relayThreeByThreeLine, scramblePreviewAspect } from './preview-grid.ts';
import { renderPyraminxDuoSvg } from './pyraminx-duo-drawing.ts';
import { renderSphereNetSvg } from './sphere-drawing.ts';

/**
 * The fills stand in the order of drawing, so a test can tell stickers by their position.
 */
const fillsOf = (svg: string) => Array.from(svg.matchAll(/fill="([^"]*)"/g), ([, fill]) => fill);

test('events share the picture of their puzzle, and three have none', () => {
  const keys = ['333oh', 'eg1', '555bld', 'sphere', 'r4', 'custom', 'dogic'].map(previewKeyForEvent);
  expect(keys).toEqual(['333', '222', '555', 'sphere', '333', '333', 'dogic']);
  // Goes through the whole catalogue, so a new event without a picture fails here until it is
  // given one or listed.
  const without = TIMER_EVENTS.map(({ id }) => id).filter((id) => !previewKeyForEvent(id));
  expect(without).toEqual(['333mbld', 'gear', 'ivy']);
});

// The first case mixes line ends, capitals and a dash as separator. In the second the first label
// has no moves after it, so the search goes on to the next line. The third has no such line and
// comes back whole.
test.each([
  ['2x2: R\r\n 3X3 - F R2\r\n4x4: Rw', 'F R2'],
  ['3x3:\n3x3. U', 'U'],
  ['2x2: R\nF', '2x2: R\nF'],
])('of the relay %j the picture shows %j', (scramble, shown) => {
  expect(relayThreeByThreeLine(scramble)).toBe(shown);
});

test.each([
  ['magic', '', 'front'],
  ['magic', 'Backward', 'back'],
  ['mmagic', 'M Forward', 'front'],
  ['mmagic', 'M Backward', 'back'],
] as const)('%s "%s" shows its %s and fills the room kept for it', (kind, scramble, side) => {
  const svg = renderMagicSvg(kind, scramble);
  const [, width, height] = /viewBox="0 0 (\S+) (\S+)"/.exec(svg)!;
  // The reserved aspect comes from a fixed table of layouts, the drawn one from the bounds of the
  // posed tiles; this keeps the two in step.
  expect(scramblePreviewAspect(kind, scramble)).toBeCloseTo(Number(width) / Number(height), 9);
  // Splitting gives one part more than there are matches: 9 for 8 tiles and 13 for 12, so every
  // tile must show that side.
  expect(svg.split(`data-side="${side}"`)).toHaveLength(kind === 'magic' ? 9 : 13);
});

// Four quarter turns vanish and three are one turn back. Layers are counted from the named face:
// on three layers `3L` is the right layer turned the way of L, which is R', and `3Fw` turns the
// whole cube, as z does.
test.each([
  ['R3 U’ F4 // note', "R' U'"],
  ["2R m' 2-3Uw2", "M' M' E2 D2"],
  ['r 3Fw 3L y', "Rw z R' y"],
])('on the sphere %s is %s', (scramble, same) => {
  const serialized = toFaceletString(faceletCubeFromScramble(3, same));
  const net = renderFaceletNetSvg({ order: 3, serialized, faceColors: DEFAULT_FACE_COLORS, stickerShape: 'circle' });
  expect(renderSphereNetSvg(scramble)).toBe(net);
});

test('what the sphere cannot do has no picture', () => {
  const texts = ['4R', '0R', '0r', '3-2R', '2x', 'Mw', '(R U)', `R${'9'.repeat(20)}`, 'R '.repeat(1025)];
  // The sphere's drawing refuses a text by returning nothing, not by throwing, so it can serve as
  // the filter itself.
  expect(texts.filter(renderSphereNetSvg)).toEqual([]);
});

test('a net greys what is missing, and takes no markup for a colour', () => {
  const faceColors = { ...DEFAULT_FACE_COLORS, U: '"><script>' };
  // An order of 0.2 rounds to 0 and is raised to 1, so each face has one sticker. Of the six
  // letters `?` is unknown and the last three are absent; both turn grey. The fill cut off below
  // is the one with the markup.
  const svg = renderFaceletNetSvg({ order: 0.2, serialized: 'U?F', faceColors });
  expect(fillsOf(svg).slice(1)).toEqual(['#444', DEFAULT_FACE_COLORS.F, '#444', '#444', '#444']);
  expect(svg).not.toContain('<script');
});

test('U brings the right face of the Pyraminx Duo to the front, at the top and in the centre', () => {
  const [, right, , front] = DUO_FACE_COLORS;
  // Face 3, the front, is drawn first, so its stickers are the first four fills: the top corner
  // leads and the centre comes last.
  expect(fillsOf(renderPyraminxDuoSvg('U')).slice(0, 4)).toEqual([right, front, front, right]);
});

// The last case holds no move at all: repeats count towards the limit even when they repeat
// nothing.
test.each([
  ['long', 'R'.repeat(16385), 'Algorithm is too long'],
  ['deep', '('.repeat(33), 'Algorithm nesting is too deep'],
  ['repeated', '(R)1366', 'Algorithm expansion is too large'],
  ['bracketed', '[[R1000, U]: [F600, D]]', 'Algorithm expansion is too large'],
  ['empty but endless', '(()9999)9999', 'Algorithm expansion is too large'],
])('a text too %s is refused', (_, text, message) => {
  expect(() => parseWithinLimits(text)).toThrow(message);
});

test('the largest sequence passes, and brackets in a comment do not count', () => {
  // One repeat fewer than the text refused above, which pins the limit from both sides.
  expect(() => parseWithinLimits('(R)1365')).not.toThrow();
  expect(() => parseWithinLimits(`R // ${'('.repeat(40)}`)).not.toThrow();
});

test.each([
  ['u', 3],
  ['U', 12],
  ["Uw'", 27],
])('on the Master Pyraminx %s moves %i stickers to another face', (move, count) => {
  // The library writes its colours into styles, so `fillsOf` wouldn't find them. The empty
  // scramble gives the solved picture to compare with, place by place.
  const [solved, turned] = ['', move].map((text) => renderMasterPyraminxSvg(text).match(/fill:#\w+/g)!);
  expect(turned!.filter((fill, place) => fill !== solved![place])).toHaveLength(count);
  // The valid move in front shows that the whole text is checked, not just its start.
  expect(() => renderMasterPyraminxSvg(`${move} F`)).toThrow('Invalid Master Pyraminx move: F');
});
