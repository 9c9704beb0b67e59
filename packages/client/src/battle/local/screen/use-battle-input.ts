/*
 * Turns pointer and key events of the window into calls on BattleHands, each with a finger, a
 * player and a moment. A pointer finds its player through the nearest cell, a key through its
 * place among the assigned keys. The press and its release must name the finger alike: by
 * pointerId, or by the key's code.
 */
import { useEffect } from 'react';
import { momentOf } from '../../../timer/stop-guard.ts';
import { isNoTimerTarget } from '../../../timer/surface/no-timer-target.ts';
import type { BattleHands } from '../battle-hands.ts';
import { battleKeyIndex } from '../battle-keys.ts';
import type { LocalBattle } from '../local-battle.ts';

/** Fingers on the players' cells, and their keys. Each press is timed by its own event, however late that is heard. */
export function useBattleInput(battle: LocalBattle, hands: BattleHands, blocked: boolean): void {
  useEffect(() => {
    if (blocked) return;
    /** Controls keep their presses, but nothing stands between a player and the stop, and its bounces hit none. */
    function press(event: Event, finger: number | string, playerId: number): void {
      const atMs = momentOf(event);
      const isForHand = hands.isRunning(playerId) || hands.isOfStop(playerId, atMs);
      if (isNoTimerTarget(event.target) && !isForHand) return;
      event.preventDefault();
      hands.down(finger, playerId, atMs);
    }
    function pointerDown(event: PointerEvent): void {
      const cell = event.target instanceof Element && event.target.closest<HTMLElement>('[data-battle-player]');
      // Button 0 is a touch or the main mouse button, so a right click is no press.
      if (cell && event.button === 0) press(event, event.pointerId, Number(cell.dataset.battlePlayer));
    }
    function keyDown(event: KeyboardEvent): void {
      const { keys, battle: state } = battle.view.getState();
      // Keys past the number of players are cut off: with two players, the third key belongs to
      // nobody.
      const playerId = battleKeyIndex(keys.slice(0, state.playerCount), event.key);
      if (playerId === undefined) return;
      // Ctrl or Cmd with a player's key is left to the browser, except while that player's time
      // runs: then it must stop it.
      const isShortcut = (event.ctrlKey || event.metaKey) && !hands.isRunning(playerId);
      // A held key repeats its keydown, and only the first counts. The code is preferred to the
      // key because Shift can change the key between press and release.
      if (!event.repeat && !isShortcut) press(event, event.code || event.key, playerId);
    }
    function keyUp(event: KeyboardEvent): void {
      if (hands.up(event.code || event.key, momentOf(event))) event.preventDefault();
    }

    const listening = new AbortController();
    const { signal } = listening;
    window.addEventListener('pointerdown', pointerDown, { signal });
    window.addEventListener('pointerup', (event) => hands.up(event.pointerId, momentOf(event)), { signal });
    window.addEventListener('pointercancel', (event) => hands.up(event.pointerId, momentOf(event), true), { signal });
    window.addEventListener('keydown', keyDown, { signal });
    window.addEventListener('keyup', keyUp, { signal });
    // Once the window has lost the focus, a keyup may go elsewhere, so hands that are still down
    // are called off.
    window.addEventListener('blur', () => hands.cancelAll(), { signal });
    return () => {
      listening.abort();
      hands.cancelAll();
    };
  }, [battle, hands, blocked]);
}
