/** Random moves of the Square-1 and its relatives. */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import type { LibraryContext } from '../context.ts';

/** What a sequence's length counts: turns and slices, slices alone, or slices with only the top turning. */
type Metric = 'turns' | 'twists' | 'bandaged';

/** A turn of both layers, or a slice. */
type Move = readonly [top: number, bottom: number] | '/';

/** For each slot, top then bottom, 1 when a corner reaches from it into the next. */
const solved = [1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0];

export function registerSquare1Moves({ random, scrMgr }: LibraryContext): void {
  const { rn } = random;
  const { reg } = scrMgr;
  const amount = () => rn(12) - 5;

  reg('sq1h', (_type, length) => sq1_scramble(random, 'turns', length));
  reg('sq1t', (_type, length) => sq1_scramble(random, 'twists', length));
  reg('sq2', (_type, length = 0) => {
    let text = '';
    for (let made = 0; made < length; ) {
      const up = amount();
      const down = amount();
      if (up === 0 && down === 0) continue;
      text += `(${up},${down})/ `;
      made++;
    }
    return text;
  });
  reg('ssq1t', (_type, length) => ssq1t_scramble(random, length));
  reg('bsq', (_type, length) => sq1_scramble(random, 'bandaged', length));
}

function sq1_getseq({ rn }: RandomSource, metric: Metric, length: number): Move[] {
  let slots = solved;
  const moves: Move[] = [];
  for (let count = 0; count < length; ) {
    const x = rn(12) - 5;
    const y = metric === 'bandaged' ? 0 : rn(12) - 5;
    const size = Number(x !== 0) + Number(y !== 0);
    if (size === 0 && count > 0) continue;
    if (metric === 'turns' && count + size > length) continue;
    const turned = sq1_domove(slots, x, y);
    if (turned[5] || turned[11] || turned[17] || turned[23]) continue;
    slots = turned;
    if (size > 0) moves.push([x, y]);
    if (metric === 'turns') count += size;
    if (metric === 'turns' && count >= length) break;
    count++;
    moves.push('/');
    slots = [...slots.slice(0, 6), ...slots.slice(12, 18), ...slots.slice(6, 12), ...slots.slice(18)];
  }
  return moves;
}

function sq1_domove(slots: readonly number[], x: number, y: number): number[] {
  return slots.map((_, i) => (i < 12 ? slots[(i - x + 12) % 12]! : slots[12 + ((i - y) % 12)]!));
}

function sq1_scramble(random: RandomSource, metric: Metric, length = 0): string {
  return sq1_getseq(random, metric, length)
    .map((move) => (move === '/' ? '/' : ` (${move})`))
    .join('');
}

/** Two Square-1 sequences side by side: one for the outer layers, one for the inner. */
function ssq1t_scramble(random: RandomSource, length = 0): string {
  if (length < 1) throw new Error('a Super Square-1 scramble needs a length');
  const [outer, inner] = [0, 1].map(() => {
    const moves = sq1_getseq(random, 'twists', length);
    const turns = moves.filter((move) => move !== '/');
    return moves[0] === '/' ? [[0, 0] as const, ...turns] : turns;
  });
  return outer!.map(([top, bottom], i) => `(${top},${inner![i]![0]},${inner![i]![1]},${bottom})/ `).join('');
}
