/**
 * Depth-first search for sequences of one exact length, pruned by probes: tables, each seen from its own side.
 *
 * What a search through a 55 MB table costs is the wait for memory, and a single node waits once for every probe. So
 * the nodes of a depth are taken in batches: all of them say which cells they want before any is read, and the cache
 * misses overlap. Sequences still come in the order of their moves. Each node begins with the probes that have no
 * move to spare: they let only a few moves through, and the others are asked about those alone.
 */
import { depthAt, NO_TURN, TOUCHED, turned, turnsOf } from './cells';

/** Told of the sequence in PATH; answers whether to stop. */
@external('solver', 'found')
declare function found(): bool;

const MAX_PROBES = 16;
const MAX_LENGTH = 24;
const BATCH = 64;

/** As the caller writes it; 18 words follow, the probe's name for each turn. */
@unmanaged class Probe {
  rowTurns: usize;
  columnTurns: usize;
  columns: i32;
  table: usize;
  slack: i32;
  /** Row and column of the scrambled cube. */
  startRow: i32;
  startColumn: i32;
}
const PROBE_BYTES = <i32>offsetof<Probe>() + 18 * 4;

/** Followed by its row and column for each probe, then by the depths that each probe has read, a byte a move. */
@unmanaged class Node {
  /** By probe, a byte each: how many moves it still needs. */
  needs: v128;
  /** The moves that no probe has ruled out. */
  alive: u64;
  /** The probes not yet asked, in three sets of 16 bits, the most telling first. */
  unasked: u64;
  parent: Node;
  move: i32;
  grip: i32;
  rotationsLeft: i32;
}
const CELLS_AT = 64;
const DEPTHS_AT = CELLS_AT + MAX_PROBES * 8;
const NODE_BYTES = DEPTHS_AT + MAX_PROBES * 64;

export const PROBES = memory.data(MAX_PROBES * PROBE_BYTES, 8);
/** By grip and move (of 64), four bytes: two face turns and the grip afterwards. */
export const STEPS = memory.data(24 * 64 * 4, 8);
/** By move, two sets: the moves about other axes, and those about its own that may follow it. */
export const FOLLOWERS = memory.data(64 * 16, 8);
export const PATH = memory.data(MAX_LENGTH);
/** By moves left, a word each: a node is passed over when the needs of its probes add up to more. */
export const CEILINGS = memory.data(MAX_LENGTH * 4, 4);
/** By moves left. */
const batches = memory.data((MAX_LENGTH + 1) * BATCH * NODE_BYTES, 16);
/** The nodes of a batch that have a probe to ask and a move to ask about. */
const waiting = memory.data(BATCH * 4, 4);
/** Two words each: a cell, counted from the start of the memory, and where its depth is wanted. */
const lookUps = memory.data(BATCH * 64 * 8, 8);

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

@inline function probeAt(p: i32): Probe {
  return changetype<Probe>(PROBES + p * PROBE_BYTES);
}

@inline function nodeAt(left: i32, index: i32): Node {
  return changetype<Node>(batches + (left * BATCH + index) * NODE_BYTES);
}

@inline function cellOf(node: Node, p: i32): usize {
  return changetype<usize>(node) + CELLS_AT + (p << 3);
}

@inline function depthsOf(node: Node, p: i32): usize {
  return changetype<usize>(node) + DEPTHS_AT + (p << 6);
}

@inline function nextProbe(node: Node): i32 {
  return <i32>ctz(node.unasked) & 15;
}

@inline function nameOf(probe: Probe, turn: i32): i32 {
  return load<i32>(changetype<usize>(probe) + (turn << 2), offsetof<Probe>());
}

@inline function turnedAs(probe: Probe, turns: usize, value: i32, turn: i32): i32 {
  return turned(turns, value, nameOf(probe, turn));
}

/** A row or a column after a move that may be two face turns, or none. */
@inline function moved(probe: Probe, turns: usize, value: i32, grip: i32, move: i32): i32 {
  const step = STEPS + (grip << 8) + (move << 2);
  const first = <i32>load<u8>(step), second = <i32>load<u8>(step, 1);
  if (first != NO_TURN) value = turnedAs(probe, turns, value, first);
  return second == NO_TURN ? value : turnedAs(probe, turns, value, second);
}

/** Readies a node whose needs are known for its first question. */
@inline function open(node: Node, left: i32, candidates: u64): void {
  const all = (1 << probeCount) - 1;
  const tight = all & i8x16.bitmask(i8x16.eq(node.needs, i8x16.splat(<i8>left)));
  const close = all & i8x16.bitmask(i8x16.eq(node.needs, i8x16.splat(<i8>(left - 1))));
  node.unasked = <u64>tight | (<u64>close << 16) | (<u64>(all ^ tight ^ close) << 32);
  node.alive = node.rotationsLeft > 0 ? candidates : candidates & ~rotations;
}

@inline function lookUp(end: usize, cell: i32, wantedAt: usize): usize {
  store<i32>(end, cell);
  store<usize>(end, wantedAt, 4);
  return end + 8;
}

/**
 * Brings the cells of the look-ups into the cache. The processor looks only so many instructions ahead, so the fewer
 * there are between two loads, the more misses it waits for at once. Up to seven old look-ups are fetched along.
 */
function fetchCells(end: usize): void {
  let sum = 0;
  for (let at = lookUps; at < end; at += 64) {
    sum += byteOf(at, 0) + byteOf(at, 1) + byteOf(at, 2) + byteOf(at, 3);
    sum += byteOf(at, 4) + byteOf(at, 5) + byteOf(at, 6) + byteOf(at, 7);
  }
  store<i32>(TOUCHED, sum);
}

@inline function byteOf(first: usize, index: i32): i32 {
  return load<u8>(load<u32>(first + (index << 3)) >> 1);
}

/** Fetches at once the turns that the waiting nodes need next, which they would otherwise wait for one by one. */
@inline function fetchRows(end: usize): void {
  let lastLookUp = lookUps;
  for (let at = waiting; at < end; at += 4) {
    const node = load<Node>(at), p = nextProbe(node);
    const firstCell = <i32>turnsOf(probeAt(p).rowTurns, load<i32>(cellOf(node, p))) << 1;
    lastLookUp = lookUp(lastLookUp, firstCell, 0);
  }
  fetchCells(lastLookUp);
}

/** Adds to the look-ups the cells that a node's moves lead to for its next probe; answers where they now end. */
@inline function askProbe(node: Node, end: usize): usize {
  const p = nextProbe(node), probe = probeAt(p), depths = depthsOf(node, p);
  const rowTurns = probe.rowTurns, columnTurns = probe.columnTurns, columns = probe.columns;
  const firstCell = <i32>probe.table << 1;
  const row = load<i32>(cellOf(node, p)), column = load<i32>(cellOf(node, p), 4);
  if (faceTurnsOnly) {
    for (let rest = <u32>node.alive; rest != 0; rest &= rest - 1) {
      const move = ctz(rest), turn = nameOf(probe, move), nextRow = turned(rowTurns, row, turn);
      end = lookUp(end, firstCell + nextRow * columns + turned(columnTurns, column, turn), depths + move);
    }
    return end;
  }
  for (let rest = node.alive; rest != 0; rest &= rest - 1) {
    const move = <i32>ctz(rest), nextRow = moved(probe, rowTurns, row, node.grip, move);
    end = lookUp(end, firstCell + nextRow * columns + moved(probe, columnTurns, column, node.grip, move), depths + move);
  }
  return end;
}

@inline function movesBelow(depths: usize, limit: v128, first: i32): u64 {
  return <u64>i8x16.bitmask(i8x16.lt_s(v128.load(depths + first), limit)) << first;
}

/** Strikes out the moves that the probe just asked finds too far; answers whether the node has more to ask. */
@inline function heedProbe(node: Node, left: i32): bool {
  const p = nextProbe(node), depths = depthsOf(node, p);
  const limit = i8x16.splat(<i8>(left + probeAt(p).slack));
  let near = movesBelow(depths, limit, 0) | movesBelow(depths, limit, 16);
  if (!faceTurnsOnly) near |= movesBelow(depths, limit, 32) | movesBelow(depths, limit, 48);
  node.alive &= near;
  node.unasked &= node.unasked - 1;
  return <bool>(<i32>(node.alive != 0) & <i32>(node.unasked != 0));
}

/** Leaves alive in each node of a batch the moves that every probe lets through. */
function prune(left: i32, count: i32): void {
  let end = waiting;
  for (let index = 0; index < count; index++, end += 4) store<Node>(end, nodeAt(left, index));
  while (end > waiting) {
    fetchRows(end);
    let lastLookUp = lookUps;
    for (let at = waiting; at < end; at += 4) lastLookUp = askProbe(load<Node>(at), lastLookUp);
    fetchCells(lastLookUp);
    for (let at = lookUps; at < lastLookUp; at += 8) store<u8>(load<usize>(at, 4), depthAt(0, load<u32>(at)));
    let kept = waiting;
    for (let at = waiting; at < end; at += 4) {
      const node = load<Node>(at);
      store<Node>(kept, node);
      kept += <usize>heedProbe(node, left) << 2;
    }
    end = kept;
  }
}

/** Writes a child's needs and answers their sum, in which a probe with slack left over counts as nothing. */
@inline function inheritNeeds(child: Node, parent: Node, move: i32): i32 {
  let sum = 0;
  for (let p = 0; p < probeCount; p++) {
    const needed = <i32>load<u8>(depthsOf(parent, p) + move) - probeAt(p).slack;
    store<i8>(changetype<usize>(child) + p, needed, offsetof<Node>('needs'));
    sum += max(needed, 0);
  }
  return sum;
}

@inline function inheritCells(child: Node, parent: Node, move: i32): void {
  for (let p = 0; p < probeCount; p++) {
    const probe = probeAt(p), from = cellOf(parent, p), to = cellOf(child, p);
    if (faceTurnsOnly) {
      store<i32>(to, turnedAs(probe, probe.rowTurns, load<i32>(from), move));
      store<i32>(to, turnedAs(probe, probe.columnTurns, load<i32>(from, 4), move), 4);
    } else {
      store<i32>(to, moved(probe, probe.rowTurns, load<i32>(from), parent.grip, move));
      store<i32>(to, moved(probe, probe.columnTurns, load<i32>(from, 4), parent.grip, move), 4);
    }
  }
}

/** A move about the same axis might as well have come first, so it is of no use if it was ruled out there. */
@inline function followersOf(parent: Node, move: i32): u64 {
  const followers = FOLLOWERS + (move << 4);
  return (allowed & load<u64>(followers)) | (parent.alive & load<u64>(followers, 8));
}

function report(last: Node): bool {
  for (let at = length - 1, node = last; at >= 0; at--, node = node.parent) store<u8>(PATH + at, node.move);
  return found();
}

function descend(left: i32, count: i32): i32 {
  budget -= count;
  if (budget < 0) return OVER_BUDGET;
  prune(left, count);
  const ceiling = load<i32>(CEILINGS + ((left - 1) << 2));
  let children = 0;
  for (let index = 0; index < count; index++) {
    const node = nodeAt(left, index);
    for (let rest = node.alive; rest != 0; rest &= rest - 1) {
      const move = <i32>ctz(rest), child = nodeAt(left - 1, children);
      const needed = inheritNeeds(child, node, move);
      if (needed > ceiling) continue;
      child.parent = node;
      child.move = move;
      child.grip = load<u8>(STEPS + (node.grip << 8) + (move << 2), 2);
      const solved = needed == 0 && ((endGrips >> child.grip) & 1) != 0;
      if (left == 1 && solved && report(child)) return STOPPED;
      if (left == 1 || solved) continue;
      child.rotationsLeft = node.rotationsLeft - <i32>((rotations >> move) & 1);
      inheritCells(child, node, move);
      open(child, left - 1, followersOf(node, move));
      if (++children < BATCH) continue;
      const outcome = descend(left - 1, children);
      if (outcome != EXHAUSTED) return outcome;
      children = 0;
    }
  }
  return children > 0 ? descend(left - 1, children) : EXHAUSTED;
}

/** Reports every sequence of this many moves that reaches the goal with its last move and not before. */
export function search(probes: i32, moves: i32): i32 {
  probeCount = probes;
  length = moves;
  const root = nodeAt(moves, 0);
  root.grip = 0;
  root.rotationsLeft = maxRotations;
  for (let p = 0; p < probes; p++) {
    store<i32>(cellOf(root, p), probeAt(p).startRow);
    store<i32>(cellOf(root, p), probeAt(p).startColumn, 4);
  }
  open(root, moves, allowed);
  return descend(moves, 1);
}
