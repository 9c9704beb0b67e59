/** Plays a recorded solve at its own pace. The cube's attitude, the cursor and the counter are drawn without React. */
import { type ReactNode, useContext, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { Language } from '../../base/localized-text.ts';
import { eventCubeOrder, type TimerEventId } from '../../catalogue/timer-events.ts';
import { ScramblePreview } from '../../pictures/scramble-preview.tsx';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import { SimCubeView } from '../../sim/view/sim-cube-view.tsx';
import { PlaybackButtons } from '../../solvers/steps/player/playback-bar.tsx';
import { BoolToggle as SharedToggle } from '../../ui/controls/bool-toggle.tsx';
import type { EmittedRotation, ReconLine } from '../analysis/analysis-results.ts';
import { decodeGyroTrack } from '../recording/gyro-track.ts';
import { ReconHostContext } from '../report/recon-host.ts';
import { secondsText } from '../report/report-formats.ts';
import { sensedScramble } from '../sensed-scramble.ts';
import { ReplayClock, timeOfPosition } from './replay-clock.ts';
import { replayOrientation } from './replay-orientation.ts';
import { StepTimeline, type StepTimelineHandle } from './step-timeline.tsx';
import './recon-playback.css';

const words = {
  caption: { en: 'replay', zh: '回放' },
  speed: { en: 'Speed', zh: '速度' },
  gyro: { en: 'Gyro', zh: '陀螺仪' },
  cube: { en: '3D replay of this solve', zh: '这把的三维回放' },
  toStart: { en: 'To start', zh: '回到开头' },
  back: { en: 'Step back', zh: '上一步' },
  play: { en: 'Play', zh: '播放' },
  pause: { en: 'Pause', zh: '暂停' },
  again: { en: 'Replay', zh: '重播' },
  forward: { en: 'Step forward', zh: '下一步' },
  toEnd: { en: 'To end', zh: '到结尾' },
};

const PLAYBACK_SPEEDS = [0.5, 1, 2];
/**
 * Turns ms into the cube view's ticks, 60 to the second: 500 ms is 30 ticks.
 */
const TICKS_A_MS = 60 / 1000;
const LONGEST_WAIT_FOR_TEXT_MS = 300;

export interface ReconPlaybackProps {
  event: TimerEventId;
  scramble: string;
  moves: readonly MoveRecord[];
  totalMs: number;
  lines: readonly ReconLine[];
  rotations: readonly EmittedRotation[] | undefined;
  gyro: string | undefined;
  deviceModel: string | undefined;
  viewRotation: string;
  language: Language;
  /** The analysis is on its way. */
  isAnalyzing?: boolean;
  /**
   * Draws what stands beside the player. It is called anew with each render, so it follows the
   * position, and its two functions can be passed on alone because the clock defines them as bound
   * arrow fields.
   */
  side?: ((replay: { position: number } & Pick<ReplayClock, 'seek' | 'playFrom'>) => ReactNode) | undefined;
}

/**
 * Joins the clock to React. Only its `state` is subscribed to here, so a render comes with a move,
 * a jump, or a change of speed or play, and not with every frame.
 */
function useReplayClock(moves: readonly MoveRecord[]) {
  // Another list of moves makes another clock, which stands at the start, paused and at speed 1.
  const clock = useMemo(() => new ReplayClock(moves), [moves]);
  const state = useStore(clock.state);
  useEffect(() => {
    if (!state.playing) return;
    let before = performance.now();
    // The next frame is asked for before the clock advances. Advancing past the last move stops
    // the play, and the cleanup then has the id of the waiting frame to cancel; in the other order
    // it could hold a spent id, and the loop would go on.
    let frame = requestAnimationFrame(function tick() {
      const now = performance.now();
      frame = requestAnimationFrame(tick);
      // Wall time goes in unscaled, since the clock applies the speed itself: 16 ms at speed 2
      // moves the replay by 32 ms.
      clock.advance(now - before);
      before = now;
    });
    return () => cancelAnimationFrame(frame);
  }, [clock, state.playing]);
  return { clock, ...state };
}

/**
 * Two paths lead from the clock to the screen. Its `state` renders the component, which gives the
 * cube its list of moves; its `time` goes past React into refs for the attitude, the playhead and
 * the counter. Anything that must change with every frame belongs on the second path.
 */
export function ReconPlayback(props: ReconPlaybackProps) {
  const { event, scramble, moves, totalMs, rotations, gyro, deviceModel, viewRotation } = props;
  // A host may bring its own toggle; without one the shared control is used.
  const { localize, BoolToggle = SharedToggle } = useContext(ReconHostContext);
  const { clock, position, playing, speed, jumped } = useReplayClock(moves);
  const [followsGyro, setFollowsGyro] = useState(false);
  // A missing or faulty track decodes to no samples, and then the gyro toggle is not offered.
  const samples = useMemo(() => decodeGyroTrack(gyro), [gyro]);
  // A new result makes the layout effect below run again, so the memo keeps ordinary renders from
  // resubscribing.
  const orientation = useMemo(
    () => replayOrientation({ samples, followsGyro, moves, rotations, viewRotation, deviceModel }),
    [samples, followsGyro, moves, rotations, viewRotation, deviceModel],
  );

  const attitude = useRef<Quaternion>(undefined);
  const counter = useRef<HTMLParagraphElement>(null);
  const timeline = useRef<StepTimelineHandle>(null);
  // Draws the present time once before the browser paints, because the counter is rendered empty
  // and a subscription tells only of later changes. The function that `subscribe` returns is the
  // cleanup, so an old clock stops drawing when the moves change.
  useLayoutEffect(() => {
    function show(ms: number): void {
      attitude.current = orientation.at(ms);
      timeline.current?.setPlayhead(ms);
      if (counter.current) counter.current.textContent = `${secondsText(ms)} / ${secondsText(totalMs)}`;
    }
    show(clock.time.getState());
    return clock.time.subscribe(show);
  }, [clock, orientation, totalMs]);

  // Only events on a cube of order 3 get the animated cube. The others are drawn as a picture of
  // the scramble and the moves so far, joined into one text.
  const isSimCube = eventCubeOrder(event) === 3;
  const start = isSimCube ? sensedScramble(scramble) : scramble.trim();
  // The cube gets the whole sequence each time, the scramble and then the moves made: at position
  // 2, the start and the first two moves. The filter drops a start without text, which would
  // otherwise stand in the list as a move.
  const played = [start, ...moves.slice(0, position).map(({ m }) => m)].filter(Boolean);
  // A turn may last until the next move is due, or until the end of the solve after the last one.
  // With moves at 100 and 400 ms, position 1 leaves 300 ms: 18 ticks at speed 1 and 9 at speed 2.
  // Moves at the same time leave 0, which is why the duration is held to at least one tick.
  const untilNextMs = (moves[position]?.ts ?? totalMs) - timeOfPosition(moves, position);
  return (
    <div className="recon-playback">
      <div className="recon-playback-player">
        <div className="recon-playback-top">
          <small>{localize(words.caption)}</small>
          {samples.length > 0 && (
            <BoolToggle label={localize(words.gyro)} value={followsGyro} onChange={setFollowsGyro} />
          )}
          <fieldset className="toggle-set" aria-label={localize(words.speed)}>
            {PLAYBACK_SPEEDS.map((factor) => (
              <button
                key={factor}
                type="button"
                aria-pressed={factor === speed}
                onClick={() => clock.state.setState({ speed: factor })}
              >
                {`${factor}x`}
              </button>
            ))}
          </fieldset>
        </div>
        <CubeArea givesWay={props.isAnalyzing}>
          {isSimCube ? (
            <SimCubeView
              className="recon-playback-cube"
              language={props.language}
              ariaLabel={localize(words.cube)}
              moves={played}
              pose={orientation.pose}
              quatRef={attitude}
              sensorBasis={orientation.sensorBasis}
              animate={!jumped}
              moveDurationTicks={Math.max(1, (untilNextMs * TICKS_A_MS) / speed)}
            />
          ) : (
            <ScramblePreview event={event} scramble={played.join(' ')} size={20} visualization="3D" />
          )}
        </CubeArea>
        <p ref={counter} className="recon-playback-counter" />
        <StepTimeline
          ref={timeline}
          moves={moves}
          totalMs={totalMs}
          lines={props.lines}
          showLabels
          currentIdx={position}
          onSeek={clock.seek}
        />
        <PlaybackButtons
          step={position}
          total={moves.length}
          playing={playing}
          labels={{
            skipStart: localize(words.toStart),
            stepBack: localize(words.back),
            play: localize(position < moves.length ? words.play : words.again),
            pause: localize(words.pause),
            stepForward: localize(words.forward),
            skipEnd: localize(words.toEnd),
          }}
          onSkipStart={() => clock.seek(0)}
          onStepBack={() => clock.step(-1)}
          onTogglePlay={() => clock.togglePlay()}
          onStepForward={() => clock.step(1)}
          onSkipEnd={() => clock.seek(moves.length)}
        />
      </div>
      {props.side?.({ position, seek: clock.seek, playFrom: clock.playFrom })}
    </div>
  );
}

/**
 * Empty until it comes near the screen: a report that is never scrolled to its cube loads no 3D. Building the cube holds
 * the page for longer than a warm analysis takes, so it gives way to that for a moment.
 */
function CubeArea({ givesWay, children }: { givesWay: boolean | undefined; children: ReactNode }) {
  const area = useRef<HTMLDivElement>(null);
  // Where the browser has no observer, the cube counts as near from the start, or it would never
  // be drawn.
  const [wasNear, setNear] = useState(typeof IntersectionObserver === 'undefined');
  useEffect(() => {
    const box = area.current;
    // Once near, it stays so: the effect stops here on its next run, and scrolling away does not
    // take the cube down again.
    if (wasNear || !box) return;
    const watch = new IntersectionObserver((seen) => setNear(seen.some(({ isIntersecting }) => isIntersecting)), {
      rootMargin: '300px',
    });
    // When the analysis ends, `givesWay` changes and the effect runs again with no wait, so 300 ms
    // is the most the analysis can hold the cube back, not a fixed delay.
    const wait = setTimeout(() => watch.observe(box), givesWay ? LONGEST_WAIT_FOR_TEXT_MS : 0);
    return () => {
      // The timer goes first with the observer, so that no late call starts watching on an
      // observer that was already disconnected.
      clearTimeout(wait);
      watch.disconnect();
    };
  }, [wasNear, givesWay]);
  // The box is there even while empty, since the observer needs an element to watch.
  return (
    <div ref={area} className="recon-playback-area">
      {wasNear && children}
    </div>
  );
}
