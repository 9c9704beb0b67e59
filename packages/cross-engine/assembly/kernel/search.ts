/**
 * Depth-first search for sequences of one exact length, pruned by probes: tables, each seen from its own side.
 *
 * A node asks one probe about all its moves before it asks the next. The look-ups do not depend on one another, so
 * their cache misses overlap, and those are what a search through a 55 MB table costs.
 */
import { depthAt, NO_TURN, turned } from './cells';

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

function descend(left: i32, last: i32, candidates: u64, grip: i32, rotationsLeft: i32): i32 {
  if (--budget < 0) return OVER_BUDGET;
  const steps = STEPS + (grip << 8);
  let alive = rotationsLeft > 0 ? candidates : candidates & ~rotations;
  let unsolved: u64 = 0;
  for (let p = 0; p < probeCount && alive != 0; p++) {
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
      alive ^= <u64>(needed >= left) << move;
      unsolved |= <u64>(needed > 0) << move;
    }
  }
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
