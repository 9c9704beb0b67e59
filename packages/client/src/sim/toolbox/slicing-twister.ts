import type { Direction } from './move-words.ts';
import type { PivotAnim } from './pivot-anims.ts';
import type { PuzzleModel } from './puzzle-model.ts';
import { PuzzleTwister } from './puzzle-twister.ts';

type SlicedModel<Move> = PuzzleModel<Move> & {
  readonly state: { readonly sliceSolved: boolean };
  beginMove(move: Move, direction: Direction): PivotAnim[];
};

/** For the Square-1 and its kin. Slices swing back and forth, as they do in the hand, unless told which way. */
export abstract class SlicingTwister<Move> extends PuzzleTwister<Move> {
  private direction: Direction | undefined;

  constructor(
    private readonly sliced: SlicedModel<Move>,
    parse: (text: string) => Move[],
  ) {
    super(sliced, parse);
  }

  protected abstract allows(move: Move): boolean;

  /** Also false for a move that the puzzle can't make. */
  override twist(move: Move, instant: boolean, finishCurrent: boolean, direction?: Direction): boolean {
    if (instant || finishCurrent) this.finish();
    if (!this.allows(move)) return false;
    this.direction = direction;
    const isTaken = super.twist(move, instant, finishCurrent);
    this.direction = undefined;
    return isTaken;
  }

  protected override beginAnims(move: Move): PivotAnim[] {
    return this.sliced.beginMove(move, this.direction ?? (this.sliced.state.sliceSolved ? -1 : 1));
  }
}
