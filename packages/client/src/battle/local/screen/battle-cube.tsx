/** The one smart cube that the players pass around. */

import { type ReactNode, useEffect } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { isEvent333 } from '../../../catalogue/timer-events.ts';
import { LabelledRow, SettingsSection } from '../../../settings/settings-rows.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import type { LocalBattlePlayer } from '../battle-state.ts';
import type { LocalBattle } from '../local-battle.ts';
import { battleWords as words } from './battle-words.ts';

export interface BattleCubeHandlers {
  onMove(move: string, atMs: number, facelets: string | undefined): void;
  onSolved(atMs: number): void;
}

export interface BattleCube {
  isConnected: boolean;
  /** None while there is no scramble to follow. */
  facelets: string | undefined;
  /** What connects one. */
  deviceControls: ReactNode;
  onSmartCubeHandlersChange: (handlers: BattleCubeHandlers | undefined) => void;
}

/** A solved cube stops its timer also while other input is blocked. */
export function useBattleCube(battle: LocalBattle, cube: BattleCube | undefined, blocked: boolean): void {
  const register = cube?.onSmartCubeHandlersChange;
  useEffect(() => {
    register?.({
      onMove: (_move, atMs, facelets) => blocked || battle.cubeTurned(atMs, facelets),
      onSolved: (atMs) => battle.cubeSolved(atMs),
    });
    return () => register?.(undefined);
  }, [battle, register, blocked]);

  // The turn that an armed timer waits for would not be heard, and the next touch would start it.
  const isHeard = cube?.isConnected === true && !blocked;
  useEffect(() => (isHeard ? () => battle.cancelPresses() : undefined), [battle, isHeard]);
}

export interface BattleCubeControlsProps {
  language: Language;
  holder: number;
  players: readonly LocalBattlePlayer[];
  onHolderChange: (playerId: number) => void;
  deviceControls: ReactNode;
}

export function BattleCubeControls({ language, holder, players, ...props }: BattleCubeControlsProps) {
  return (
    <SettingsSection title={words.smartCube[language]}>
      <LabelledRow label={words.passAround[language]}>{props.deviceControls}</LabelledRow>
      <LabelledRow label={words.nowUp[language]} hint={`${words.cubeHint[language]} ${words.passCube[language]}`}>
        <div className="toggle-set">
          {players.map(({ id, event, result }) => (
            <button
              key={id}
              type="button"
              aria-pressed={id === holder}
              disabled={!isEvent333(event) || result !== null}
              onClick={() => props.onHolderChange(id)}
            >
              {screenCopy[language].battlePlayer(id + 1)}
            </button>
          ))}
        </div>
      </LabelledRow>
    </SettingsSection>
  );
}
