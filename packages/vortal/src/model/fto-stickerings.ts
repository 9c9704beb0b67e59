/** The stickerings of the FTO and the baby FTO: six stages, each dimming what the one before has solved. */
import { type Assignment, type StickeredPuzzle, stickeringOf, unsupportedStickering } from './cube-like-stickerings.ts';
import { type PieceSelection, StickeringManager } from './puzzle-stickering.ts';
import type { StickeringMask } from './stickering-mask.ts';

/** The pieces that are solved after each of the first five stages. */
function solvedAfterStages(manager: StickeringManager): PieceSelection[] {
  // `moves` returns one selection for each move, in the order asked, which is what the cast to
  // four elements relies on.
  const [U, F, BL, BR] = manager.moves(['U', 'F', 'BL', 'BR']) as [
    PieceSelection,
    PieceSelection,
    PieceSelection,
    PieceSelection,
  ];
  const without = (selection: PieceSelection, others: PieceSelection[]) =>
    manager.and([selection, manager.not(manager.or(others))]);
  // Keeps the pieces that no pair has in common: a piece moved by F alone stays, one moved by both
  // F and BL drops out.
  const outside = (pairs: PieceSelection[][]) => manager.not(manager.or(pairs.map((pair) => manager.and(pair))));
  const lastPairs = [
    [F, BL],
    [F, BR],
    [BL, BR],
  ];
  const second = without(U, [F]);
  return [
    without(U, [F, BL, BR]),
    second,
    manager.or([second, without(F, [U, BL, BR])]),
    outside([[U, F], ...lastPairs]),
    outside(lastPairs),
  ];
}

/**
 * The index of a name here selects the entry of `solvedAfterStages`, so both must keep the same
 * order.
 */
const stages = ['fc', 'f2t', 'sc', 'l2c', 'lbt', 'l3t'].map((stage) => `experimental-fto-${stage}`);

export async function ftoStickeringMask(puzzleLoader: StickeredPuzzle, stickering: string): Promise<StickeringMask> {
  const kpuzzle = await puzzleLoader.kpuzzle();
  const manager = new StickeringManager(kpuzzle);
  const stage = stages.indexOf(stickering);
  const assignments: Assignment[] = [];
  if (stage !== -1) {
    const solved = solvedAfterStages(manager);
    // Both ends run off the array on purpose. The first stage reads index -1 and has nothing to
    // dim, and the sixth reads index 5 of five entries and has nothing to ignore. For `f2t`, at
    // index 1, pieces outside `solved[1]` are ignored, those in `solved[0]` are dimmed, and the
    // rest of `solved[1]` gets no assignment.
    const [before, after] = [solved[stage - 1], solved[stage]];
    if (after) assignments.push([manager.not(after), 'Ignored']);
    if (before) assignments.push([before, 'Dim']);
  } else if (stickering !== 'full') {
    assignments.push(...unsupportedStickering(puzzleLoader, stickering, manager));
  }
  return stickeringOf(kpuzzle, assignments).toStickeringMask();
}
