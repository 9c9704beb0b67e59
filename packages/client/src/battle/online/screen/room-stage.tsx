/*
 * Puts together the timing area of an online round: digits, scramble, preview picture and the
 * status handed in as children. Input on the surface goes to the battle through useRoomInput, and
 * the battle's driver feeds the digits through textAt. The seat supplies the event, the scramble
 * and the result, and the settings decide the look. The state of a connected cube adds a hint and
 * a match check while scrambling.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import type { TimerPhase } from '../../../base/timer-phase.ts';
import { isEvent333OrOh } from '../../../catalogue/timer-events.ts';
import { scrambleGuidanceHint } from '../../../devices/cubes/guidance/guidance-hints.ts';
import { scramblePreviewAspect } from '../../../pictures/preview-grid.ts';
import { ScramblePreview } from '../../../pictures/scramble-preview.tsx';
import { rewriteRotationFree } from '../../../puzzles/notation/rotation-free.ts';
import { formatScrambleForEvent } from '../../../puzzles/others/square1-state.ts';
import { scrambleToFacelets } from '../../../puzzles/training/packed-cubie.ts';
import type { TimerSettings } from '../../../records/settings/timer-settings.ts';
import { ScrambleStrip } from '../../../scramble/controls/scramble-strip.tsx';
import { TimerDigits } from '../../../timer/surface/timer-digits.tsx';
import { TimingSurface } from '../../../timer/surface/timing-surface.tsx';
import { displayedTimes, timerDisplayText } from '../../../timer/timer-readout.ts';
import { appCopy } from '../../../ui/app-words.ts';
import { battleWords } from '../../local/screen/battle-words.ts';
import type { OnlineBattle } from '../online-battle.ts';
import type { Seat } from '../seat.ts';
import { roomResultText } from './room-words.ts';
import { useRoomInput } from './use-room-input.ts';

export interface RoomStageProps {
  battle: OnlineBattle;
  seat: Seat;
  phase: TimerPhase;
  /**
   * Any number here replaces the timer text, 0 included; undefined means that no countdown is
   * running.
   */
  countdown: number | undefined;
  settings: TimerSettings;
  isCovered: boolean;
  /** Of a connected smart cube. */
  facelets: string | undefined;
  children: ReactNode;
}

export function RoomStage({ battle, seat, phase, countdown, settings, facelets, isCovered, children }: RoomStageProps) {
  const { event, scramble, result } = seat;
  const { language, hideTime, precision, runningPrecision, inspectionSec } = settings;
  const copy = appCopy[language];
  const surface = useRef<HTMLDivElement>(null);
  useRoomInput(battle, surface);
  // A control that kept the focus would take the next Space for itself.
  useEffect(() => {
    // Runs on mount and whenever isCovered changes. While the stage is covered the focus is left
    // where it is, so that whatever lies on top can keep it.
    if (!isCovered && document.activeElement instanceof HTMLElement) document.activeElement.blur();
  }, [isCovered]);

  // The countdown comes before everything else, and a result before the machine's reading, so that
  // a penalty chosen after the solve shows in the digits.
  function textAt(nowMs: number): string {
    if (countdown !== undefined) return String(countdown);
    if (result) return roomResultText(result, precision);
    // The machine is read on each call rather than during render, so the running time needs no new
    // render of the stage.
    const times = displayedTimes(battle.driver.machine, nowMs, inspectionSec);
    return timerDisplayText({
      ...times,
      hideTime,
      precision,
      runningPrecision,
      timingEnabled: true,
      lastPenalty: null,
    });
  }

  // An empty scramble means there is none yet, so there is nothing to compare the cube with.
  // Facelets are used for 3x3x3 events only.
  const hasCube = facelets !== undefined && scramble !== '' && isEvent333OrOh(event);
  // The state the cube should reach by scrambling. Once the timer runs or a result is in, it is
  // undefined, and the hint and the match check go away with it.
  const target = hasCube && phase !== 'running' && !result ? scrambleToFacelets(scramble) : undefined;
  const picture = settings.showCubePreview && scramble !== '' && (
    <ScramblePreview
      {...{ event, scramble }}
      visualization={settings.prefer3D ? '3D' : '2D'}
      ariaLabel={copy.cubeState}
      fill
    />
  );
  // The surface takes input only with a scramble and without a result. Beyond that one of three
  // must hold: the seat is gated, it starts freely, or the timer is running. The last keeps a
  // solve under way stoppable even if the other two turn false. A DNF takes the place of the phase
  // in the colour class.
  return (
    <div className="room-stage">
      <TimingSurface
        surfaceRef={surface}
        layout="net"
        phase={phase}
        interactive={scramble !== '' && !result && (seat.gate.gated || seat.startsFreely || phase === 'running')}
        ariaLabel={copy.timer}
        colorClass={`${result?.p === 'dnf' ? 'dnf' : phase} tf-${settings.timerFont}`}
        fontScale={settings.timerFontScale}
        digits={<TimerDigits driver={battle.driver} textAt={textAt} />}
        cornerSlot={picture}
        cornerAspect={scramblePreviewAspect(event, scramble, settings.prefer3D ? '3D' : '2D')}
        scrambleSlot={
          <ScrambleStrip
            scramble={formatScrambleForEvent(event, (hasCube && rewriteRotationFree(scramble)) || scramble)}
            hint={target && facelets ? scrambleGuidanceHint(scramble, facelets) : undefined}
            match={target ? facelets === target : undefined}
            status={{ kind: 'loading', message: battleWords.generating[language] }}
            font={settings.scrambleFont}
            fontScale={settings.scrambleFontScale}
          />
        }
      />
      <div className="room-status">{children}</div>
    </div>
  );
}
