/**
 * The hot part of the 4x4x4 reduction: the distances of 31 million edge pairings, and the searches of phases 2 and 3.
 *
 * The caller fills the tables whose addresses are exported, then calls `prepare`. A pairing is one vector of twelve
 * bytes, so that a turn is two shuffles; slots 4 to 11 come first in it, then slots 0 to 3, which decide its class.
 */

/** Called at every end of phase 2 whose wings can be paired; true ends the search. */
@external("search", "found")
declare function found(): bool;

const splitMoves: u32 = 23;
const finishMoves: u32 = 17;
const splits: u32 = 6435;
const bars: u32 = 70;
const classes: u32 = 1538;
const arrangements: u32 = 20160;

// Tables of phase 2 ---------------------------------------------------------------------------------------------------

export const splitTurns = memory.data(splits * splitMoves * 2, 16);
export const barTurns = memory.data(bars * splitMoves, 16);
export const splitDistances = memory.data(splits * bars, 16);
export const splitBarred = memory.data((splitMoves + 1) * 4, 16);
export const splitFamilyEnd = memory.data(splitMoves, 16);
/** For each move, the place to which it carries each of 24, padded to 32 bytes. */
export const wingTargets = memory.data(splitMoves * 32, 16);
/** The places of wings 0 to 11 and, 16 bytes on, of wings 12 to 23. */
export const wingPlaces = memory.data(32, 16);

// Tables of phase 3 ---------------------------------------------------------------------------------------------------

export const finishTurns = memory.data(29400 * finishMoves * 2, 16);
export const finishDistances = memory.data(29400, 16);
export const finishBarred = memory.data((finishMoves + 1) * 4, 16);
export const finishFamilyEnd = memory.data(finishMoves, 16);
/** Sources and labels, 16 bytes each, for each move; the same for each symmetry. */
export const pairingTurns = memory.data(finishMoves * 32, 16);
export const pairingSymmetries = memory.data(8 * 32, 16);
export const pairingClasses = memory.data(0x10000 * 2, 16);
export const ownSymmetries = memory.data(classes, 16);
export const restNumbers = memory.data(classes * 16, 16);
export const pairing = memory.data(16, 16);

/** Two bits each: the distance modulo 3, or 3 where it is above nine. */
const pairingDistances = memory.data(classes * arrangements / 4, 16);
/** For four numbers below eight, three bits each: 12 × their rank, and above it which numbers are left. */
const firstRanks = memory.data(4096 * 4, 16);
/** The rank of the next two numbers among those left. */
const nextRanks = memory.data(256 * 64, 16);

/** The path under search, as entries of the phase's list of moves. */
export const path = memory.data(64, 16);

// Pairings ------------------------------------------------------------------------------------------------------------

// @ts-ignore: decorator
@inline
function step(state: v128, at: usize): v128 {
  return i8x16.swizzle(v128.load(at, 16), i8x16.swizzle(state, v128.load(at)));
}

/** 8 × class + the symmetry that leads to the class's representative. */
// @ts-ignore: decorator
@inline
function classOf(state: v128): u32 {
  let four = <u32>i32x4.extract_lane(state, 2);
  four = (four | (four >> 4)) & 0x00ff00ff;
  four = (four | (four >> 8)) & 0xffff;
  return load<u16>(pairingClasses + (four << 1));
}

// @ts-ignore: decorator
@inline
function arrangementOf(state: v128, pairingClass: u32): u32 {
  let rest = <u64>i64x2.extract_lane(i8x16.swizzle(v128.load(restNumbers + (pairingClass << 4)), state), 0);
  rest = (rest | (rest >> 5)) & 0x003f003f003f003f;
  rest = (rest | (rest >> 10)) & 0x00000fff00000fff;
  const first = load<u32>(firstRanks + ((<usize>rest & 0xfff) << 2));
  return (first & 0xffff) + load<u8>(nextRanks + ((first >> 16) << 6) + (<usize>(rest >> 32) & 63));
}

/** The number under which the distance of a pairing is kept. */
// @ts-ignore: decorator
@inline
function numberOf(state: v128): u32 {
  const found = classOf(state);
  return (found >> 3) * arrangements + arrangementOf(step(state, pairingSymmetries + ((found & 7) << 5)), found >> 3);
}

// @ts-ignore: decorator
@inline
function kept(number: u32): u32 {
  return (<u32>load<u8>(pairingDistances + (number >> 2)) >> ((number & 3) << 1)) & 3;
}

// @ts-ignore: decorator
@inline
function keep(number: u32, distance: u32): void {
  const at = pairingDistances + (number >> 2);
  store<u8>(at, load<u8>(at) ^ ((3 ^ (distance % 3)) << ((number & 3) << 1)));
}

function rankRests(): void {
  for (let key: u32 = 0; key < 4096; key++) {
    let left: u32 = 255;
    let rank: u32 = 0;
    for (let i: u32 = 0; i < 4; i++) {
      const value = (key >> (3 * i)) & 7;
      rank = rank * (8 - i) + popcnt(left & ((1 << value) - 1));
      left &= ~(1 << value);
    }
    store<u32>(firstRanks + (key << 2), (rank * 12) | (left << 16));
  }
  for (let left: u32 = 0; left < 256; left++) {
    for (let key: u32 = 0; key < 64; key++) {
      const value = key & 7;
      const next = key >> 3;
      const rank = popcnt(left & ((1 << value) - 1)) * 3 + popcnt(left & ~(1 << value) & ((1 << next) - 1));
      store<u8>(nextRanks + (left << 6) + key, rank);
    }
  }
}

/** An expanded pairing's neighbours: image, number, class and distance, 32 bytes each. */
const neighbours = memory.data(finishMoves * 32, 16);
let next: usize = 0;
let end: usize = 0;
let levelEnd: usize = 0;
let distance: u32 = 0;

export function prepare(): void {
  rankRests();
  memory.fill(pairingDistances, 255, classes * arrangements / 4);
  next = (__heap_base + 15) & ~15;
  if (next + 16 > <usize>memory.size() << 16) memory.grow(1);
  v128.store(next, v128.load(pairing));
  end = levelEnd = next + 16;
  distance = 1;
  keep(0, 0);
}

/**
 * Goes on filling the distances, breadth first from the paired cube, for `count` pairings; true while some are left.
 *
 * Only pairings of the last level are expanded, so the 28 million farther entries are never looked at. The work comes
 * in portions because an engine puts its optimized code to use only when a function is called anew.
 */
export function fill(count: i32): bool {
  for (; count > 0; count--, next += 16) {
    if (next == levelEnd) {
      if (++distance > 9) return false;
      levelEnd = end;
    }
    const state = v128.load(next);
    // All distances are asked for before the first is looked at: memory then answers many at a time.
    for (let move: u32 = 0; move < finishMoves; move++) {
      const turned = step(state, pairingTurns + (move << 5));
      const place = classOf(turned);
      const image = step(turned, pairingSymmetries + ((place & 7) << 5));
      const number = (place >> 3) * arrangements + arrangementOf(image, place >> 3);
      const at = neighbours + (move << 5);
      v128.store(at, image);
      store<u32>(at, number, 16);
      store<u32>(at, place >> 3, 20);
      store<u32>(at, kept(number), 24);
    }
    for (let at = neighbours; at < neighbours + finishMoves * 32; at += 32) {
      if (load<u32>(at, 24) != 3) continue;
      const number = load<u32>(at, 16);
      if (kept(number) != 3) continue;
      const image = v128.load(at);
      const pairingClass = load<u32>(at, 20);
      keep(number, distance);
      if (distance < 9) {
        if (end + 16 > <usize>memory.size() << 16) memory.grow(16);
        v128.store(end, image);
        end += 16;
      }
      for (let own = <u32>load<u8>(ownSymmetries + pairingClass) & ~1; own; own &= own - 1) {
        const twin = pairingClass * arrangements + arrangementOf(step(image, pairingSymmetries + (ctz(own) << 5)), pairingClass);
        if (kept(twin) == 3) keep(twin, distance);
      }
    }
  }
  return true;
}

// Phase 2 -------------------------------------------------------------------------------------------------------------

/** With this many moves left or more, a path goes on through a goal. */
let goalsOpenFrom: u32 = 0;

export function searchSplit(split: u32, bar: u32, length: u32, openFrom: u32): bool {
  goalsOpenFrom = openFrom;
  return splitFrom(split, bar, length, splitMoves, path, v128.load(wingPlaces), v128.load(wingPlaces, 16));
}

function splitFrom(split: u32, bar: u32, left: u32, previous: u32, at: usize, first: v128, second: v128): bool {
  if (split == 0 && load<u8>(splitDistances + bar) == 0 && left < goalsOpenFrom)
    return left == 0 && checkPhase2Edge(first, second) && found();
  const barred = load<u32>(splitBarred + (previous << 2));
  for (let move: u32 = 0; move < splitMoves; move++) {
    if ((barred >> move) & 1) {
      move = load<u8>(splitFamilyEnd + move);
      continue;
    }
    const nextSplit = <u32>load<u16>(splitTurns + ((split * splitMoves + move) << 1));
    const nextBar = <u32>load<u8>(barTurns + bar * splitMoves + move);
    const distance = <u32>load<u8>(splitDistances + nextSplit * bars + nextBar);
    if (distance >= left) {
      if (distance > left) move = load<u8>(splitFamilyEnd + move);
      continue;
    }
    store<u8>(at, move);
    const targets = wingTargets + (move << 5);
    if (splitFrom(nextSplit, nextBar, left - 1, move, at + 1, carried(first, targets), carried(second, targets))) return true;
  }
  return false;
}

// @ts-ignore: decorator
@inline
function carried(places: v128, targets: usize): v128 {
  const high = i8x16.sub(places, i8x16.splat(16));
  return v128.or(i8x16.swizzle(v128.load(targets), places), i8x16.swizzle(v128.load(targets, 16), high));
}

/** Every edge has one wing among the first twelve places, and an even number of edges have their second wing there. */
// @ts-ignore: decorator
@inline
function checkPhase2Edge(first: v128, second: v128): bool {
  const firstHigh = i8x16.bitmask(i8x16.gt_s(first, i8x16.splat(11))) & 0xfff;
  const secondHigh = i8x16.bitmask(i8x16.gt_s(second, i8x16.splat(11))) & 0xfff;
  return (firstHigh ^ secondHigh) == 0xfff && (popcnt(firstHigh) & 1) == 0;
}

// Phase 3 -------------------------------------------------------------------------------------------------------------

const far: u32 = 10;

/** The exact distance of `pairing`, found by walking home; 10 stands for all above nine. */
export function pairingDistance(): u32 {
  let state = v128.load(pairing);
  let number = numberOf(state);
  let value = kept(number);
  if (value == 3) return far;
  let distance: u32 = 0;
  while (number) {
    value = (value + 2) % 3;
    for (let move: u32 = 0; move < finishMoves; move++) {
      const turned = step(state, pairingTurns + (move << 5));
      number = numberOf(turned);
      if (kept(number) != value) continue;
      state = turned;
      break;
    }
    distance++;
  }
  return distance;
}

export function searchFinish(centers: u32, length: u32): bool {
  const distance = pairingDistance();
  return distance <= length && finishFrom(v128.load(pairing), centers, distance, length, finishMoves, path);
}

function finishFrom(state: v128, centers: u32, distance: u32, left: u32, previous: u32, at: usize): bool {
  if (left == 0) return true;
  const barred = load<u32>(finishBarred + (previous << 2));
  for (let move: u32 = 0; move < finishMoves; move++) {
    if ((barred >> move) & 1) {
      move = load<u8>(finishFamilyEnd + move);
      continue;
    }
    const nextCenters = <u32>load<u16>(finishTurns + ((centers * finishMoves + move) << 1));
    const centerDistance = <u32>load<u8>(finishDistances + nextCenters);
    if (centerDistance >= left) {
      if (centerDistance > left) move = load<u8>(finishFamilyEnd + move);
      continue;
    }
    const turned = step(state, pairingTurns + (move << 5));
    const value = kept(numberOf(turned));
    // A neighbour is one nearer, as far or one farther: the rest modulo 3 tells which.
    const nextDistance = value == 3 ? far : distance - 1 + ((value + 13 - distance) % 3);
    if (nextDistance >= left) {
      if (nextDistance > left) move = load<u8>(finishFamilyEnd + move);
      continue;
    }
    store<u8>(at, move);
    if (finishFrom(turned, nextCenters, nextDistance, left - 1, move, at + 1)) return true;
  }
  return false;
}
