/*
 * Lays out the solo timer from pieces that each read their own part of the state. Most of them are
 * elements made once at module level; `TimerView` itself reads just what the layout needs and
 * passes these elements on. Other subjects add their parts through named places, either as `Place`
 * elements or as `usePlace` values. The surface ref joins the layout to `useTimerInput`, whose own
 * ref drives the gesture wheel.
 */
import { type CSSProperties, type ReactNode, useMemo, useRef } from 'react';
import { StatRail } from '../../stats/stat-rail.tsx';
import { GestureWheel } from '../../timer/surface/gesture-wheel.tsx';
import { SoloTimerLayout } from '../../timer/surface/solo-timer-layout.tsx';
import { PlayersControl } from '../battle/players-control.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { Boundary, Place, usePlace } from '../core/places.tsx';
import { activeEvent, activeSolves, languageOf, settingsOf } from '../core/root-selectors.ts';
import { TimerMenu } from '../menu/timer-menu.tsx';
import { EventSelect } from '../scramble/event-select.tsx';
import { useScrambleCorner } from '../scramble/scramble-corner.tsx';
import { SolveScramble } from '../scramble/solve-scramble.tsx';
import { SourcePanel, SourceSelect } from '../scramble/source-controls.tsx';
import { SettingsButton } from '../settings/settings-button.tsx';
import { SolveReadout, useReadoutClass } from './solve-readout.tsx';
import { SolveSplits } from './solve-splits.tsx';
import { useTimerInput } from './use-timer-input.ts';

/**
 * Gives a piece a `Boundary` to itself, so that neighbours do not share one.
 */
const guarded = (piece: ReactNode) => <Boundary>{piece}</Boundary>;

// Made once, so that a press draws none of them again: each follows its own slice of the state.
const controls = (
  <>
    {guarded(<PlayersControl />)}
    <Place name="topBarStart" />
    {guarded(<EventSelect />)}
    {guarded(<SourceSelect />)}
    <Place name="topBar" />
  </>
);
const actions = (
  <>
    {guarded(<TimerMenu />)}
    <SettingsButton />
  </>
);
const source = (
  <>
    <Place name="sourcePanel" />
    {guarded(<SourcePanel />)}
  </>
);
const strip = guarded(<SolveScramble />);
const digits = guarded(<SolveReadout />);
/**
 * This runs while the module loads, before the line that declares `SessionRail`. That works
 * because function declarations are hoisted; as a `const` arrow it would throw here.
 */
const statistics = guarded(<SessionRail />);

/** The timer of a single player: scramble, readout and the numbers of the session. */
export function TimerView() {
  const copy = useCopy();
  const timingSurfaceRef = useRef<HTMLDivElement>(null);
  // A phase change redraws this component, yet React skips the module-level elements, as it is
  // handed the very same objects again.
  const phase = useTimerPhase();
  const fullscreen = useRoot((state) => state.fullscreen);
  const holdMs = useRoot((state) => settingsOf(state).holdMs);
  const fontScale = useRoot((state) => settingsOf(state).timerFontScale);
  const language = useRoot(languageOf);
  const { queue } = useApp();
  // The answer comes from the queue, not from the state passed in, so it is as fresh as the last
  // time the selector ran.
  const interactive = useRoot(() => queue.canStartTimer);
  const colorClass = useReadoutClass();
  const wheel = useTimerInput(timingSurfaceRef);
  // Spread into `timing` after `scrambleSlot`, so an entry of the same name in it would win over
  // those above. `children` comes later and cannot be replaced by it.
  const corner = useScrambleCorner();

  // The `usePlace` calls inside this markup are hooks. They have to run on every render in the
  // same order, so none may move behind a condition.
  return (
    <>
      <SoloTimerLayout
        title={copy.timer}
        topbar={{ controls, actions }}
        solver={usePlace('solver')}
        afterTiming={usePlace('afterTiming')}
        hints={usePlace('hints')}
        narrowRecap={usePlace('recap')}
        stage={{
          className: 'mobile-timer-stage timer-view',
          style: { '--timer-hold': `${holdMs}ms` } as CSSProperties,
          fullscreen,
          source,
          statistics,
          devices: usePlace('devices'),
        }}
        timing={{
          surfaceRef: timingSurfaceRef,
          phase,
          interactive,
          ariaLabel: copy.timer,
          colorClass,
          fontScale,
          digits,
          digitsCorner: usePlace('besideDigits'),
          scrambleSlot: strip,
          ...corner,
          children: (
            <>
              <TimerPrompt />
              <Place name="underDigits" />
              {phase === 'running' && guarded(<SolveSplits />)}
            </>
          ),
        }}
      />
      <GestureWheel ref={wheel} isZh={language === 'zh'} />
    </>
  );
}

/** For screen readers: what pressing does now. */
function TimerPrompt() {
  const copy = useCopy();
  const phase = useTimerPhase();
  const timing = useRoot((state) => settingsOf(state).timingEnabled);
  // Covers the phases in which a press or release has a meaning of its own. The others, such as
  // `inspecting` or `stopped`, get the general text, chosen by whether timing is on.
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
 * Its ref is the element that the key listener compares with the focus, which lets the shortcuts
 * work while this rail, though pressable, has the focus.
 */
function SessionRail() {
  const { commands, summarizer, handles } = useApp();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  const solves = useRoot(activeSolves);
  const running = useTimerPhase() === 'running';
  const busy = useRoot((state) => state.mutationBusy);
  // Runs again when the list, the event or the summarizer is another one, not on the redraws that
  // a phase change brings.
  const summary = useMemo(() => summarizer.summarize(solves, event), [summarizer, solves, event]);
  return (
    <StatRail
      ref={handles.statRailRef}
      summary={summary}
      language={language}
      disabled={running || busy}
      onClick={() => commands.navigateTo('history')}
    />
  );
}
