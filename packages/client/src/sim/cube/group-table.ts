import { integerRange } from '../../base/number-ranges.ts';
import type { Cube } from './cube.ts';
import { AXES, type Axis, cellCoordinates } from './cube-grid.ts';
import type { MoveToken } from './move-notation.ts';
import { SliceGroup } from './slice-group.ts';

export interface LayerTurn {
  readonly group: SliceGroup;
  /** In quarter turns. */
  readonly twist: number;
}

/** The letter that a move follows, and the first and last layer from that side that it turns. */
type Block = readonly [letter: string, first: number, last: number];

function blockOf(sign: string, order: number): Block | undefined {
  const plain = /.w/i.test(sign) ? sign.toLowerCase().replace('w', '') : sign;
  if (/^[xyz]$/.test(plain)) return ['RUF'['xyz'.indexOf(plain)]!, 1, order];
  if (/^[MES]$/.test(plain)) return [plain, Math.ceil(order / 2), Math.floor(order / 2) + 1];
  if (/^[mes]$/.test(plain)) return [plain.toUpperCase(), 2, order - 1];

  const [, first, second, letter] = /^(?:(\d+)(?:-(\d*))?)?([lrudfb])/i.exec(plain) ?? [];
  if (!letter) return undefined;
  const face = letter.toUpperCase();
  const isWide = letter !== face;
  const named = Math.min(order, first ? Number(first) : isWide ? 2 : 1);
  const other = Math.min(order, Number(second) || (isWide ? 1 : named));
  return named === 0 ? undefined : [face, Math.min(named, other), Math.max(named, other)];
}

/** The layers of a cube by axis, and which of them a move turns. */
export class GroupTable {
  /** The axis of each letter, and whether it turns that axis the positive way. */
  // biome-ignore format: one axis a line
  static readonly AXIS_MAP: Readonly<Record<string, readonly [Axis, 1 | -1]>> = {
    R: ['x', 1], L: ['x', -1], M: ['x', -1],
    U: ['y', 1], D: ['y', -1], E: ['y', -1],
    F: ['z', 1], B: ['z', -1], S: ['z', 1],
  };

  readonly order: number;
  readonly groups: Readonly<Record<Axis, readonly SliceGroup[]>>;
  /** Those of x, then y, then z. */
  readonly all: readonly SliceGroup[];

  constructor(cube: Cube) {
    this.order = cube.order;
    const layersOf = (axis: Axis) => integerRange(0, cube.order - 1).map((layer) => new SliceGroup(cube, axis, layer));
    this.groups = { x: layersOf('x'), y: layersOf('y'), z: layersOf('z') };
    this.all = AXES.flatMap((axis) => this.groups[axis]);
    cube.add(...this.all);
    for (const { exist, initial } of cube.initials.values()) {
      if (!exist) continue;
      for (const [axis, layer] of cellCoordinates(initial, cube.order).entries()) {
        this.all[axis * cube.order + layer]!.indices.push(initial);
      }
    }
  }

  face(letter: string): SliceGroup {
    const [axis, sense] = GroupTable.AXIS_MAP[letter]!;
    return this.groups[axis][sense > 0 ? this.order - 1 : 0]!;
  }

  /** Nothing for a sign that names no layer. */
  convert({ sign, reverse, times }: MoveToken): LayerTurn[] {
    const block = blockOf(sign, this.order);
    if (!block || !Number.isSafeInteger(times)) return [];
    const [letter, first, last] = block;
    const [axis, sense] = GroupTable.AXIS_MAP[letter]!;
    const [from, to] = sense > 0 ? [this.order - last, this.order - first] : [first - 1, last - 1];
    const twist = sense * (reverse ? -times : times);
    return this.groups[axis].slice(from, to + 1).map((group) => ({ group, twist }));
  }
}
