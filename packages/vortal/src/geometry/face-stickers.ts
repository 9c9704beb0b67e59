/** The stickers of the first face. Those of the others are turned copies, so only this one is ever cut. */
import { type Face, FaceTree } from './face.ts';
import { centroid, epsilon, type Quat } from './quat.ts';

/** The planes are taken in a fixed shuffle: it keeps the tree shallow, and the order of the stickers follows from it. */
export function cutIntoStickers(polygon: readonly Quat[], planes: readonly Quat[]): Face[] {
  const tree = new FaceTree(polygon);
  const waiting = [...planes];
  for (let done = 0, seed = 31; done < waiting.length; done++, seed = (seed * 1657 + 101) % 65536) {
    const drawn = done + Math.floor(((waiting.length - done) * seed) / 65536);
    tree.split(waiting[drawn]!);
    waiting[drawn] = waiting[done]!;
  }
  return tree.collect([], true);
}

/** The same stickers, those that the face's symmetry exchanges now starting at corresponding corners. */
export function withMatchingCorners(
  stickers: readonly Face[],
  polygon: readonly Quat[],
  group: readonly Quat[],
): Face[] {
  const middle = centroid(polygon);
  const symmetries = group.filter((rotation) => middle.rotatepoint(rotation).isNear(middle));
  const outwards = stickers
    .map((sticker, index) => {
      const center = sticker.centermass();
      return { sticker, index, center, distance: center.dist(middle) };
    })
    .sort((a, b) => a.distance - b.distance);
  const matched: Face[] = [];
  outwards.forEach(({ sticker, index, center, distance }, at) => {
    if (matched[index]) return;
    matched[index] = sticker;
    for (const rotation of symmetries) {
      const image = center.rotatepoint(rotation);
      for (let next = at + 1; next < outwards.length && outwards[next]!.distance - distance <= epsilon; next++) {
        const other = outwards[next]!;
        if (other.center.isNear(image)) matched[other.index] ??= sticker.rotate(rotation);
      }
    }
  });
  return matched;
}

export function shortestEdgeOf(stickers: readonly Face[]): number {
  let shortest = 1e99;
  for (const sticker of stickers) {
    for (let i = 0; i < sticker.length; i++) {
      shortest = Math.min(shortest, sticker.get(i).dist(sticker.get((i + 1) % sticker.length)));
    }
  }
  return shortest;
}
