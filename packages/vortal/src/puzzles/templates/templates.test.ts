/*
 * Checks the picture templates against the puzzles' models and the generator's nets. Pictures are
 * read as text and reduced to sticker ids with their fills or directions, so a layout may differ
 * from the generator's. Two tables run over the stored pictures, the second only where a generator
 * exists; the last tests cover the kilominx's corners and copied stickers.
 */
import { expect, it } from 'vitest';
import { puzzles } from '../catalogue.ts';
import { upTo } from '../definitions/definition-rows.ts';
import { templatePainter } from '../template-painter.ts';

type View = 'svg' | 'llSVG' | 'llFaceSVG';

/**
 * The space before id keeps out data-copy-id, so a copy does not count as a second drawing of its
 * sticker.
 */
const stickersOf = (svg: string) =>
  Array.from(svg.matchAll(/ id="(\w+-l\d+-o\d+)"[^>]*style="fill: ([^"]+)"/g), ([, id, fill]) => ({
    id: id!,
    fill: fill!,
  }));

const stored = [
  ...[
    '2x2x2',
    '3x3x3',
    'clock',
    'pyraminx',
    'square1',
    'fto',
    'baby_fto',
    'kilominx',
    'redi_cube',
    'physical2x2x2x2',
    'loopover',
    'tri_quad',
  ].map((id) => [id, 'svg']),
  ...['2x2x2', '3x3x3', '4x4x4', 'megaminx'].map((id) => [id, 'llSVG']),
  ['3x3x3', 'llFaceSVG'],
] as [string, View][];

/** The kilominx's model has more than corners, and the baby FTO's never twists its centres. */
const isDrawn = (id: string, sticker: string) =>
  !(id === 'kilominx' && !sticker.startsWith('CORNERS-')) && !(id === 'baby_fto' && /^CENTERS.*o[12]$/.test(sticker));

it.each(stored)('%s, %s: draws every sticker of the model once', async (id, view) => {
  const [{ definition }, svg] = await Promise.all([puzzles[id]!.kpuzzle(), puzzles[id]![view]!()]);
  const wanted = definition.orbits.flatMap(({ orbitName, numPieces, numOrientations }) =>
    upTo(numPieces).flatMap((piece) => upTo(numOrientations).map((side) => `${orbitName}-l${piece}-o${side}`)),
  );
  // Sorted lists are compared, not sets, so a sticker drawn twice fails just as a missing one
  // does.
  expect(
    stickersOf(svg)
      .map((sticker) => sticker.id)
      .sort(),
  ).toEqual(wanted.filter((sticker) => isDrawn(id, sticker)).sort());
});

it.each(stored.filter(([id]) => puzzles[id]!.pg))(
  '%s, %s: has each sticker on the face where the generator has it',
  async (id, view) => {
    const [pg, svg] = await Promise.all([puzzles[id]!.pg!(), puzzles[id]![view]!()]);
    const generated = new Map(stickersOf(pg.generatesvg()).map(({ id, fill }) => [id, fill]));
    // The megaminx's left face has two shades.
    const fills = stickersOf(svg).map(({ id, fill }) => [fill.replace('#660099', 'purple'), generated.get(id)]);
    const faces = new Set(fills.map(([, fill]) => fill));
    // Shades may differ from the generator's: the counts match only when each generator colour
    // goes with a single template colour. String is needed because a set compares arrays by
    // identity.
    expect(new Set(fills.map(String)).size).toBe(faces.size);
  },
);

it('puts each corner of the kilominx where the generated net has it', async () => {
  /** In which tenth of a turn each sticker of a face lies, seen from the middle of that face. */
  const directions = (svg: string) =>
    svg.split('<g>').flatMap((face) => {
      const corners = Array.from(face.matchAll(/id="(CORNERS-[^"]+)".*points="([^"]+)"/g), ([, id, points]) => {
        const numbers = points!.split(' ').map(Number);
        const [x, y] = [0, 1].map((axis) => mean(numbers.filter((_, i) => i % 2 === axis)));
        return { id, x: x!, y: y! };
      });
      const [midX, midY] = [mean(corners.map(({ x }) => x)), mean(corners.map(({ y }) => y))];
      // Straight down gives 0 and straight up 5; adding 10 before the remainder keeps negative
      // angles within 0 to 9.
      return corners.map(
        ({ id, x, y }) => `${id} ${Math.round((5 * Math.atan2(x - midX, y - midY)) / Math.PI + 10) % 10}`,
      );
    });
  const mean = (values: number[]) => values.reduce((a, b) => a + b, 0) / values.length;
  const drawn = directions(await puzzles.kilominx.svg()).sort();
  // Twenty corners with three stickers each; without this count, two empty lists would pass as
  // equal.
  expect(drawn).toHaveLength(60);
  expect(drawn).toEqual(directions((await puzzles.kilominx.pg!()).generatesvg()).sort());
});

it('paints a copy like the sticker it names', async () => {
  const [kpuzzle, svg] = await Promise.all([puzzles.physical2x2x2x2.kpuzzle(), puzzles.physical2x2x2x2.svg()]);
  const picture = templatePainter(kpuzzle, svg)(kpuzzle.defaultPattern().applyAlg('My Oz Rx'));
  const fills = Array.from(picture.matchAll(/fill: ([^"]+)/g), ([, fill]) => fill);
  const names = Array.from(svg.matchAll(/id="(CORNERS[^"]+)"/g), ([, name]) => name);
  expect(names).toHaveLength(96);
  // The names include data-copy-id: 12 faces of 4 cells in 2 halves make 96, of which 32 are
  // copies. Only 64 different pairs remain if each copy has its sticker's fill.
  expect(new Set(names.map((name, i) => `${name} ${fills[i]}`)).size).toBe(64);
});
