/**
 * The inner loops of the cross solver. They know nothing of cubes: a table is a grid of 4-bit depths whose row and
 * column are each moved by a table of 18 turns, and the TypeScript side says which pieces those stand for.
 *
 * Tables are filled one layer a call: engines swap in optimised code between calls, never during one.
 */
export { fillLayer } from './kernel/fill';
export { PAIR_CELLS, ROWS_AT_ONCE, reachPairs, settlePairs, startPairs } from './kernel/fill-pairs';
export { CEILINGS, FOLLOWERS, PATH, PROBES, STEPS, search, setBudget, setMoves } from './kernel/search';

/** Memory that is never given back: tables live as long as their worker. */
export function reserve(bytes: i32): usize {
  return heap.alloc(bytes);
}
