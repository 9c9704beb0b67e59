/** What the engine's answers mean on the screen: the best view, and the order and grip of solutions. */

import { NONE, UNDECIDED } from '@tavrinel/cross-engine/core/lengths.ts';
import type { Solution } from '@tavrinel/cross-engine/core/search.ts';
import { countQtm } from '../../difficulty/scramble-lengths.ts';
import type { Enumeration } from './pool/cross-solver-pool.ts';
import { countSolutionMoves } from './solution-rotations.ts';
import { STAGE_VIEWS } from './stage-views.ts';

/** One for each view; absent until it is known. */
export type ViewValues = readonly (number | undefined)[];

export const noValues: ViewValues = STAGE_VIEWS.map(() => undefined);

export const shownViews = (colors: string): number[] =>
  STAGE_VIEWS.flatMap(({ color }, view) => (colors.includes(color) ? [view] : []));

/** The first of the shown views with the fewest moves. */
export const bestView = (values: ViewValues, colors: string): number | undefined =>
  shownViews(colors)
    .filter((view) => (values[view] ?? NONE) < UNDECIDED)
    .sort((a, b) => values[a]! - values[b]!)[0];

const ranked = (solution: Solution) => ({
  solution,
  moves: countSolutionMoves(solution.m),
  quarters: countQtm(solution.m),
});

/** Shows solutions as they are found, shortest first, a share of them at each frame so that thousands stall nothing. */
export class SolutionReveal {
  private found: ReturnType<typeof ranked>[] = [];
  private readonly seen = new Set<string>();
  private shortest = NONE;
  private revealed = 0;
  private final: Enumeration | undefined;
  private isFrameAsked = false;

  constructor(
    private readonly show: (enumeration: Enumeration) => void,
    private readonly isCurrent: () => boolean,
  ) {}

  add(solution: Solution, len: number): void {
    const key = `${solution.m}|${solution.c}`;
    if (this.seen.has(key)) return;
    this.seen.add(key);
    this.found.push(ranked(solution));
    this.shortest = Math.min(this.shortest, len);
    this.askForFrame();
  }

  finish(answer: Enumeration): void {
    this.final = answer;
    this.found = answer.sols.map(ranked);
    this.shortest = answer.len;
    this.revealMore();
  }

  private askForFrame(): void {
    if (this.isFrameAsked) return;
    this.isFrameAsked = true;
    requestAnimationFrame(() => {
      this.isFrameAsked = false;
      this.revealMore();
    });
  }

  private revealMore(): void {
    if (!this.isCurrent()) return;
    const total = this.found.length;
    this.revealed = Math.min(total, this.revealed + Math.ceil((total - this.revealed) / 16));
    this.found.sort((a, b) => a.moves - b.moves || a.quarters - b.quarters);
    const sols = this.found.slice(0, this.revealed).map(({ solution }) => solution);
    const isWhole = this.revealed === total;
    this.show({ len: this.shortest, ms: 0, ...(isWhole && this.final), sols });
    if (!isWhole) this.askForFrame();
  }
}
