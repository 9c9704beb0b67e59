/**
 * Distances over a coordinate of two parts, block × width + place, where a move carries whole blocks onto blocks.
 *
 * `createPrun` gives the same numbers. Walking block by block needs no move table over the whole coordinate and stays
 * in the processor's cache, which makes tables of a million entries several times quicker to fill.
 */

export interface BlockCoordinate {
  readonly blocks: number;
  readonly width: number;
  /** How many moves there are; the inverse of each is among them. */
  readonly moves: number;
  nextBlock(block: number, move: number): number;
  /** Where in the next block each place of this one arrives. */
  nextPlaces(block: number, move: number): Uint16Array;
}

const NO_WAY = 255;

/**
 * The moves from each index to the nearest goal; 255 where there is no way.
 *
 * With `deepest` the walk ends there and all the rest counts one move more. That is for coordinates of which many
 * values never occur: looking back from those, as the last layers are otherwise found, would be all in vain.
 */
export function blockDistances(coordinate: BlockCoordinate, goals: readonly number[], deepest?: number): Uint8Array {
  const { blocks, width, moves } = coordinate;
  const unreached = deepest === undefined ? NO_WAY : deepest + 1;
  const distances = new Uint8Array(blocks * width).fill(unreached);
  const places = new Uint16Array(width);
  /** By block: the last layer that has cells in it. The first layers lie in few blocks. */
  const latest = new Int16Array(blocks).fill(-1);
  for (const goal of goals) {
    distances[goal] = 0;
    latest[Math.floor(goal / width)] = 0;
  }

  let open = distances.length - goals.length;
  for (let depth = 0, layer = goals.length; layer > 0 && open > 0 && depth !== deepest; depth++) {
    const backward = deepest === undefined && 3 * layer > open;
    layer = 0;
    for (let block = 0; block < blocks; block++) {
      if (!backward && latest[block]! < depth) continue;
      const from = block * width;
      let count = collect(distances, from, backward ? unreached : depth, places);
      for (let move = 0; move < moves && count > 0; move++) {
        const nextBlock = coordinate.nextBlock(block, move);
        const to = nextBlock * width;
        const row = coordinate.nextPlaces(block, move);
        const reached = backward
          ? lookBack(distances, from, to, row, places, count, depth)
          : stepOn(distances, to, row, places, count, depth);
        layer += reached;
        if (backward) count -= reached;
        if (reached > 0) latest[backward ? block : nextBlock] = depth + 1;
      }
    }
    open -= layer;
  }
  return distances;
}

/** Lists the places of a block that hold this distance, and counts them. */
function collect(distances: Uint8Array, from: number, distance: number, places: Uint16Array): number {
  let count = 0;
  for (let place = 0; place < places.length; place++) if (distances[from + place] === distance) places[count++] = place;
  return count;
}

/** Marks what the listed places lead to; answers how much of it is new. No cell reached so far is beyond depth + 1. */
function stepOn(
  distances: Uint8Array,
  to: number,
  row: Uint16Array,
  places: Uint16Array,
  count: number,
  depth: number,
) {
  let reached = 0;
  for (let i = 0; i < count; i++) {
    const index = to + row[places[i]!]!;
    if (distances[index]! <= depth + 1) continue;
    distances[index] = depth + 1;
    reached++;
  }
  return reached;
}

/** Marks the listed places that lead into the last layer and takes them off the list; answers how many. */
function lookBack(
  distances: Uint8Array,
  from: number,
  to: number,
  row: Uint16Array,
  places: Uint16Array,
  count: number,
  depth: number,
) {
  let kept = 0;
  for (let i = 0; i < count; i++) {
    const place = places[i]!;
    if (distances[to + row[place]!] === depth) distances[from + place] = depth + 1;
    else places[kept++] = place;
  }
  return count - kept;
}
