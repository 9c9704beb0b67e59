import type { ReactNode } from 'react';
import { useIsWideScreen } from '../../ui/use-media.ts';
import { ShellTopBar, type ShellTopBarProps } from './shell-top-bar.tsx';
import { TimerStageLayout, type TimerStageLayoutProps } from './timer-stage-layout.tsx';
import { TimingSurface, type TimingSurfaceProps } from './timing-surface.tsx';

export interface SoloTimerLayoutProps {
  /** For screen readers. */
  title?: string;
  topbar: ShellTopBarProps;
  stage: Omit<TimerStageLayoutProps, 'children'>;
  timing: Omit<TimingSurfaceProps, 'layout'>;
  /** In the top bar, or on a wide screen in a rail of the stage. */
  solver?: ReactNode;
  afterTiming?: ReactNode;
  hints?: ReactNode;
  /** A wide screen has the recap beside the timer instead. */
  narrowRecap?: ReactNode;
  history?: ReactNode;
  /** A `ToolModalHost`, as an element, so that dialogs need not load with the timer. */
  tools?: ReactNode;
}

/** Where everything stands on the timer screen of a single player. */
export function SoloTimerLayout(props: SoloTimerLayoutProps) {
  const { title, topbar, stage, timing, solver, afterTiming, hints } = props;
  const isWide = useIsWideScreen();
  const barClass = `timer-solo-topbar ${stage.fullscreen ? 'timer-solo-topbar--fullscreen' : ''}`;
  return (
    <>
      <ShellTopBar
        {...topbar}
        className={`${barClass} ${topbar.className ?? ''}`}
        controls={
          <>
            {topbar.controls}
            {!isWide && solver}
          </>
        }
      />
      <TimerStageLayout
        {...stage}
        className={`timer-solo-main timer-workspace-main timer-solver-stage ${stage.className ?? ''}`}
      >
        {title && <h1 className="visually-hidden">{title}</h1>}
        <TimingSurface {...timing} layout="solo" />
        {!isWide && props.narrowRecap}
        {(afterTiming || hints) && (
          <div className="timer-after surface-chrome" hidden={stage.fullscreen}>
            {afterTiming}
            {hints}
          </div>
        )}
        {isWide && solver && !stage.fullscreen && (
          <div className="shell-rail timer-solver-rail" data-no-timer="">
            {solver}
          </div>
        )}
      </TimerStageLayout>
      {props.history}
      {props.tools}
    </>
  );
}
