/** The queue of moves of every puzzle but the NxN cube. It knows no geometry: the model says what a move turns. */
import { sharedTweener, type Tween, turnTiming } from '../motion/tweener.ts';
import type { ModelTwister } from '../sim-model.ts';
import { wordsOf } from './move-words.ts';
import { applyPivotAnims, type PivotAnim } from './pivot-anims.ts';
import type { PuzzleModel } from './puzzle-model.ts';

export class PuzzleTwister<Move> implements ModelTwister {
  readonly queue: Move[] = [];
  lastSetupCpuMs = 0;
  private activeTween: Tween | undefined;

  constructor(
    readonly cube: PuzzleModel<Move>,
    readonly parse: (text: string) => Move[],
  ) {}

  get length(): number {
    return this.queue.length;
  }

  get busy(): boolean {
    return this.activeTween !== undefined || this.queue.length > 0;
  }

  skippedWord(text: string): string | undefined {
    return wordsOf(text).find((word) => this.parse(word).length === 0);
  }

  /** A text that is refused leaves the puzzle as it was. */
  setup(text: string): void {
    this.setupMoves(this.parse(text), text);
  }

  async setupAsync(text: string): Promise<void> {
    this.setup(text);
  }

  setupMoves(moves: readonly Move[], text = ''): void {
    const startMs = performance.now();
    this.finish();
    this.cube.applyMovesInstant(moves);
    this.cube.history.clear();
    this.cube.history.init = text;
    this.lastSetupCpuMs = performance.now() - startMs;
    this.cube.announce();
  }

  push(text: string): void {
    this.pushMoves(this.parse(text));
  }

  pushMoves(moves: readonly Move[]): void {
    for (const move of moves) this.queue.push(move);
    this.startNext();
  }

  /** False when another move is under way; this one is then forgotten. */
  twist(move: Move, instant: boolean, finishCurrent: boolean): boolean {
    // A running move would put its pieces back where it had planned to leave them.
    if (instant || finishCurrent) this.finish();
    if (this.activeTween) return false;
    if (instant) this.cube.applyMoveInstant(move);
    else this.animate(move);
    return true;
  }

  finish(): void {
    const waiting = this.queue.splice(0);
    if (this.activeTween) sharedTweener.finish(this.activeTween);
    for (const move of waiting) this.cube.applyMoveInstant(move);
  }

  /** Drops what runs and waits, for a model that is thrown away. */
  abandon(): void {
    this.queue.length = 0;
    if (this.activeTween) sharedTweener.cancel(this.activeTween);
    this.activeTween = undefined;
  }

  undo(): void {
    this.shiftHistory(this.cube.history.moves, this.cube.history.redoStack);
  }

  redo(): void {
    this.shiftHistory(this.cube.history.redoStack, this.cube.history.moves);
  }

  protected beginAnims(move: Move): PivotAnim[] {
    return this.cube.beginMove(move);
  }

  protected showProgress(anims: readonly PivotAnim[], progress: number): void {
    applyPivotAnims(anims, progress);
  }

  /** The line break ends a comment in the setup. */
  protected replayText(init: string, moves: string): string {
    return `${init}\n${moves}`;
  }

  /** Those of the setup, then those of the history. */
  protected replayedMoves(): Move[] {
    const { init, moves } = this.cube.history;
    return this.parse(this.replayText(init, moves.join(' ')));
  }

  private shiftHistory(from: string[], to: string[]): void {
    this.finish();
    const text = from.pop();
    if (text === undefined) return;
    to.push(text);
    const { cube } = this;
    const moves = this.replayedMoves();
    cube.reset();
    for (const move of moves) cube.applyMoveSilent(move);
    cube.announce();
  }

  protected startNext(): void {
    const move = this.activeTween ? undefined : this.queue.shift();
    if (move !== undefined) this.animate(move);
  }

  protected animate(move: Move): void {
    const anims = this.beginAnims(move);
    this.activeTween = sharedTweener.tween(0, 1, Math.max(2, turnTiming.frames), (progress) => {
      this.showProgress(anims, progress);
      this.cube.dirty = true;
      if (progress < 1) return false;
      // Forgotten first: a listener that calls `finish` must not land the move a second time.
      this.activeTween = undefined;
      this.cube.finishMove(anims, move);
      this.startNext();
      return true;
    });
    this.cube.onAnimationStart?.();
  }
}
