import { PuzzleTwister } from './puzzle-twister.ts';

/** For a notation that refuses what it can't read. Its words are not tried one by one: some mean nothing alone. */
export class StrictTwister<Move> extends PuzzleTwister<Move> {
  override skippedWord(): undefined {
    return undefined;
  }
}
