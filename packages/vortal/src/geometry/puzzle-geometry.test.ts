/*
 * Checks generated puzzles from the text description through to orbits, moves and pictures. Most
 * cases build a PuzzleGeometry by name or description and compare a compact string of its output
 * with a fixed one, so a change of order or numbering fails as surely as a wrong count. The moves
 * are tested differently: their permutations are compared with a rotation of the sticker
 * coordinates from get3d, which links the abstract definition to the solid. The SVG net is then
 * held against the ids that the definition implies.
 */
import { describe, expect, test } from 'vitest';
import { getPG3DNamedPuzzles } from './named-puzzles.ts';
import { type PuzzleDescription, parsePuzzleDescription } from './puzzle-description.ts';
import { getPuzzleGeometryByDesc, getPuzzleGeometryByName, PuzzleGeometry } from './puzzle-geometry.ts';
import { Quat } from './quat.ts';

/**
 * With oriented centres a cube's uncut or middle centres count four orientations, which is why the
 * tables below expect "CENTERS 6x4".
 */
const full = { orientCenters: true, addRotations: true };

describe('descriptions', () => {
  test('blanks, leading points and exponents are read', () => {
    // Repeated blanks yield empty words, which are dropped. parseFloat stops at the first
    // character it cannot use, so "-2e-1x" reads as -0.2.
    expect(parsePuzzleDescription('  t  v .5 e -2e-1x ')).toEqual({
      shape: 't',
      cuts: [
        { cutType: 'v', distance: 0.5 },
        { cutType: 'e', distance: -0.2 },
      ],
    });
  });

  // The letters are case-sensitive, and a valid text has an odd number of words: the shape, then
  // pairs. A tab does not separate words, so "c\tf" is one unknown shape. "half" parses to NaN and
  // "Infinity" to an infinite number, and neither passes the finite check.
  test.each(['', 'C f 0', 'c F 0', 'c f', 'c f v 0', 'c\tf 0', 'c f half', 'c f Infinity'])('%j is refused', (text) => {
    expect(() => getPuzzleGeometryByDesc(text)).toThrow('Could not parse the puzzle description');
  });

  // "constructor" is a property that ordinary objects inherit, so a lookup by name must not find
  // it there.
  test.each(['3X3X3', 'constructor'])('%s names no puzzle', (name) => {
    expect(() => getPuzzleGeometryByName(name)).toThrow(`Unknown puzzle name: ${name}`);
  });

  // Such objects never pass through the parser, so PuzzleGeometry has to check both letters
  // itself. The cast is needed because the types already forbid them.
  test.each([
    [{ shape: 'x', cuts: [] }, 'Bad shape argument: x'],
    [{ shape: 'c', cuts: [{ cutType: 'y', distance: 0 }] }, 'Bad cut argument: y'],
  ])('%j, made by hand, is refused', (description, message) => {
    expect(() => new PuzzleGeometry(description as unknown as PuzzleDescription, {})).toThrow(message);
  });
});

describe('the numbering on which stored pictures rest', () => {
  /** The pieces of an orbit in their order, each as its faces from orientation 0 on. */
  function piecesOf(pg: PuzzleGeometry, orbit: string): string[] {
    const pieces: string[] = [];
    for (const cubie of pg.cubieSetCubies[pg.cubieSetNames.indexOf(orbit)]!) {
      const faces = pg.cubies[cubie]!.map((sticker) => pg.faceNames[pg.getfaceindex(sticker)]![1]);
      // Placed by cubieOrdNums and not in the order of the loop: cubieSetCubies lists the pieces
      // as the orbit walk found them, and a standard cube order may renumber them afterwards.
      pieces[pg.cubieOrdNums[cubie]!] = faces.join('');
    }
    return pieces;
  }

  // Each word fixes two things: its place in the list is the piece's number, and its first face is
  // the one with orientation 0. In the 2x2x2, piece 0 is URF with orientation 0 on U. Longer face
  // names run together, so "ULBL" is U, L and BL.
  test.each([
    ['2x2x2', 'CORNERS', 'URF UBR ULB UFL DFR DLF DBL DRB'],
    ['3x3x3', 'EDGES', 'UF UR UB UL DF DR DB DL FR FL BR BL'],
    ['4x4x4', 'CENTERS', 'U U U U L L L L F F F F R R R R B B B B D D D D'],
    ['4x4x4', 'EDGES', 'UB UR UF UL UL FL DL BL UF FR DF FL UR BR DR FR UB BL DB BR DF DR DB DL'],
    ['pyraminx', 'CORNERS2', 'FLR DRL DFR DLF'],
    ['FTO', 'C4RNER', 'DBLLF URFL DFRBR ULBLBB DBRBBBL UBBBRR'],
    ['FTO', 'EDGES', 'FR FD BRBB BLD BRR BRD UR BLL UBB BLBB FL UL'],
    ['FTO', 'CENTERS', 'F F BR BL BR R D R D L BB R BB BB F BR BL D L BL U L U U'],
  ])('%s %s', (name, orbit, pieces) => {
    expect(piecesOf(getPuzzleGeometryByName(name, { addRotations: true }), orbit).join(' ')).toBe(pieces);
  });

  test('the last layer of the megaminx', () => {
    const pg = getPuzzleGeometryByName('megaminx', { addRotations: true });
    expect([0, 1, 2, 6, 7].map((i) => piecesOf(pg, 'CORNERS')[i])).toEqual(['UFL', 'ULBL', 'URF', 'UBLBR', 'UBRR']);
    expect([0, 1, 6, 7, 26].map((i) => piecesOf(pg, 'EDGES')[i])).toEqual(['UF', 'UL', 'UBR', 'UR', 'UBL']);
  });

  // The second row repeats a cut and adds one at distance 1, where the faces lie, and neither adds
  // pieces. The bare "c" has a single piece showing on all six faces, which is split into six
  // centres.
  test.each([
    ['c f 0.333333333333333', full, 'CORNERS 8x3, EDGES 12x2, CENTERS 6x4'],
    ['c f 0.5 f 0 f 0.5 f 1', full, 'CORNERS 8x3, EDGES 24x2, CENTERS 24x1'],
    ['c v 0', {}, 'CORNERS 4x3, CORNERS2 4x3, CENTERS 6x1'],
    ['c', full, 'CENTERS 6x4'],
    ['o f 0', full, 'CENTERS 8x3, C4RNER 6x4'],
    ['o f 0.333333333333333', {}, 'C4RNER 6x4, CENTERS 12x1, EDGES 12x2, CENTERS2 12x1'],
    ['d f 0.7', full, 'CORNERS 20x3, EDGES 30x2, CENTERS 12x5'],
  ])('the orbits of %s', (description, options, expected) => {
    const { orbits } = getPuzzleGeometryByDesc(description, options).getKPuzzleDefinition();
    expect(orbits.map((o) => `${o.orbitName} ${o.numPieces}x${o.numOrientations}`).join(', ')).toBe(expected);
  });
});

describe('the moves are what turning the stickers in space gives', () => {
  const pointAt = (coords: readonly number[], i: number) => new Quat(0, coords[i]!, coords[i + 1]!, coords[i + 2]!);
  // The coordinates are flat triples, so the number of points is a third of the length: four
  // corners make 12 numbers, and the sum is scaled by 3 / 12.
  const centerOf = (coords: readonly number[]) => {
    let sum = new Quat(0, 0, 0, 0);
    for (let i = 0; i < coords.length; i += 3) sum = sum.sum(pointAt(coords, i));
    return sum.smul(3 / coords.length);
  };

  // Leaves out names that start with two digits and an x, along with the three listed. The extra
  // case below is not a named puzzle and is appended by hand.
  const tooSlow = /^(\d\dx|examinx|zetaminx|yottaminx)/;
  const named = Object.entries(getPG3DNamedPuzzles()).filter(([name]) => !tooSlow.test(name));
  test.each([...named, ['centres with eight corners', 'c f 0.5 v 1.05']])('%s', (_, description) => {
    const pg = getPuzzleGeometryByDesc(description, full);
    const { stickers, axis } = pg.get3d();
    const { moves, orbits } = pg.getKPuzzleDefinition();
    const wrong = new Set<string>();
    for (const { orbitName, numOrientations } of orbits) {
      const own = stickers.filter(({ orbit }) => orbit === orbitName);
      // An oriented centre is followed by its first vertex, any other sticker by its centre.
      const isTwistable = own.some(({ isDup }) => isDup);
      // Indexed by ord * numOrientations + ori, so piece 2 with orientation 1 of 3 is at 7. A
      // centre's midpoint stays put when it twists, so a twistable one has to be tracked by a
      // vertex.
      const places: Quat[] = [];
      for (const { ord, ori, coords } of own) {
        places[ord * numOrientations + ori] = isTwistable ? pointAt(coords, 0) : centerOf(coords);
      }
      for (const [name, move] of Object.entries(moves)) {
        // The first run of digits or the first "v" is removed to get the family of the axis: both
        // "2F" and "Fv" look up "F".
        const { coordinates, order } = axis.find(
          ({ quantumMove }) => quantumMove.family === name.replace(/\d+|v/, ''),
        )!;
        // A rotation quaternion holds half the angle: order 4 uses π/4 for a quarter turn. The
        // minus sign makes the turn run the negative way round the axis.
        const clockwise = pointAt(coordinates, 0)
          .smul(-Math.sin(Math.PI / order))
          .makecut(Math.cos(Math.PI / order));
        const { permutation, orientationDelta } = move[orbitName]!;
        for (const { ord, ori } of own) {
          const to = ord * numOrientations + ori;
          // permutation[ord] is where the piece now at ord came from, and taking off the delta
          // gives its earlier orientation. Adding numOrientations keeps the remainder from going
          // negative: orientation 0 with delta 2 of 3 came from (0 - 2 + 3) % 3 = 1.
          const from =
            permutation[ord]! * numOrientations + ((ori - orientationDelta[ord]! + numOrientations) % numOrientations);
          // A sticker that a layer move leaves alone lies outside the turning layer, and rotating
          // it in space would carry it away from its place. A rotation turns the whole puzzle, so
          // there every sticker is compared.
          if (from === to && !name.endsWith('v')) continue;
          // A missing place gives undefined and therefore counts as wrong. The set reports each
          // pair of move and orbit once.
          if (!places[from]?.rotatepoint(clockwise).isNear(places[to]!)) wrong.add(`${name} on ${orbitName}`);
        }
      }
    }
    expect([...wrong]).toEqual([]);
  });
});

describe('move sets', () => {
  const fewest = { allMoves: false };
  // The order of the names is part of the expectation. It need not follow moveList: R, U, M2'
  // comes back as U, R, M2'. Fixing a corner of the 2x2x2 leaves one move for each of its three
  // axes.
  test.each([
    ['3x3x3', full, 'F 2F B Fv D 2D U Dv L 2L R Lv DRFv DFLv DBRv DLBv DFv FLv DBv DLv BLv ULv'],
    ['3x3x3', fewest, 'F B D U L R'],
    ['3x3x3', { outerBlockMoves: true }, 'F f B D d U L l R'],
    ['4x4x4', {}, 'F 2F 2B B D 2D 2U U L 2L 2R R'],
    ['pyraminx', { ...fewest, vertexMoves: true, outerBlockMoves: true }, 'DRF drf DFL dfl DLR dlr FRL frl'],
    ['2x2x2', { fixedPieceType: 'v' }, 'B U L'],
    ['3x3x3', { moveList: ['R', 'U', "M2'"] }, "U R M2'"],
    ['3x3x3', { moveList: ['U', 'D', 'R2', 'L2'], addRotations: true }, 'Fv2 U D Dv2 R2 L2 Lv2'],
  ] as const)('%s with %j', (name, options, moves) => {
    expect(getPuzzleGeometryByName(name, options).getOrbitsDef(true).movenames.join(' ')).toBe(moves);
  });

  test.each([
    ['3x3x3', { moveList: ['R', 'R2'] }, 'Redundant moves in moveset.'],
    ['3x3x3', { moveList: ['2-R'] }, 'Missing second number in range'],
    ['3x3x3', { moveList: ['R2U'] }, 'Bad move passed R2U'],
    ['3x3x3', { fixedPieceType: 'e' }, 'fixed cubie option would disconnect move'],
    ['2x2x2', { fixedPieceType: 'e' }, 'Could not find a cubie of type e to fix.'],
  ] as const)('%s with %j fails', (name, options, message) => {
    // Building the puzzle happens inside the callback as well, because some of these errors arise
    // there: a 2x2x2 has no piece with two stickers, so looking for an edge to fix fails before
    // any move is made.
    expect(() => getPuzzleGeometryByName(name, options).getOrbitsDef(true)).toThrow(message);
  });

  // R and U each turn four edges and share one, which leaves 7; of their corners they share two,
  // which leaves 6. Those edges never flip under R and U, hence one orientation. R2, U2 and F2 all
  // leave the same corner of the 2x2x2 in place and split the other seven into 4 and 3.
  test.each([
    ['3x3x3', fewest, 'CORNERS 8x3, EDGES 12x2'],
    ['3x3x3', { includeEdgeOrbits: false, excludeOrbits: ['CENTERS'], fixedOrientation: true }, 'CORNERS 8x1'],
    ['3x3x3', { moveList: ['R', 'U'], optimizeOrbits: true }, 'CORNERS 6x3, EDGES 7x1'],
    ['2x2x2', { moveList: ['R2', 'U2', 'F2'], optimizeOrbits: true }, 'CORNERS_p0 4x1, CORNERS_p1 3x1'],
  ] as const)('what is left of %s with %j', (name, options, expected) => {
    const { orbits } = getPuzzleGeometryByName(name, options).getKPuzzleDefinition(false);
    expect(orbits.map((o) => `${o.orbitName} ${o.numPieces}x${o.numOrientations}`).join(', ')).toBe(expected);
  });

  // The 24 centres come in six colours of four, so the solved pattern holds 6 different values, or
  // 24 when each piece has its own.
  test('centres of one colour are alike unless every piece is asked for', () => {
    const pg = getPuzzleGeometryByName('4x4x4');
    const distinct = (all: boolean) => new Set(pg.getKPuzzleDefinition(all).defaultPattern.CENTERS!.pieces).size;
    expect([distinct(false), distinct(true)]).toEqual([6, 24]);
  });
});

describe('pictures', () => {
  // Relies on the exact order of the attributes and on the line break after each polygon, so a
  // change in how the SVG is written has to be followed here.
  const polygonsOf = (svg: string) =>
    [...svg.matchAll(/<polygon id="(.*?)" class="sticker" style="fill: (.*?)" points="(.*?)"\/>\n/g)].map(
      ([, id, fill, points]) => ({ id: id!, fill, points: points! }),
    );

  test.each([
    ['c f 0.333333333333333', 54],
    ['c f 0.333333333333333 v 0', 126],
    ['c f 0 v 0.275', 120],
    ['o f 0.2 f 0.6', 200],
    ['d f 0.447213595499989 f 0.7888543819998317', 360],
    ['i f 0.3333333333333333', 300],
  ])('the net of %s has %i stickers, and each id of the definition once', (description, count) => {
    const pg = getPuzzleGeometryByDesc(description, full);
    const polygons = polygonsOf(pg.generatesvg());
    // Outlines are counted once, since the orientations of a centre share one. The 3x3x3 has 72
    // ids, 8 * 3 + 12 * 2 + 6 * 4, but just 54 outlines.
    expect(new Set(polygons.map(({ points }) => points)).size).toBe(count);
    const ids = pg
      .getKPuzzleDefinition()
      .orbits.flatMap(({ orbitName, numPieces, numOrientations }) =>
        Array.from(
          { length: numPieces * numOrientations },
          (_, i) => `${orbitName}-l${i % numPieces}-o${Math.floor(i / numPieces)}`,
        ),
      );
    // Both lists are sorted because the drawing order does not matter here; an id that is missing
    // or drawn twice still fails.
    expect(polygons.map(({ id }) => id).sort()).toEqual(ids.sort());
  });

  test('the cube unfolds into the usual cross, as large as its frame allows', () => {
    const pg = getPuzzleGeometryByName('3x3x3');
    const onNet = pg.generate2dmapping();
    const centers = pg.baseFaces.map(
      (face, i) => `${pg.faceNames[i]![1]} ${onNet(i, face.centermass()).map(Math.round)}`,
    );
    expect(centers).toEqual(['F 320,250', 'D 320,410', 'L 160,250', 'B 640,250', 'U 320,90', 'R 480,250']);
    expect(pg.generatesvg().match(/(?<=<g><title>)\w+/g)).toEqual(['F', 'D', 'L', 'B', 'U', 'R']);

    const { faces, textureMapper } = pg.get3d();
    const [x, y, z] = faces[0]!.coords;
    // Ties the texture to the net: the first 3D corner of face 0 must land on the matching net
    // corner, divided by the width and height. The vertical value is flipped, as the net counts
    // downwards and the texture upwards.
    const corner = pg.generate2dmapping(2880, 2160, 0, false, 1)(0, pg.baseFaces[0]!.get(3));
    expect(textureMapper.getuv(0, [x!, y!, z!])).toEqual([
      expect.closeTo(corner[0] / 2880),
      expect.closeTo(1 - corner[1] / 2160),
    ]);
  });

  test('pieces that are switched off are gray, unless the caller brings colours', () => {
    const pg = getPuzzleGeometryByName('3x3x3', { includeEdgeOrbits: false });
    // Comparing the two conditions tests both ways: every edge sticker is gray, and no other
    // sticker is. The 24 dark stickers below are the 12 edges with two each.
    for (const { id, fill } of polygonsOf(pg.generatesvg())) expect(fill === '#808080').toBe(id.startsWith('EDGES'));
    expect(pg.get3d({ darkIgnoredOrbits: true }).stickers.filter(({ color }) => color === '#222222')).toHaveLength(24);
    expect(pg.get3d({ stickerColors: Array(54).fill('red') }).stickers.every(({ color }) => color === 'red')).toBe(
      true,
    );
  });

  // The first feature sets a direction whatever its length, and the second counts only by its part
  // across the first: with U at [0, 2, 0], B at [0, 1, 1] points along +z. F then faces -z, which
  // puts R at -x.
  test.each([
    ['3x3x3', undefined, 'R', [1, 0, 0]],
    ['pyraminx', undefined, 'RFL', [0, 1, 0]],
    ['icosamate', undefined, 'GUQMJ', [0, 1, 0]],
    [
      '3x3x3',
      [
        ['U', [0, 2, 0]],
        ['B', [0, 1, 1]],
      ],
      'R',
      [-1, 0, 0],
    ],
    [
      '3x3x3',
      [
        ['U', [0, -1, 0]],
        ['F', [0, 0, 1]],
      ],
      'R',
      [-1, 0, 0],
    ],
    [
      '3x3x3',
      [
        ['U', [0, -1, 0]],
        ['F', [0, 0, -1]],
      ],
      'R',
      [1, 0, 0],
    ],
  ] as const)('%s held as %j has %s at %j', (name, puzzleOrientation, feature, direction) => {
    const pg = getPuzzleGeometryByName(name, { puzzleOrientation });
    expect(pg.getGeoNormal(feature)).toEqual(direction.map((value) => expect.closeTo(value, 4)));
  });
});
