/**
 * The unofficial puzzles that are nothing but a shape with cuts: how each is cut and scrambled.
 * Their names are with the other events'. The order of axes and of their ends is part of every seeded scramble.
 */
import type { NativePuzzleId } from './native-puzzle-aspects.ts';

/** The names of the moves at its two ends. */
type Axis = readonly [string, string];

export interface NativePuzzle {
  /** For the geometry: a shape, then each cut's kind and distance from the centre. */
  readonly description: string;
  readonly axes: readonly Axis[];
  /** Turns to a full circle; 0 for three axes of quarters followed by axes of thirds. */
  readonly order: number;
  readonly axisOrders?: readonly number[];
  /** How many depths a turn can have. */
  readonly layers: number;
  readonly axisLayers?: readonly number[];
  /** Deep turns are written "1-2F", not "Fw". */
  readonly rangeWide?: true;
  readonly scrambleLength: number;
  /** The stickers of its flat net. */
  readonly visibleFacelets: number;
}

const axesOf = (text: string): readonly Axis[] => text.split('; ').map((axis) => axis.split(' ') as [string, string]);

const CUBE_FACE_AXES = axesOf('F B; D U; L R');
const CUBE_CORNER_AXES = axesOf('DRF UBL; DFL URB; DBR ULF; DLB UFR');
const CUBE_AXES = [...CUBE_FACE_AXES, ...CUBE_CORNER_AXES];
const CUBE_EDGE_AXES = axesOf('DF UB; FL BR; DB UF; DL UR; BL FR; UL DR');
const OCTA_VERTEX_AXES = axesOf('DBRRF UBBBLL; DFLBL URBRBB; DBLBBBR ULFR');
const OCTA_FACE_AXES = axesOf('F B; D U; L BR; BL R');
const OCTA_EDGE_AXES = axesOf('FD UBB; FL BRBB; BLD UR; FR BLBB; UL BRD; BLL BRR');
const COMBO_AXES = [...OCTA_FACE_AXES, ...axesOf('D_BR_R_F U_B_BL_L; D_F_L_BL U_R_BR_B; D_BL_B_BR U_L_F_R')];
const DODECA_FACE_AXES = axesOf('U D; F B; L DR; BL FR; BR FL; R DL');
const ICOSA_VERTEX_AXES = axesOf('FREGU OKBDN; HIERC MKOPQ; FLACR BKMJS; NALPO JGEIS; FUQPL IHDBS; UGJMQ DHCAN');
const ICOSA_FACE_AXES = axesOf('R K; L S; G N; U D; H Q; C M; I P; O E; F B; A J');

function puzzle(
  description: string,
  axes: readonly Axis[],
  [order, layers, scrambleLength, visibleFacelets]: readonly [number, number, number, number],
  special: Pick<NativePuzzle, 'axisOrders' | 'axisLayers' | 'rangeWide'> = {},
): NativePuzzle {
  return Object.freeze({ description, axes, order, layers, scrambleLength, visibleFacelets, ...special });
}

/** The four numbers: order, layers, scramble length, stickers. */
// biome-ignore format: one puzzle a row
export const NATIVE_PUZZLES = Object.freeze({
  superz: puzzle('c f 0 v 0', CUBE_AXES, [0, 1, 40, 48]),
  cube3dino: puzzle('c f 0.333333333333333 v 0.577350269189626', CUBE_AXES, [0, 2, 40, 96]),
  dogic: puzzle('i v 0.562777422255239 v 0.9105929973100289', ICOSA_VERTEX_AXES, [5, 2, 60, 80]),
  octahedron4: puzzle('o v 0 v 0.86602540378', OCTA_VERTEX_AXES, [4, 2, 40, 32]),
  dinoskewb: puzzle('c v 0 v 0.577350269189626', CUBE_CORNER_AXES, [3, 2, 40, 72]),
  lattice: puzzle('c v 0.577350269189626 v 1.154700538379252', CUBE_CORNER_AXES, [3, 3, 60, 72]),
  hyperx: puzzle('c f 0 v 0.275', CUBE_AXES, [0, 2, 40, 120], { axisLayers: [1, 1, 1, 2, 2, 2, 2] }),
  latticex: puzzle('c f 0 v 0.577350269189626 v 1.154700538379252', CUBE_AXES, [0, 3, 60, 96],
    { axisLayers: [1, 1, 1, 3, 3, 3, 3] }),
  masterbrilic: puzzle('d f 0.447213595499989 f 0.7888543819998317', DODECA_FACE_AXES, [5, 3, 60, 360],
    { rangeWide: true }),
  masterftov2: puzzle('o f 0 f 0.4', OCTA_FACE_AXES, [3, 2, 40, 152], { rangeWide: true }),
  quadx: puzzle('c e 0.47140452079103173', CUBE_EDGE_AXES, [2, 2, 60, 126]),
  dinoocta: puzzle('o f 0.5', OCTA_FACE_AXES, [3, 2, 40, 80], { rangeWide: true }),
  fto5: puzzle('o f 0.2 f 0.6', OCTA_FACE_AXES, [3, 3, 60, 200], { rangeWide: true }),
  eto: puzzle('o e 0.6123724356957945', OCTA_EDGE_AXES, [2, 2, 60, 104]),
  radiocrystal: puzzle('i f 0.3333333333333333', ICOSA_FACE_AXES, [3, 2, 60, 300]),
  cube3skewb: puzzle('c f 0.333333333333333 v 0', CUBE_AXES, [0, 2, 40, 126],
    { axisOrders: [4, 4, 4, 3, 3, 3, 3], axisLayers: [2, 2, 2, 1, 1, 1, 1] }),
  heliskewb: puzzle('c v 0 e 0.7071067811865476', [...CUBE_CORNER_AXES, ...CUBE_EDGE_AXES], [0, 2, 60, 48],
    { axisOrders: [3, 3, 3, 3, 2, 2, 2, 2, 2, 2], axisLayers: [1, 1, 1, 1, 2, 2, 2, 2, 2, 2] }),
  comboctahedron: puzzle('o f 0.333333333333333 v 0.5773502691896258 v 1.1547005383792517', COMBO_AXES,
    [0, 3, 60, 72], { axisOrders: [3, 3, 3, 3, 4, 4, 4], axisLayers: [2, 2, 2, 2, 3, 3, 3], rangeWide: true }),
  circoradiolarian: puzzle('i f 0.7453559924999299', ICOSA_FACE_AXES, [3, 2, 60, 300]),
  icosababyface: puzzle('i v 0.562777422255239', ICOSA_VERTEX_AXES, [5, 2, 40, 20]),
  cube3heli: puzzle('c f 0.333333333333333 e 0.7071067811865476', [...CUBE_FACE_AXES, ...CUBE_EDGE_AXES],
    [0, 2, 60, 168], { axisOrders: [4, 4, 4, 2, 2, 2, 2, 2, 2] }),
} satisfies Record<NativePuzzleId, NativePuzzle>);

function drawFrom<Item>(items: readonly Item[], random: () => number): Item {
  const draw = random();
  if (!Number.isFinite(draw) || draw < 0 || draw >= 1) {
    throw new RangeError('Random source must return a number in [0, 1)');
  }
  return items[Math.floor(draw * items.length)]!;
}

function amountSuffixes(order: number): readonly string[] {
  if (order <= 3) return ['', "'"];
  return order === 4 ? ['', '2', "'"] : ['', '2', "2'", "'"];
}

function turnName(end: string, depth: number, rangeWide = false): string {
  if (depth === 1) return end;
  return rangeWide ? `1-${depth}${end}` : `${depth > 2 ? depth : ''}${end}w`;
}

/**
 * Random moves that take the kinds of axis in turn and go one layer deeper with every round, so that no kind of cut
 * is left out. Each move draws three times: its axis, the end of it, its amount.
 */
export function generateNativePuzzleScramble(id: NativePuzzleId, random: () => number = Math.random): string {
  const row = NATIVE_PUZZLES[id];
  const axes = row.axes.map((ends, index) => ({
    ends,
    order: row.axisOrders?.[index] ?? (row.order || (index < 3 ? 4 : 3)),
    depths: row.axisLayers?.[index] ?? row.layers,
  }));
  const orders = [...new Set(axes.map(({ order }) => order))];
  let previous: (typeof axes)[number] | undefined;
  return Array.from({ length: row.scrambleLength }, (_, index) => {
    const candidates = axes.filter((axis) => axis.order === orders[index % orders.length] && axis !== previous);
    const axis = drawFrom(candidates, random);
    previous = axis;
    const depth = 1 + (Math.floor(index / orders.length) % axis.depths);
    return turnName(drawFrom(axis.ends, random), depth, row.rangeWide) + drawFrom(amountSuffixes(axis.order), random);
  }).join(' ');
}
