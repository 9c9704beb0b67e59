/** Random moves on cubes where some turns are blocked or move the frame of the notation. */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { cubeSuffixes } from './random-move-tables.ts';

/** A 4x4x4 with one fixed centre on U: an inner slice is named from the side where that centre is not. */
export function yj4x4({ rn }: RandomSource, length = 0): string {
  const axes = ['UD', 'RLr', 'FBf'];
  let text = '';
  /** The fixed centre: front right, front left, back left, back right. */
  let centre = 0;
  let axis = -1;
  const used = new Set<number>();
  for (let made = 0; made < length; ) {
    const group = rn(3);
    const place = rn(axes[group]!.length);
    if (group !== axis) {
      axis = group;
      used.clear();
    }
    if (used.has(place)) continue;
    used.add(place);
    const turn = rn(3);
    let move = axes[group]![place]!;
    if (move === 'r' && (centre === 0 || centre === 3)) move = 'l';
    if (move === 'f' && centre < 2) move = 'b';
    if (move === 'U') centre = (centre + turn + 1) % 4;
    text += `${move}${cubeSuffixes[turn]} `;
    made++;
  }
  return text;
}

/** Cells of each face of the Bicube: eight round it, then its centre. */
const bicubeFaces = {
  U: [0, 1, 2, 5, 8, 7, 6, 3, 4],
  F: [6, 7, 8, 13, 20, 19, 18, 11, 12],
  L: [0, 3, 6, 11, 18, 17, 16, 9, 10],
  R: [8, 5, 2, 15, 22, 21, 20, 13, 14],
} as const;
/** Cells of one number are glued together. */
const bicubeSolved = [1, 1, 2, 3, 3, 2, 4, 4, 0, 5, 6, 7, 8, 9, 10, 10, 5, 6, 7, 8, 9, 11, 11];

/** The Bicube: a face turns only when no block reaches out of it. */
export function bicube({ rn }: RandomSource, length = 0): string {
  const faces = Object.values(bicubeFaces);
  const cells = [...bicubeSolved];
  const canTurn = (face: readonly number[]) => {
    const blocks = new Set(face.map((cell) => cells[cell]));
    return blocks.size === 5 && blocks.has(0);
  };
  const moves: { face: number; amount: number }[] = [];
  while (moves.length < length) {
    const turnable = faces.map(canTurn);
    let face: number;
    do face = rn(4);
    while (!turnable[face]);
    const amount = rn(3) + 1;
    const ring = faces[face]!.slice(0, 8);
    const before = ring.map((cell) => cells[cell]!);
    ring.forEach((_, place) => {
      cells[ring[(place + 2 * amount) % 8]!] = before[place]!;
    });
    const last = moves.at(-1);
    if (last?.face !== face) {
      moves.push({ face, amount });
      continue;
    }
    last.amount = (last.amount + amount) % 4;
    if (last.amount === 0) moves.pop();
  }
  return moves.map(({ face, amount }) => `${'UFLR'[face]}${cubeSuffixes[amount - 1]} `).join('');
}
