/** A puzzle in 3D that plays moves on a scramble. The 3D code is fetched when the first is shown. */
import { Pause, Play } from 'lucide-react';
import { type ReactNode, type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { Language } from '../../../base/localized-text.ts';
import type { StickeringMaskFn } from '../../../sim/masks/facelet-codes.ts';
import { appCopy } from '../../../ui/app-words.ts';
import { Button, IconButton } from '../../../ui/controls/buttons.tsx';
import { MovePlayback, type ReconPlayerHandle } from './move-playback.ts';
import { PlaybackBar, type PlaybackLabels, playbackLabels } from './playback-bar.tsx';
import type { PuzzleLook, ReconStage } from './recon-stage.ts';
import './recon-player.css';

/**
 * Of the look, `order` must be given; the rest has defaults in `lookOf`.
 */
export interface NxnReconPlayerProps extends Partial<Omit<PuzzleLook, 'masks'>> {
  scramble: string;
  alg: string;
  order: PuzzleLook['order'];
  /**
   * Counts only while `stickeringMasks` is missing or empty.
   */
  stickering?: string;
  stickeringOrientation?: string;
  /** In place of the one stickering; each sticker shows as plainly as any of them has it. */
  stickeringMasks?: PuzzleLook['masks'];
  /** In place of all masks. The same function at every drawing. */
  stickeringOverride?: StickeringMaskFn;
  playerRef?: Ref<ReconPlayerHandle>;
  /** As large as its parent, with the controls in one line. */
  fillPane?: boolean;
  /** Leaves one button over the puzzle. */
  hideControls?: boolean;
  fullscreenButton?: ReactNode;
  leadingControls?: ReactNode;
  trailingControls?: ReactNode;
  controlLabels?: Partial<PlaybackLabels>;
  ariaLabel?: string;
  language?: Language;
}

const texts = {
  scrub: { en: 'Scrub solution', zh: '解法进度' },
  failed: { en: 'Could not load the 3D view.', zh: '三维视图加载失败。' },
};

/**
 * Fills in the defaults, so that a prop left out and one set to its default give the same look,
 * and so the same text below.
 */
function lookOf(props: NxnReconPlayerProps): PuzzleLook {
  const { order, mirror = false, backView = true, anchorAtEnd = false, transparent = false } = props;
  const { stickering: name = '', stickeringOrientation: orientation = '', stickeringMasks } = props;
  // An empty list counts as none given. The one mask made here may have an empty name, which
  // `paint` drops.
  const masks = stickeringMasks?.length ? stickeringMasks : [{ name, orientation }];
  return { order, mirror, backView, anchorAtEnd, transparent, masks };
}

export function NxnReconPlayer(props: NxnReconPlayerProps) {
  const { scramble, alg, stickeringOverride, fillPane = false, hideControls, ariaLabel, language = 'en' } = props;
  // One playback lasts as long as the component. It keeps the step and the wish to play while
  // stages are replaced or fail to load.
  const [playback] = useState(() => new MovePlayback());
  const { step, total, playing } = useStore(playback.state);
  // The parent gets the playback itself, so it can ask for play before a stage is mounted.
  useImperativeHandle(props.playerRef, () => playback, [playback]);
  // A layout effect runs before the passive ones, so the moves are in place when a stage is handed
  // over below or a parent's effect asks to play.
  useLayoutEffect(() => playback.load(scramble, alg), [playback, scramble, alg]);

  const host = useRef<HTMLDivElement>(null);
  const [hasFailed, setFailed] = useState(false);
  // `lookOf` makes a new object at each render. As text, equal looks are equal dependencies, and
  // the stage is rebuilt only when a value differs.
  const lookText = JSON.stringify(lookOf(props));
  useEffect(() => {
    // The message has taken the place of the host element. Retry clears the flag, which is a
    // dependency, so the effect runs again with the host back.
    if (hasFailed) return;
    const look: PuzzleLook = JSON.parse(lookText);
    let stage: ReconStage | undefined;
    let isWanted = true;
    import('./recon-stage.ts')
      .then(async ({ preparePuzzle, mountReconStage }) => {
        await preparePuzzle(look);
        // The look may have changed, or the player gone, during the waits. The cleanup has then
        // run already, and a stage mounted now would never be disposed.
        if (!isWanted || !host.current) return;
        stage = mountReconStage(host.current, look, stickeringOverride);
        // Shows the current step on the new stage and starts the clock if play was asked for
        // meanwhile.
        playback.setPuzzle(stage);
      })
      .catch((error) => {
        console.warn('[solvers] 3D view failed:', error);
        if (isWanted) setFailed(true);
      });
    return () => {
      isWanted = false;
      // Comes before the disposal: it clears the timer, so that no tick pushes a move to a
      // disposed stage. `playing` keeps its value, and the next stage plays on.
      playback.setPuzzle(undefined);
      stage?.dispose();
    };
  }, [playback, lookText, stickeringOverride, hasFailed]);

  if (hasFailed) {
    return (
      <p className="recon-player-failed" role="alert">
        {texts.failed[language]}
        <Button tone="quiet" onClick={() => setFailed(false)}>
          {appCopy[language].retry}
        </Button>
      </p>
    );
  }

  const labels = { ...playbackLabels[language], scrub: texts.scrub[language], ...props.controlLabels };
  // Without its second argument the jump also pauses. It clamps the count, so -1 from a step back
  // at the start becomes 0.
  const seek = (to: number) => playback.jumpToMoveCount(to);
  return (
    <div className={`recon-player ${fillPane ? 'recon-player--fill' : ''}`} data-no-timer="" data-no-swipe="">
      <div ref={host} className="recon-player-stage" {...(ariaLabel && { role: 'img', 'aria-label': ariaLabel })} />
      {hideControls ? (
        total > 0 && (
          <IconButton
            className="icon-button recon-player-overlay"
            label={playing ? labels.pause : labels.play}
            icon={playing ? Pause : Play}
            onClick={playback.togglePlay}
          />
        )
      ) : (
        <PlaybackBar
          {...{ step, total, playing, labels }}
          layout={fillPane ? 'wide' : 'compact'}
          onScrub={seek}
          onSkipStart={() => seek(0)}
          onStepBack={() => seek(step - 1)}
          onTogglePlay={playback.togglePlay}
          onStepForward={() => seek(step + 1)}
          onSkipEnd={() => seek(total)}
          leading={
            <>
              {props.fullscreenButton}
              {props.leadingControls}
            </>
          }
          trailing={props.trailingControls}
        />
      )}
    </div>
  );
}
