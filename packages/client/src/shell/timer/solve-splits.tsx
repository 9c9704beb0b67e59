/*
 * Connects the stage and memo chips to the root state and passes their marks to `solving`. The
 * moment of a mark comes from the chip along with the call, so it is not taken again here.
 */
import { localizer } from '../../base/localized-text.ts';
import { StageSplitChips } from '../../timer/surface/stage-split-chips.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { hasMemoSplit, hasStageSplits, languageOf, settingsOf } from '../core/root-selectors.ts';

/** The splits of the run under way. */
export function SolveSplits() {
  const { solving } = useApp();
  return (
    <StageSplitChips
      state={useRoot((state) => state.stageMarkState)}
      multiStageActive={useRoot(hasStageSplits)}
      bldMemoActive={useRoot(hasMemoSplit)}
      precision={useRoot((state) => settingsOf(state).precision)}
      localize={localizer(useRoot(languageOf))}
      onMarkStage={(stage, atMs) => solving.markStage(stage, atMs)}
      onMarkMemo={(atMs) => solving.markMemo(atMs)}
    />
  );
}
