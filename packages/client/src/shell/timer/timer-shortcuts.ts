/** Keys that drive the timer or give a command, wherever on the page the focus is. */
import { effectiveKeymap, type KeyDecision, keyUpDecision } from '../../records/settings/key-bindings.ts';
import { keyDownDecision } from '../../timer/timer-keys.ts';
import type { AppServices } from '../app-services.ts';
import { isTimerCovered, shortcutBlockMode } from '../core/layers.ts';
import { activeSolves, hasMemoSplit, hasStageSplits, settingsOf } from '../core/root-selectors.ts';

/**
 * A target that is no HTMLElement, such as the window, gives false for all three flags. `closest`
 * also looks at ancestors, so text inside a button counts as the button.
 */
function classify(target: EventTarget | null, statRail: HTMLElement | null) {
  const element = target instanceof HTMLElement ? target : undefined;
  return {
    textEntry: element?.matches('input, textarea') === true || element?.isContentEditable === true,
    select: element?.matches('select') === true,
    // The row of figures has the focus whenever the history was closed, and the last solve's keys are to work then.
    noTimerRegion: element !== statRail && element?.closest('button, a, [data-no-timer]') != null,
  };
}

/**
 * Returns the function that ends the listening. State and settings are read anew at each key, so a
 * changed keymap needs no new listeners.
 */
export function listenForKeys(services: AppServices): () => void {
  const { root, timerDriver, commands, solving, handles } = services;

  function carryOut(event: KeyboardEvent, { command, preventDefault, blurActiveElement }: KeyDecision): void {
    if (preventDefault) event.preventDefault();
    // The focus is dropped before the command runs, so a command that moves the focus has the last
    // word.
    if (blurActiveElement && document.activeElement instanceof HTMLElement) document.activeElement.blur();
    // Presses and marks carry the event's own time stamp, not the time of handling: a handler that
    // runs 200 ms late must not add 200 ms to a solve. Ids without a branch here go to `commands`,
    // and those it does not have are dropped.
    if (command.id === 'press-down') timerDriver.pressDown(event.timeStamp);
    else if (command.id === 'press-up') timerDriver.pressUp(event.timeStamp);
    else if (command.id === 'reset') timerDriver.reset();
    else if (command.id === 'mark-stage') solving.markStage(command.stage, event.timeStamp);
    else if (command.id === 'mark-bld-memo') solving.markMemo(event.timeStamp);
    else if (command.id === 'open-solve') commands.openSolve(command.offsetFromLast);
    else if (commands.has(command.id)) commands.run(command.id);
  }

  function keyDown(event: KeyboardEvent): void {
    const state = root.getState();
    const settings = settingsOf(state);
    // One snapshot of the root state serves the whole decision, but the phase is asked of the
    // machine itself.
    const decision = keyDownDecision({
      input: event,
      target: classify(event.target, handles.statRailRef.current),
      modal: shortcutBlockMode(state),
      phase: timerDriver.machine.phase,
      keymap: effectiveKeymap(settings.keymap),
      timingEnabled: settings.timingEnabled,
      multiStageActive: hasStageSplits(state),
      bldMemoActive: hasMemoSplit(state),
      solveCount: activeSolves(state).length,
    });
    carryOut(event, decision);
  }

  function keyUp(event: KeyboardEvent): void {
    const state = root.getState();
    const { timingEnabled } = settingsOf(state);
    const target = classify(event.target, handles.statRailRef.current);
    carryOut(event, keyUpDecision({ input: event, target, modalOpen: isTimerCovered(state), timingEnabled }));
  }

  // One signal removes all the listeners together, so none can be left behind when another is
  // added with it.
  const listening = new AbortController();
  const { signal } = listening;
  window.addEventListener('keydown', keyDown, { signal });
  window.addEventListener('keyup', keyUp, { signal });
  // The release that would end a hold is no longer heard.
  window.addEventListener('blur', timerDriver.cancelPress, { signal });
  return () => listening.abort();
}
