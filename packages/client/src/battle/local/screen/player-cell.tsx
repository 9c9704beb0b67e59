/*
 * Draws one player's part of the battle around a TimingSurface: background, name, digits, average
 * and penalty buttons. It keeps no state: all it shows comes from its props, and a chosen penalty
 * goes back up through onPenalty. For the digits it hands TimerDigits the shared clock and a
 * function that gives the text for a moment, so the time can move without a new render of the
 * cell.
 */
import type { ReactNode } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { averageOfLast, formatSolveTime } from '../../../records/results/solve-results.ts';
import type { FontFields } from '../../../records/settings/timer-settings.ts';
import { TimerDigits } from '../../../timer/surface/timer-digits.tsx';
import { TimingSurface } from '../../../timer/surface/timing-surface.tsx';
import { playerTimerText } from '../../../timer/timer-readout.ts';
import { screenCopy } from '../../../ui/screen-words.ts';
import { PenaltyButtons } from '../../penalty-buttons.tsx';
import { type LocalBattleRound, solvesOfPlayer } from '../battle-rounds.ts';
import type { LocalBattleSettings } from '../battle-settings.ts';
import type { BattlePenalty, LocalBattlePlayer } from '../battle-state.ts';
import type { FrameClock } from './frame-clock.ts';

export interface LocalBattlePlayerCellProps {
  player: LocalBattlePlayer;
  settings: LocalBattleSettings;
  typography: FontFields;
  rounds: readonly LocalBattleRound[];
  language: Language;
  clock: FrameClock;
  isWinner: boolean;
  /** The hand that stopped may still be on the pad. */
  isResting: boolean;
  /**
   * Given only when the cell shows the scramble for itself; otherwise both are absent and their
   * slots stay empty.
   */
  strip?: ReactNode;
  preview?: ReactNode;
  onPenalty: (penalty: BattlePenalty) => void;
}

export function LocalBattlePlayerCell(props: LocalBattlePlayerCellProps) {
  const { player, settings, typography, language } = props;
  const { id, timer, penalty } = player;
  // Ids count from zero and names from one, so id 0 is shown as player 1.
  const name = screenCopy[language].battlePlayer(id + 1);
  const [color, image] = [settings.bgColors[id], settings.bgImages[id]];
  // Only this player's solves in the event now chosen enter the average, as times of different
  // events cannot be compared. Without an average the paragraph below is drawn empty.
  const solves = solvesOfPlayer(props.rounds, id).filter(({ event }) => event === player.event);
  const average = averageOfLast(solves, 5);
  // The running time is given the same precision as the finished one.
  const display = { ...settings, runningPrecision: settings.precision };
  // A DNF colours the digits only once the timer has stopped: 'stopped' with 'dnf' gives 'dnf',
  // while 'running' stays 'running' whatever the penalty says.
  const look = timer.phase === 'stopped' && penalty === 'dnf' ? 'dnf' : timer.phase;
  return (
    <div
      className="battle-cell"
      data-battle-player={id}
      data-winner={props.isWinner ? '' : undefined}
      data-resting={props.isResting ? '' : undefined}
    >
      {(color || image) && (
        <div className="battle-background" style={{ backgroundColor: color, opacity: settings.bgOpacity }}>
          {image && <img src={image} alt="" />}
        </div>
      )}
      <TimingSurface
        surfaceRef={null}
        layout="local"
        phase={timer.phase}
        interactive={player.scramble !== ''}
        ariaLabel={name}
        readoutLabel={<p className="battle-name">{name}</p>}
        colorClass={`${look} tf-${typography.timerFont}`}
        fontScale={typography.timerFontScale}
        digits={<TimerDigits driver={props.clock} textAt={(nowMs) => playerTimerText(player, nowMs, display)} />}
        scrambleSlot={props.strip}
      >
        <p className="battle-average">
          {average !== undefined && `ao5: ${formatSolveTime(average, settings.precision)}`}
        </p>
        <div className="battle-judging">
          {player.result && <PenaltyButtons value={penalty} language={language} onChange={props.onPenalty} />}
        </div>
        {props.preview}
      </TimingSurface>
    </div>
  );
}
