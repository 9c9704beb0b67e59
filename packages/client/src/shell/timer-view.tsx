/*
 * Draws the solo timer as one page: top bar, timing surface, a footer with the session's figures,
 * and the gesture wheel. Settings and state come in through `useRoot` selectors and the phase
 * through `useTimerPhase`. One ref ties the input to the surface: it goes to `useTimerInput` and
 * to the element that is timed on, and the ref that comes back goes to the wheel. Fullscreen hides
 * the footer but keeps it mounted.
 */
import { type CSSProperties, useMemo, useRef } from 'react';
import { GestureWheel } from '../timer/gesture-wheel.tsx';
import { ShellTopBar } from '../ui/shell-top-bar.tsx';
import { StatRail } from '../ui/stat-rail.tsx';
import { TimingSurface } from '../ui/timing-surface.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from './app-context.ts';
import { EventSelect } from './event-select.tsx';
import { activeEvent, activeSolves, languageOf, settingsOf } from './root-selectors.ts';
import { SettingsButton } from './settings-view.tsx';
import { SolveReadout, useReadoutClass } from './solve-readout.tsx';
import { SolveScramble } from './solve-scramble.tsx';
import { SolveSplits } from './solve-splits.tsx';
import { TimerMenu } from './timer-menu.tsx';
import { useTimerInput } from './use-timer-input.ts';

/** The timer of a single player: scramble, readout and the numbers of the session. */
export function TimerView() {
  const copy = useCopy();
  const surface = useRef<HTMLDivElement>(null);
  const phase = useTimerPhase();
  const fullscreen = useRoot((state) => state.fullscreen);
  const holdMs = useRoot((state) => settingsOf(state).holdMs);
  const fontScale = useRoot((state) => settingsOf(state).timerFontScale);
  const language = useRoot(languageOf);
  const colorClass = useReadoutClass();
  // On the first render `surface.current` is still null, since React fills it at commit. Whatever
  // listens on the element has to read the ref after that.
  const wheel = useTimerInput(surface);

  return (
    <>
      <ShellTopBar
        className={`timer-solo-topbar ${fullscreen ? 'timer-solo-topbar--fullscreen' : ''}`}
        controls={<EventSelect />}
        actions={
          <>
            <TimerMenu />
            <SettingsButton />
          </>
        }
      />
      <section
        className="timer-solo-main timer-workspace-main timer-view"
        data-stage-fullscreen={fullscreen}
        style={{ '--timer-hold': `${holdMs}ms` } as CSSProperties}
      >
        <h1 className="visually-hidden">{copy.timer}</h1>
        <TimingSurface
          surfaceRef={surface}
          phase={phase}
          layout="solo"
          interactive
          ariaLabel={copy.timer}
          colorClass={colorClass}
          fontScale={fontScale}
          digits={<SolveReadout />}
          scrambleSlot={<SolveScramble />}
        >
          <TimerPrompt />
          {phase === 'running' && <SolveSplits />}
        </TimingSurface>
        <footer className="timer-stage-footer surface-chrome" data-no-timer="" hidden={fullscreen}>
          <SessionRail />
        </footer>
      </section>
      <GestureWheel ref={wheel} isZh={language === 'zh'} />
    </>
  );
}

/** For screen readers: what pressing does now. */
function TimerPrompt() {
  const copy = useCopy();
  const phase = useTimerPhase();
  const timing = useRoot((state) => settingsOf(state).timingEnabled);
  // Phases left out here fall through to the text after `??`. An idle timer, for example, says
  // `holdToArm` when timing is on and `nextScramble` when it is off.
  const prompts: Partial<Record<typeof phase, string>> = {
    running: copy.tapToStop,
    holding: copy.keepHolding,
    ready: copy.releaseToStart,
  };
  return (
    <p className="visually-hidden" role="status">
      {prompts[phase] ?? (timing ? copy.holdToArm : copy.nextScramble)}
    </p>
  );
}

/**
 * Closed to presses during a run and while a mutation is busy, so the history cannot be opened
 * from here at those moments.
 */
function SessionRail() {
  const { commands, summarizer } = useApp();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  const solves = useRoot(activeSolves);
  const running = useTimerPhase() === 'running';
  const busy = useRoot((state) => state.mutationBusy);
  // A phase change redraws this rail, so the summary is memoised. It compares `solves` by
  // identity: a list changed in place would leave the old figures standing.
  const summary = useMemo(() => summarizer.summarize(solves, event), [summarizer, solves, event]);
  return (
    <StatRail
      summary={summary}
      language={language}
      disabled={running || busy}
      onClick={() => commands.navigateTo('history')}
    />
  );
}
