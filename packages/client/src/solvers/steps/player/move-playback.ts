/**
 * Where a player stands in its moves, and the clock that plays them.
 *
 * It works before the 3D code has arrived: a wish to play then waits for the puzzle.
 */
import { createStore } from 'zustand/vanilla';

export interface ReconPlayerHandle {
  jumpToMoveCount(count: number, play?: boolean): void;
  /** From the start, when at the end. */
  play(): void;
}

/** A puzzle on the screen. */
export interface PlayedPuzzle {
  /** Shows the first `count` moves done; false when it cannot. */
  applyPrefix(scramble: string, moves: readonly string[], count: number): boolean;
  /** Animates a move; false when it refuses. */
  pushMove(move: string): boolean;
}

const MOVE_MS = 520;

export class MovePlayback implements ReconPlayerHandle {
  readonly state = createStore(() => ({ step: 0, total: 0, playing: false }));
  private puzzle: PlayedPuzzle | undefined;
  private scramble = '';
  private moves: readonly string[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;

  setPuzzle(puzzle: PlayedPuzzle | undefined): void {
    this.puzzle = puzzle;
    const { step, playing } = this.state.getState();
    this.show(step);
    this.setPlaying(playing);
  }

  load(scramble: string, alg: string): void {
    this.scramble = scramble;
    this.moves = alg.match(/\S+/g) ?? [];
    const total = this.moves.length;
    const step = Math.min(this.state.getState().step, total);
    this.state.setState({ step, total });
    this.show(step);
  }

  jumpToMoveCount(count: number, play = false): void {
    this.show(Math.max(0, Math.min(count, this.moves.length)));
    this.setPlaying(play);
  }

  play(): void {
    if (this.isAtEnd) this.show(0);
    this.setPlaying(true);
  }

  readonly togglePlay = (): void => (this.state.getState().playing ? this.setPlaying(false) : this.play());

  private get isAtEnd(): boolean {
    return this.state.getState().step >= this.moves.length;
  }

  private show(step: number): void {
    if (this.puzzle?.applyPrefix(this.scramble, this.moves, step) ?? true) this.state.setState({ step });
  }

  private setPlaying(wanted: boolean): void {
    const playing = wanted && !this.isAtEnd;
    clearTimeout(this.timer);
    if (playing && this.puzzle) this.timer = setTimeout(() => this.tick(), MOVE_MS);
    this.state.setState({ playing });
  }

  private tick(): void {
    const { step } = this.state.getState();
    const isTaken = !this.isAtEnd && this.puzzle!.pushMove(this.moves[step]!);
    if (isTaken) this.state.setState({ step: step + 1 });
    this.setPlaying(isTaken);
  }
}
