/** The loopover: every square has a colour of its own, so that all can be told apart. */
import { group, polygon, rectangle, sticker, svgDocument } from './svg-elements.ts';

const fills = [
  ['#E23424', '#AC2A3C', '#762668', '#412798', '#152DC9'],
  ['#E34F27', '#AD4D3E', '#794E6A', '#485399', '#2758CA'],
  ['#E67A30', '#B17A44', '#7F7B6D', '#547F9B', '#3B83CB'],
  ['#EAA93C', '#B8A94C', '#89AA72', '#63AB9E', '#50ADCD'],
  ['#F1DA49', '#C1D957', '#95D878', '#74D7A2', '#64D8D0'],
];

const squares = fills.flatMap((rowFills, row) =>
  rowFills.map((fill, column) =>
    polygon(sticker('SQUARES', 5 * row + column, 0, fill), rectangle(100 * column, 100 * row, 100, 100)),
  ),
);

export const loopoverSVG = svgDocument('loopover', { width: 600, height: 600, viewBox: '-50 -50 600 600' }, [
  group({ stroke: 'black', 'stroke-width': 0.5 }, squares),
]);
