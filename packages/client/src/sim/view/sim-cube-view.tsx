/** A 3x3x3 in 3D that follows a list of moves, and a smart cube's sensor. The engine is fetched when it is first shown. */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { CubeAttitude } from './cube-attitude.ts';
import type { CubeViewer, CubeViewerSettings } from './cube-viewer.ts';
import './sim-cube-view.css';

export interface SimCubeViewProps extends CubeViewerSettings {
  moves: readonly string[];
  /** Rotations shown after the moves. */
  pose?: string | undefined;
  /** A change calibrates: to the reference if there is one, else to how the cube lies then. */
  calibrateToken?: number | undefined;
  /**
   * Used at mount and whenever `calibrateToken` changes; a new reference alone changes nothing.
   */
  calibrationReference?: Quaternion | null | undefined;
  /** The name of a stickering or of a stage mask. */
  stickering?: string | undefined;
  stickeringOrientation?: string | undefined;
  language?: Language | undefined;
  ariaLabel?: string | undefined;
  className?: string | undefined;
  onReady?: (() => void) | undefined;
}

const words = {
  label: { en: 'Live 3D smart-cube state', zh: '智能魔方实时三维状态' },
  failed: { en: 'Could not load the 3D view.', zh: '三维视图加载失败。' },
  retry: { en: 'Retry', zh: '重试' },
};

/**
 * Shows either the cube or a message with a retry button. A failure unmounts `MountedCube`, so a
 * retry starts over with a new attitude and a new viewer.
 */
export function SimCubeView(props: SimCubeViewProps) {
  const { language = 'en', className = 'timer-live-cube-3d' } = props;
  const localize = localizer(language);
  const [hasFailed, setFailed] = useState(false);
  if (!hasFailed) {
    const label = props.ariaLabel ?? localize(words.label);
    return (
      <MountedCube
        {...props}
        className={`sim-cube-view ${className}`}
        ariaLabel={label}
        onFailure={() => setFailed(true)}
      />
    );
  }
  return (
    <div className={`sim-cube-view ${className}`}>
      <p role="status">{localize(words.failed)}</p>
      <Button className="live-cube-calibrate" onClick={() => setFailed(false)}>
        {localize(words.retry)}
      </Button>
    </div>
  );
}

function MountedCube(props: SimCubeViewProps & { onFailure(): void }) {
  const {
    allowViewDrag = false,
    view = 'iso',
    pose = '',
    stickering = '',
    stickeringOrientation = '',
    calibrateToken = 0,
  } = props;
  // Joined to a string, so that a new array with the same moves doesn't run the effect below
  // again.
  const turns = props.moves.join(' ');
  const host = useRef<HTMLDivElement>(null);
  const latest = useRef(props);
  // Runs after every render and before the plain effects, which therefore read current props. The
  // viewer reads them through this ref on each frame without being rebuilt. When `quat` is
  // missing, the last one is carried over.
  useLayoutEffect(() => {
    latest.current = { ...props, quat: props.quat ?? latest.current.quat };
  });
  // Kept apart from the viewer: when a change of `allowViewDrag` builds a new one, the reference
  // and the smoothing survive.
  const [attitude] = useState(() => new CubeAttitude(props.calibrationReference ?? undefined));
  const [viewer, setViewer] = useState<CubeViewer>();
  // Made once, so the effects that depend on it don't rerun. `onFailure` is a new function on each
  // render and is therefore looked up when needed.
  const [fail] = useState(() => (error: unknown) => {
    console.warn('[sim] 3D view failed', error);
    latest.current.onFailure();
  });

  // The viewer reads `allowViewDrag` only while it is being built, so a change needs a new one.
  useEffect(() => {
    let mounted: CubeViewer | undefined;
    let isWanted = true;
    import('./cube-viewer.ts')
      .then(({ CubeViewer }) => {
        // The import may settle after the cleanup, when mounting would leave a viewer that nobody
        // disposes of.
        if (!isWanted || !host.current) return;
        mounted = new CubeViewer(host.current, () => ({ ...latest.current, allowViewDrag }), attitude);
        setViewer(mounted);
        latest.current.onReady?.();
      })
      .catch((error) => isWanted && fail(error));
    return () => {
      isWanted = false;
      // The effects below skip an undefined viewer, so none of them calls one that is disposed of.
      // Once a new one is set, they all run again and bring it up to date.
      setViewer(undefined);
      mounted?.dispose();
    };
  }, [allowViewDrag, attitude, fail]);

  useEffect(() => viewer?.showView(view), [viewer, view]);

  useEffect(() => {
    try {
      // The turns and the pose go in together, as the viewer plans one step from what it showed
      // last to this pair.
      viewer?.showMoves({ turns, pose });
    } catch (error) {
      fail(error);
    }
  }, [viewer, turns, pose, fail]);

  useEffect(() => {
    // Masks may arrive late. Aborting on a change keeps an earlier choice from replacing a later
    // one, and silences its errors.
    const interest = new AbortController();
    viewer
      ?.showStickering(stickering, stickeringOrientation, interest.signal)
      .catch((error) => interest.signal.aborted || fail(error));
    return () => interest.abort();
  }, [viewer, stickering, stickeringOrientation, fail]);

  // Holds the token last seen, so mounting doesn't calibrate: going from 0 to 1 does, while a
  // rerun with the same token does nothing.
  const calibratedAt = useRef(calibrateToken);
  useEffect(() => {
    if (calibratedAt.current !== calibrateToken) attitude.calibrate(latest.current.calibrationReference ?? undefined);
    calibratedAt.current = calibrateToken;
  }, [attitude, calibrateToken]);

  return (
    <div
      ref={host}
      role="img"
      aria-label={props.ariaLabel}
      className={props.className}
      data-no-timer={allowViewDrag ? 'until-held' : undefined}
    />
  );
}
