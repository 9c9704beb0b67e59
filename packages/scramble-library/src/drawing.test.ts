/*
 * Pins the drawing's text and colours to the character, so a change in rounding, escaping or
 * fitting shows at once.
 */
import { expect, test } from 'vitest';
import { col2std, ctxDrawPolygon, ctxRotate, nearColor, SVG } from './drawing.ts';

test('a drawing is written as SVG, whole or fitted into a box', () => {
  const svg = new SVG(100, 50);
  ctxDrawPolygon(svg, '#f00', ctxRotate([[1, 0, 0], [0, 1.23456, 0]], Math.PI / 2), [2, 1, 0]); // biome-ignore format: a row
  svg.addText('<a>', [0.1, 2], { fill: '"><x' }, 1);
  // The point (0, 1.23456) turns a quarter to (-1.23456, 0), and 2 × (-1.23456 + 1) rounds to
  // -0.469.
  const elements =
    '<polygon points="2,2 -0.469,0 2,0" style="fill:#f00;stroke:#000;" />' +
    '<text x="0.1" y="2" style="paint-order:stroke;fill:&#34;>&#60;x;" dominant-baseline="hanging" text-anchor="start">%3Ca%3E</text>';
  expect(svg.render()).toBe(`<svg width="100" height="50" xmlns="http://www.w3.org/2000/svg">${elements}</svg>`);
  // The scale is min(240/100, 150/50) = 2.4; the height then takes 120 of 150, which leaves 15
  // above.
  expect(svg.renderGroup(0, 0, 240, 150)).toBe(`<g transform="translate(0,15) scale(2.4)">${elements}</g>`);
});

test('colours come to three digits, and what is none is refused', () => {
  // With -34, f becomes 221 = 13 × 17, hence d, while 1 would fall to -17 and is held at 0.
  expect([nearColor('#FF8000'), nearColor('#ff8000', 0, true), nearColor('#f81', -34)]).toEqual([
    '#f80',
    '#ff8800',
    '#d60',
  ]);
  // Three digits are read after each #, so #123456 counts as #123.
  expect([col2std('#ff0#123456#00f', [2, 0, 1]), col2std('', [0])]).toEqual([[0x0000ff, 0xffff00, 0x112233], []]);
  expect(() => nearColor('red')).toThrow('not a colour: red');
  expect(() => col2std('#fff', [1])).toThrow('the colour scheme has no colour 1');
});
