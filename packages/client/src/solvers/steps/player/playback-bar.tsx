/*
 * Draws the controls of a player and keeps no state of its own. The step, the total and whether it
 * plays come in as props, and a drag or a press goes out through a callback; the picture changes
 * when the owner passes new props. The bar hands its props on to the row of buttons, which fills
 * in missing labels itself and so can also stand alone.
 */
import { ChevronLeft, ChevronRight, Pause, Play, SkipBack, SkipForward } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import '../../../ui/controls/slider.css';
import './playback-bar.css';

export const playbackLabels = Object.freeze({
  en: {
    scrub: 'Scrub',
    skipStart: 'Skip to start',
    stepBack: 'Step back',
    play: 'Play',
    pause: 'Pause',
    stepForward: 'Step forward',
    skipEnd: 'Skip to end',
  },
  zh: {
    scrub: '进度',
    skipStart: '跳到开头',
    stepBack: '后退一步',
    play: '播放',
    pause: '暂停',
    stepForward: '前进一步',
    skipEnd: '跳到结尾',
  },
});

export type PlaybackLabels = typeof playbackLabels.en;

export interface PlaybackBarProps {
  step: number;
  total: number;
  playing: boolean;
  onScrub: (step: number) => void;
  onSkipStart: () => void;
  onStepBack: () => void;
  onTogglePlay: () => void;
  onStepForward: () => void;
  onSkipEnd: () => void;
  leading?: ReactNode;
  trailing?: ReactNode;
  /**
   * Labels left out are shown in English.
   */
  labels?: Partial<PlaybackLabels>;
  layout: 'compact' | 'wide';
}

/** A scrubber with the number of the move above it, and the buttons of a player. */
export function PlaybackBar(props: PlaybackBarProps) {
  const { step, total } = props;
  const labels = { ...playbackLabels.en, ...props.labels };
  // A range from 0 to 0 would make the played part 0 / 0, which is NaN. With no moves this gives 0
  // / 1 = 0; at step 4 of 8 it is 0.5.
  const max = Math.max(total, 1);
  return (
    <div className={`playback-bar playback-bar--${props.layout}`}>
      <div className="playback-scrubber" style={{ '--played': step / max } as CSSProperties}>
        <span className="playback-bubble" aria-hidden="true">
          {step}
        </span>
        <input
          type="range"
          min={0}
          max={max}
          value={step}
          disabled={total === 0}
          aria-label={labels.scrub}
          onChange={(event) => props.onScrub(event.target.valueAsNumber)}
        />
      </div>
      <PlaybackButtons {...props} />
    </div>
  );
}

export function PlaybackButtons(props: Omit<PlaybackBarProps, 'onScrub' | 'layout'>) {
  const { step, total, playing } = props;
  const labels = { ...playbackLabels.en, ...props.labels };
  // With a total of 0 both are true, so the skip and step buttons are all disabled, as is play by
  // its own check.
  const [atStart, atEnd] = [step <= 0, step >= total];
  return (
    <div className="playback-buttons">
      {props.leading}
      <IconButton label={labels.skipStart} icon={SkipBack} disabled={atStart} onClick={props.onSkipStart} />
      <IconButton label={labels.stepBack} icon={ChevronLeft} disabled={atStart} onClick={props.onStepBack} />
      <IconButton
        label={playing ? labels.pause : labels.play}
        icon={playing ? Pause : Play}
        disabled={total === 0}
        onClick={props.onTogglePlay}
      />
      <IconButton label={labels.stepForward} icon={ChevronRight} disabled={atEnd} onClick={props.onStepForward} />
      <IconButton label={labels.skipEnd} icon={SkipForward} disabled={atEnd} onClick={props.onSkipEnd} />
      {props.trailing}
    </div>
  );
}
