/** How many moves the stage needs on each colour, and how far the search has come. */
import { NONE, UNDECIDED } from '@tavrinel/cross-engine/core/lengths.ts';
import type { CSSProperties } from 'react';
import { DEFAULT_FACE_COLORS } from '../../../base/cube-colors.ts';
import { FACE_TEXT_COLORS } from '../../../sim/define.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { Spinner } from '../../../ui/controls/spinner.tsx';
import { formatElapsed } from '../search-times.ts';
import { bestView, shownViews } from '../stage-answers.ts';
import { stagesOf } from '../stage-methods.ts';
import { stageTexts, viewDescription } from '../stage-texts.ts';
import { STAGE_VIEWS } from '../stage-views.ts';
import type { StagePanelProps } from './panel-props.ts';
import { useSeconds } from './use-seconds.ts';

/**
 * The two special lengths become signs; any other number, 0 included, is shown as it is.
 */
const valueText = (value: number) => (value === UNDECIDED ? '⋯' : value === NONE ? '-' : value);

/**
 * One button for each view that the chosen colours leave, pressed when it is the selected one. A
 * press goes to the solver, which decides what follows.
 */
export function ViewButtons({ solver, state, language }: StagePanelProps) {
  const { values, colors } = state;
  const texts = stageTexts[language];
  const shown = shownViews(colors);
  // Stays undefined until every shown view has a value, so the mark for the best does not wander
  // while answers come in. Views that tie with the best are all marked.
  const best = shown.every((view) => values[view] !== undefined) ? bestView(values, colors) : undefined;
  return (
    <div className="stage-views">
      {shown.map((view) => {
        const { face } = STAGE_VIEWS[view]!;
        const value = values[view];
        // When all views are being solved, every button still without a value spins; when
        // solutions are being listed, only the selected one does. A known value is shown in
        // preference to the spinner.
        const isComing = state.isSolvingAll || (state.isListing && view === state.view);
        return (
          <button
            key={face}
            type="button"
            className="stage-view"
            title={viewDescription(face, stagesOf(state.method)[state.stage]!, language) + texts.clickToSolve}
            aria-pressed={view === state.view}
            data-empty={value === undefined}
            style={{ '--face': DEFAULT_FACE_COLORS[face], '--on-face': FACE_TEXT_COLORS[face] } as CSSProperties}
            onClick={() => solver.pressView(view)}
          >
            <b>{value !== undefined ? valueText(value) : isComing ? <Spinner label={texts.solving} /> : '·'}</b>
            {best !== undefined && value === values[best] && <small>{texts.best}</small>}
          </button>
        );
      })}
    </div>
  );
}

/**
 * Mounted while a search runs, so the seconds start with it. Going straight from solving all views
 * to listing keeps it mounted, and the count runs on.
 */
export function SearchProgress({ solver, state, language }: StagePanelProps) {
  const texts = stageTexts[language];
  const seconds = useSeconds();
  // Only undefined counts as open: a view found undecided or without a solution is finished too.
  // With four such answers the text begins with 4/6.
  const known = state.values.filter((value) => value !== undefined).length;
  return (
    <p className="stage-progress">
      <span aria-live="polite">{state.isSolvingAll && `${known}/6 ${texts.faces}`}</span>
      <span>{formatElapsed(seconds)}</span>
      <Button tone="quiet" onClick={() => solver.stop()}>
        {texts.stop}
      </Button>
    </p>
  );
}
