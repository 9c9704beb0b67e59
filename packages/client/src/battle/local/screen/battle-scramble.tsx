/** The scramble that all players share, as moves and as a picture. */

import type { CSSProperties, ReactNode } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { isEvent333 } from '../../../catalogue/timer-events.ts';
import { scrambleGuidanceHint } from '../../../devices/cubes/guidance/guidance-hints.ts';
import { scramblePreviewAspect } from '../../../pictures/preview-grid.ts';
import { ScramblePreview } from '../../../pictures/scramble-preview.tsx';
import { rewriteRotationFree } from '../../../puzzles/notation/rotation-free.ts';
import { scrambleToFacelets } from '../../../puzzles/training/packed-cubie.ts';
import type { TimerFont } from '../../../records/settings/timer-settings.ts';
import { ScrambleStrip } from '../../../scramble/controls/scramble-strip.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import type { LocalBattlePlayer } from '../battle-state.ts';
import { battleWords } from './battle-words.ts';

/**
 * The font and its scale are passed through to the strip untouched, as the rest props named look.
 */
export interface BattleStripProps {
  player: LocalBattlePlayer;
  language: Language;
  font: TimerFont;
  fontScale: number;
  /** Of a connected smart cube. */
  facelets: string | undefined;
  hasFailed: boolean;
  onRetry: () => void;
  children: ReactNode;
}

/**
 * Compares the cube's facelets with the player's scramble and tells the strip what to show. The
 * loading status is handed over even when a scramble is there, so the strip decides whether it
 * appears.
 */
export function BattleStrip({ player, language, facelets, hasFailed, onRetry, children, ...look }: BattleStripProps) {
  const { scramble, event, timer } = player;
  // A running solve is left out, since its turns lead away from the scramble and would be judged
  // as mistakes in it.
  const isFollowed = facelets !== undefined && scramble !== '' && isEvent333(event) && timer.phase !== 'running';
  const hint = isFollowed ? scrambleGuidanceHint(scramble, facelets) : undefined;
  // Three states: undefined when no cube is followed, true when the scramble is reached, false
  // when it is not. Ready is shown for true. For false, the mismatch word appears only if there is
  // no hint to show the way.
  const match = isFollowed ? facelets === scrambleToFacelets(scramble) : undefined;
  const { retry, scrambleReady, scrambleMismatch } = screenCopy[language];
  const failure = { kind: 'error', message: battleWords.scrambleFailed[language], onRetry, retryLabel: retry } as const;
  // The rotation-free moves are for display only and give way to the plain scramble when the
  // rewrite yields nothing. Hint and match are worked out from the original scramble.
  return (
    <ScrambleStrip
      {...look}
      scramble={(isFollowed && rewriteRotationFree(scramble)) || scramble}
      {...{ hint, match }}
      status={hasFailed ? failure : { kind: 'loading', message: battleWords.generating[language] }}
      title={hasFailed ? retry : undefined}
    >
      {isFollowed && (
        <p className="battle-cube-word" role="status">
          {match ? scrambleReady : !hint && scrambleMismatch}
        </p>
      )}
      {children}
    </ScrambleStrip>
  );
}

export function BattlePreview(props: { player: LocalBattlePlayer; language: Language; prefer3D: boolean }) {
  const { event, scramble } = props.player;
  const visualization = props.prefer3D ? '3D' : '2D';
  // Depends on the visualization as well as the puzzle, and reaches the stylesheet as a custom
  // property. The cast is needed because CSSProperties does not know such names.
  const aspect = scramblePreviewAspect(event, scramble, visualization);
  return (
    <div className="battle-preview" style={{ '--aspect': aspect } as CSSProperties}>
      <ScramblePreview {...{ event, scramble, visualization }} ariaLabel={screenCopy[props.language].cubeState} fill />
    </div>
  );
}
