import { type ReactNode, useEffect } from 'react';
import { useMedia } from '../../../ui/use-media.ts';
import type { BattleLayoutKind } from '../battle-settings.ts';

export interface BattleLayoutProps {
  playerCount: number;
  layout: BattleLayoutKind;
  flipTopRow: boolean;
  toolbar: ReactNode;
  cell: (playerId: number, isAlone: boolean) => ReactNode;
  /** The scramble of two players who sit side by side. */
  shared: ReactNode;
}

/** Two players sit side by side at a screen that lies on its side, and face to face at an upright one. */
export function useAutoBattleLayout(playerCount: number, setLayout: (layout: BattleLayoutKind) => void): void {
  const isLandscape = useMedia('(orientation: landscape)');
  useEffect(() => {
    if (playerCount === 2) setLayout(isLandscape ? 'side' : 'versus');
  }, [playerCount, isLandscape, setLayout]);
}

function seats(playerCount: number, layout: BattleLayoutKind): { top: number[]; bottom: number[] } {
  if (playerCount === 2 && layout === 'versus') return { top: [1], bottom: [0] };
  return { top: [2, 3].filter((id) => id < playerCount), bottom: [0, 1] };
}

/** A row of players at either end of the screen, and the toolbar between them. */
export function BattleLayout({ playerCount, layout, flipTopRow, toolbar, cell, shared }: BattleLayoutProps) {
  const { top, bottom } = seats(playerCount, layout);
  const row = (ids: number[], isFlipped: boolean) => (
    <div className="battle-row" data-flipped={isFlipped ? '' : undefined}>
      {ids.length > 1 && (
        <div className="battle-shared" data-no-timer="">
          {shared}
        </div>
      )}
      <div className="battle-cells">{ids.map((id) => cell(id, ids.length === 1))}</div>
    </div>
  );
  return (
    <>
      {top.length > 0 && row(top, flipTopRow)}
      {toolbar}
      {row(bottom, false)}
    </>
  );
}
