/*
 * Ties the player selector to the root store, where the chosen mode and the open overlay live. It
 * is locked during an attempt or an active battle, so the screen can't change beneath a running
 * solve.
 */
import { isAttemptInactive } from '../../base/timer-phase.ts';
import { PlayersSelect } from '../../timer/surface/players-select.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';

/** `onLeave`: another mode than the present one is chosen. */
export function PlayersControl({ disabled = false, onLeave }: { disabled?: boolean; onLeave?: () => void }) {
  const { root, subjects } = useApp();
  const copy = useCopy();
  const isResting = isAttemptInactive(useTimerPhase());
  const isBattleActive = useRoot((state) => state.battleActive);
  const mode = useRoot((state) => state.playerMode);
  return (
    <PlayersSelect
      value={mode}
      modes={subjects.playerModes}
      ariaLabel={mode === 1 ? copy.onePlayer : mode === 'net' ? copy.battleOnlineTitle : copy.battleLocalTitle}
      playerLabel={copy.players}
      onlineLabel={copy.online}
      disabled={disabled || !isResting || isBattleActive}
      open={useRoot((state) => state.openOverlay === 'timer.players')}
      onOpenChange={(open) => setOverlayOpen(root, open, 'timer.players')}
      onChange={(playerMode) => {
        // Runs before the mode is stored, while the old screen is still mounted: going from 'net'
        // to 1 leaves the room first. Choosing the present mode again doesn't call it.
        if (playerMode !== mode) onLeave?.();
        root.setState({ playerMode });
      }}
    />
  );
}
