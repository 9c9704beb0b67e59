/*
 * Shows the solver body once its module is there, a spinner until then, and a message with a retry
 * button when the import fails. The body's props come in as a type only, which keeps its module
 * out of the static imports.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { appCopy } from '../../../ui/app-words.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { Spinner } from '../../../ui/controls/spinner.tsx';
import type { TimerSolverBodyProps } from '../timer-solver-body.tsx';
import { frameTexts } from './frame-texts.ts';

/** The solver's code arrives when it is first shown; if it does not, that can be tried again. */
export function LazySolverBody(props: TimerSolverBodyProps) {
  const { language } = props;
  const [Body, setBody] = useState<ComponentType<TimerSolverBodyProps>>();
  const [hasFailed, setFailed] = useState(false);
  // A failure sets the flag and this effect stops at it; the retry button clears the flag, which
  // runs the effect and its import again.
  useEffect(() => {
    if (hasFailed) return;
    // The component goes to setBody inside a function, because React would call a bare one as a
    // state updater.
    import('../timer-solver-body.tsx').then(
      ({ TimerSolverBody }) => setBody(() => TimerSolverBody),
      () => setFailed(true),
    );
  }, [hasFailed]);
  if (Body) return <Body {...props} />;
  return hasFailed ? (
    <p className="solver-waiting" role="alert">
      {frameTexts.failed[language]}
      <Button tone="quiet" onClick={() => setFailed(false)}>
        {appCopy[language].retry}
      </Button>
    </p>
  ) : (
    <p className="solver-waiting">
      <Spinner size={16} label={frameTexts.loading[language]} />
    </p>
  );
}
