/**
 * How many moves each pair of values of two coordinates is from a goal, four bits a cell. A table is either loaded
 * from its file (a 16-byte header and the cells) or filled when it is first asked for.
 */
import type { Coordinate } from './coordinates.ts';
import { ALL_TURNS } from './cube.ts';
import { bytesAt, keep, kernel, lazy } from './kernel.ts';

export const NO_TURN = 255;
/** The depth of a cell that is out of reach, or 15 moves away and more. */
export const FAR = 15;

const HEADER_BYTES = 16;
const MAGIC = 0x54_50_56_54;
const FORMAT = 1;

/** One move as the table counts it: a face turn, or two at once. */
export type Step = readonly [number, number];
export type Cell = readonly [row: number, column: number];

export const stepsOf = (turns: readonly number[]): Step[] => turns.map((turn) => [turn, NO_TURN]);

const stepSpace = lazy(() => keep(new Uint8Array(64)));

export class DepthTable {
  #address: number | undefined;

  constructor(
    readonly rows: Coordinate,
    readonly columns: Coordinate,
    /** By default the goal is the solved cube and a move is any face turn. */
    readonly options: { goals?: (table: DepthTable) => Cell[]; steps?: readonly Step[] } = {},
  ) {}

  get fileBytes(): number {
    return HEADER_BYTES + this.#cellBytes;
  }

  get address(): number {
    if (this.#address === undefined) this.fill();
    return this.#address!;
  }

  get #cellBytes(): number {
    return Math.ceil((this.rows.keys.length * this.columns.keys.length) / 2);
  }

  get #header(): Uint8Array {
    return new Uint8Array(Uint32Array.of(MAGIC, FORMAT, this.rows.keys.length, this.columns.keys.length).buffer);
  }

  cellAfter(turns: readonly number[]): Cell {
    return [this.rows.valueAfter(turns), this.columns.valueAfter(turns)];
  }

  depthAt([row, column]: Cell): number {
    const cell = row * this.columns.keys.length + column;
    return (bytesAt(this.address + (cell >> 1), 1)[0]! >> ((cell & 1) * 4)) & 15;
  }

  /** Walks the table, or walks it again in the same memory with other steps. */
  fill(steps: readonly Step[] = this.options.steps ?? stepsOf(ALL_TURNS)): void {
    const address = this.#address ?? kernel().reserve(this.#cellBytes);
    const goals = this.options.goals?.(this) ?? [this.cellAfter([])];
    const cells = bytesAt(address, this.#cellBytes).fill(0xff);
    for (const [row, column] of goals) {
      const cell = row * this.columns.keys.length + column;
      cells[cell >> 1]! &= cell & 1 ? 0x0f : 0xf0;
    }
    this.walk(address, steps);
    this.#address = address;
  }

  protected walk(address: number, steps: readonly Step[]): void {
    const { rows, columns } = this;
    bytesAt(stepSpace(), 64).set(steps.flat());
    const [height, width] = [rows.keys.length, columns.keys.length];
    const grid = [address, rows.turnTable, height, columns.turnTable, width] as const;
    for (let depth = 0, reached = 0; depth < FAR - 1; depth++) {
      const layer = kernel().fillLayer(...grid, stepSpace(), steps.length, depth, reached > (height * width) / 5);
      if (layer === 0) return;
      reached += layer;
    }
  }

  /** Takes the cells from a file, unless the table has them already. */
  load(file: Uint8Array): void {
    if (file.length !== this.fileBytes || this.#header.some((byte, at) => byte !== file[at])) {
      throw new Error('solver table does not fit');
    }
    this.#address ??= keep(file.subarray(HEADER_BYTES));
  }

  toFile(): Uint8Array<ArrayBuffer> {
    const file = new Uint8Array(this.fileBytes);
    file.set(this.#header);
    this.writeCells(file.subarray(HEADER_BYTES));
    return file;
  }

  protected writeCells(cells: Uint8Array): void {
    cells.set(bytesAt(this.address, this.#cellBytes));
  }
}

/** Every cell that these turns lead to from the solved cube: the goals of a step that ends in a subgroup. */
export function cellsReachedBy(turns: readonly number[]): (table: DepthTable) => Cell[] {
  return ({ rows, columns }) => {
    const found = new Map([[`${rows.solvedKey} ${columns.solvedKey}`, [rows.solvedKey, columns.solvedKey] as Cell]]);
    for (const [row, column] of found.values()) {
      for (const turn of turns) {
        const keys: Cell = [rows.turnKey(row, turn), columns.turnKey(column, turn)];
        found.set(keys.join(' '), keys);
      }
    }
    return [...found.values()].map(([row, column]) => [rows.valueOfKey(row), columns.valueOfKey(column)]);
  };
}
