/**
 * Depth-first search for sequences of one exact length, pruned by probes: tables, each seen from its own side.
 *
 * A node asks one probe about all its moves before it asks the next. The look-ups do not depend on one another, so
 * their cache misses overlap, and those are what a search through a 55 MB table costs. It begins with the
 * probes that have no move to spare: they let only a few moves through, and the others are asked about those alone.
 */
import { depthAt, NO_TURN, TOUCHED, turned } from './cells';

/** Told of the sequence in PATH; answers whether to stop. */
@external('solver', 'found')
declare function found(): bool;

const MAX_PROBES = 16;
const MAX_LENGTH = 32;
const PROBE_BYTES = 26 * 4;
const STATE_BYTES = 64 * 8;

/** 26 words each: row turns, column turns, columns, table, slack, row, column, one spare, its name for each turn. */
export const PROBES = memory.data(MAX_PROBES * PROBE_BYTES, 8);
/** By grip and move (of 64), four bytes: two face turns and the grip afterwards. */
export const STEPS = memory.data(24 * 64 * 4, 8);
/** By move: the set of moves that may follow it. */
export const FOLLOWERS = memory.data(64 * 8, 8);
export const PATH = memory.data(MAX_LENGTH);
/** By moves left, probe and move: row and column. */
const states = memory.data((MAX_LENGTH + 1) * MAX_PROBES * STATE_BYTES, 8);
/** By moves left, move and probe: how many moves the probe still needs, a byte each. */
const needs = memory.data((MAX_LENGTH + 1) * 64 * MAX_PROBES, 16);

const EXHAUSTED = 0;
const STOPPED = 1;
const OVER_BUDGET = 2;

let allowed: u64 = 0;
let rotations: u64 = 0;
let endGrips = 0;
let maxRotations = 0;
let faceTurnsOnly = true;
let budget: f64 = 0;
let probeCount = 0;
let length = 0;

export function setMoves(allowedMoves: u64, rotationMoves: u64, rotationLimit: i32, gripsToEndIn: i32): void {
  allowed = allowedMoves;
  rotations = rotationMoves;
  maxRotations = rotationLimit;
  endGrips = gripsToEndIn;
  faceTurnsOnly = allowed >> 18 == 0;
}

/** How many nodes the searches from now on may visit together. */
export function setBudget(nodes: f64): void {
  budget = nodes;
}

/** Fetches at once the turns that these nodes will need, which they would otherwise wait for one by one. */
@inline function touchRows(left: i32, moves: u64): void {
  let sum = 0;
  for (let p = 0; p < probeCount && moves != 0; p++) {
    const rowTurns = load<u32>(PROBES + p * PROBE_BYTES);
    const nodes = states + (left * MAX_PROBES + p) * STATE_BYTES;
    for (let rest = moves; rest != 0; rest &= rest - 1) {
      const row = load<i32>(nodes + (<i32>ctz(rest) << 3));
      sum += turned(rowTurns, row, 0) + turned(rowTurns, row, 17);
    }
  }
  store<i32>(TOUCHED, sum);
}

function descend(left: i32, last: i32, candidates: u64, grip: i32, rotationsLeft: i32): i32 {
  if (--budget < 0) return OVER_BUDGET;
  const steps = STEPS + (grip << 8);
  let alive = rotationsLeft > 0 ? candidates : candidates & ~rotations;
  let unsolved: u64 = 0;
  const ownNeeds = v128.load(needs + ((left << 6) + last) * MAX_PROBES);
  const childNeeds = needs + ((left - 1) << 6) * MAX_PROBES;
  const all = (1 << probeCount) - 1;
  const tight = all & i8x16.bitmask(i8x16.eq(ownNeeds, i8x16.splat(<i8>left)));
  const close = all & i8x16.bitmask(i8x16.eq(ownNeeds, i8x16.splat(<i8>(left - 1))));
  let order = <u64>tight | (<u64>close << 16) | (<u64>(all ^ tight ^ close) << 32);
  for (; order != 0 && alive != 0; order &= order - 1) {
    const p = <i32>ctz(order) & 15;
    const probe = PROBES + p * PROBE_BYTES;
    const rowTurns = load<u32>(probe), columnTurns = load<u32>(probe, 4), columns = load<i32>(probe, 8);
    const table = load<u32>(probe, 12), slack = load<i32>(probe, 16);
    const parent = states + (left * MAX_PROBES + p) * STATE_BYTES + (last << 3);
    const children = states + ((left - 1) * MAX_PROBES + p) * STATE_BYTES;
    const fromRow = load<i32>(parent), fromColumn = load<i32>(parent, 4);
    for (let rest = alive; rest != 0; rest &= rest - 1) {
      const move = <i32>ctz(rest);
      let row = fromRow, column = fromColumn;
      if (faceTurnsOnly) {
        const turn = load<i32>(probe + (move << 2), 32);
        row = turned(rowTurns, row, turn);
        column = turned(columnTurns, column, turn);
      } else {
        for (let part = 0; part < 2; part++) {
          const faceTurn = <i32>load<u8>(steps + (move << 2) + part);
          if (faceTurn == NO_TURN) break;
          const turn = load<i32>(probe + (faceTurn << 2), 32);
          row = turned(rowTurns, row, turn);
          column = turned(columnTurns, column, turn);
        }
      }
      store<i32>(children + (move << 3), row);
      store<i32>(children + (move << 3), column, 4);
      const needed = depthAt(table, row * columns + column) - slack;
      store<i8>(childNeeds + move * MAX_PROBES + p, needed);
      alive ^= <u64>(needed >= left) << move;
      unsolved |= <u64>(needed > 0) << move;
    }
  }
  if (left > 1) touchRows(left - 1, alive);
  for (; alive != 0; alive &= alive - 1) {
    const move = <i32>ctz(alive);
    const nextGrip = <i32>load<u8>(steps + (move << 2), 2);
    const solved = ((unsolved >> move) & 1) == 0 && ((endGrips >> nextGrip) & 1) != 0;
    store<u8>(PATH + length - left, move);
    if (left == 1) {
      if (solved && found()) return STOPPED;
    } else if (!solved) {
      const followers = allowed & load<u64>(FOLLOWERS + (move << 3));
      const outcome = descend(left - 1, move, followers, nextGrip, rotationsLeft - <i32>((rotations >> move) & 1));
      if (outcome != EXHAUSTED) return outcome;
    }
  }
  return EXHAUSTED;
}

/** Reports every sequence of this many moves that reaches the goal with its last move and not before. */
export function search(probes: i32, moves: i32): i32 {
  probeCount = probes;
  length = moves;
  for (let p = 0; p < probes; p++) {
    store<u64>(states + (moves * MAX_PROBES + p) * STATE_BYTES, load<u64>(PROBES + p * PROBE_BYTES, 20));
  }
  return descend(moves, 0, allowed, 0, maxRotations);
}
