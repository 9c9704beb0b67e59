/** What shortcuts, gestures, menus and buttons do, apart from pressing the timer. */

import { isAttemptInactive } from '../../base/timer-phase.ts';
import type { GestureActionId } from '../../records/settings/gesture-pad.ts';
import type { KeymapCommand } from '../../records/settings/key-bindings.ts';
import type { SettingsPatch } from '../../records/settings/timer-settings.ts';
import { resetTimerSettings } from '../../records/settings/timer-settings-record.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { firstScrambleSource } from '../../scramble/first-source.ts';
import type { NewSolve } from '../../store/timer-store.ts';
import type { TimerDriver } from '../../timer/timer-driver.ts';
import type { AppHost } from '../app-host.ts';
import { activeSolves, settingsOf } from '../core/root-selectors.ts';
import type { AppView, RootStore } from '../core/root-store.ts';
import type { ScreenHandles } from '../core/screen-handles.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';
import type { LastSolve } from './last-solve.ts';
import type { SolveChanges } from './solve-changes.ts';
import type { Solving } from './solving.ts';

/**
 * The parts that the commands work on. They are handed over as one object and looked up when a
 * command runs.
 */
export interface CommandServices {
  root: RootStore;
  host: AppHost;
  timerDriver: TimerDriver;
  queue: ScrambleQueue;
  changes: StoreChanges;
  solving: Solving;
  lastSolve: LastSolve;
  solveChanges: SolveChanges;
  handles: ScreenHandles;
}

export type QuickAction = GestureActionId | KeymapCommand;

/**
 * The commands hold no state of their own. They check the timer and the root state, then pass the
 * work to the services.
 */
export class Commands {
  private readonly on: CommandServices;

  constructor(services: CommandServices) {
    this.on = services;
  }

  /**
   * Field initialisers run before the constructor body, so `on` is not set yet when this table is
   * built. The arrow functions put off reading it until an action runs; a direct reference to
   * this.on here would fail.
   */
  private readonly quickActions: Partial<Record<QuickAction, () => unknown>> = {
    'next-scramble': () => this.nextScramble(),
    'prev-scramble': () => this.previousScramble(),
    'penalty-ok': () => this.on.lastSolve.setPenalty('ok'),
    'toggle-plus2': () => this.on.lastSolve.togglePenalty('+2'),
    'toggle-dnf': () => this.on.lastSolve.togglePenalty('DNF'),
    'toggle-dns': () => this.on.lastSolve.togglePenalty('DNS'),
    'comment-last': () => this.on.lastSolve.whenListed((solve) => this.showSolve(solve, true)),
    'delete-last': () => this.on.lastSolve.remove(),
    'toggle-fullscreen': () => this.toggleFullscreen(),
  };

  /**
   * Asks for own keys only, so an inherited name such as 'toString' is not taken for an action.
   */
  has(action: string): action is QuickAction {
    return Object.hasOwn(this.quickActions, action);
  }

  /**
   * An action without an entry in the table does nothing. The result is dropped, so a caller can't
   * wait for an action that is still working.
   */
  run(action: QuickAction): void {
    void this.quickActions[action]?.();
  }

  nextScramble(): void {
    if (this.mayChangeScramble) this.on.queue.advanceScramble();
  }

  previousScramble(): void {
    if (this.mayChangeScramble) this.on.queue.previous();
  }

  /**
   * Read anew at each press: the attempt must be inactive and no mutation under way. Otherwise
   * both scramble commands do nothing, without a message.
   */
  private get mayChangeScramble(): boolean {
    return isAttemptInactive(this.on.timerDriver.machine.phase) && !this.on.root.getState().mutationBusy;
  }

  /**
   * The outcome is not passed on: a caller learns when the attempt to store has ended, not whether
   * it succeeded.
   */
  async changeSettings(patch: SettingsPatch): Promise<void> {
    const { changes } = this.on;
    await changes.tryRun(() => changes.store.updateSettings(patch));
  }

  /**
   * The arm is cancelled first, so the timer is not left armed behind the dialog.
   */
  openManualEntry(): void {
    this.on.timerDriver.cancelArm();
    this.on.root.setState({ manualEntryOpen: true });
  }

  /** The dialog stays open when the solve could not be stored. */
  async submitManualSolve(solve: NewSolve): Promise<void> {
    const { solving, root } = this.on;
    if (await solving.enter(solve)) root.setState({ manualEntryOpen: false });
  }

  /**
   * The order matters: the first scramble source is worked out from the settings in the root,
   * which are read only after the reset has succeeded. A failed reset leaves the source and
   * solvesBeforeRound as they were.
   */
  async resetAllSettings(): Promise<void> {
    const { changes, root } = this.on;
    const isReset = await changes.tryAlone(() => changes.store.updateSettings(resetTimerSettings));
    if (!isReset) return;
    const scrambleSource = await firstScrambleSource(settingsOf(root.getState()));
    root.setState({ scrambleSource, solvesBeforeRound: undefined });
  }

  /** Opens a recent solve in the history; 1 is the last one. */
  openSolve(offsetFromLast: number): void {
    // The offset counts from the end: with five solves, 1 gives index 4 and 5 gives index 0, while
    // 6 finds nothing and the command ends. It must be at least 1, since 0 would give the first
    // solve of the list.
    const solve = activeSolves(this.on.root.getState()).at(-offsetFromLast);
    if (solve && !this.on.solveChanges.refusesLeaving(solve)) this.showSolve(solve, false);
  }

  /**
   * Filters left in the history could hide the solve, so they are cleared before its detail opens.
   * The ref is empty while no history panel is mounted, and the call is then skipped.
   */
  private showSolve(solve: SolveRecord, focusComment: boolean): void {
    const { root, handles, solveChanges } = this.on;
    handles.historyPanelRef.current?.clearFilters();
    root.setState({ view: 'history' });
    solveChanges.openSolveDetail(solve, focusComment);
  }

  openStats(): void {
    this.on.root.setState({ view: 'history', historyTab: 'stats' });
  }

  async openExternalLink(address: string): Promise<void> {
    const { host, changes } = this.on;
    await host.openExternal(address).catch(() => changes.showToast(changes.copy.actionFailed));
  }

  /**
   * A refused change leaves the view as it is and shows a toast. Only the phase 'running' blocks
   * here, so an attempt in another phase does not.
   */
  navigateTo(view: AppView): void {
    const { timerDriver, root, changes } = this.on;
    const { battleActive, mutationBusy } = root.getState();
    if (timerDriver.machine.phase === 'running' || battleActive || mutationBusy) {
      changes.showToast(changes.copy.finishAttemptFirst);
    } else root.setState({ view });
  }

  /** Shows a page of the web site in Tools. */
  openToolsPath(path: string): void {
    // navigateTo returns nothing, so the view is read back to see whether Tools is showing before
    // the path is handed over.
    const { root } = this.on;
    this.navigateTo('tools');
    if (root.getState().view === 'tools') root.setState({ toolsRequest: { path } });
  }

  /**
   * The flag flips only after the browser call has succeeded. If that call is refused, the state
   * stays as it was and a toast appears.
   */
  async toggleFullscreen(): Promise<void> {
    const { root, changes, host } = this.on;
    const fullscreen = !root.getState().fullscreen;
    try {
      // An installed app has no browser around it to hide, and Android's web view leaves full screen at once.
      if (!host.isInstalled()) {
        // Where requestFullscreen is missing, the optional call does nothing and only the app's
        // own layout changes. Leaving is asked for only if an element is in full screen, because
        // exitFullscreen rejects otherwise, for instance after the user has already left with
        // Escape.
        if (fullscreen) await document.documentElement.requestFullscreen?.();
        else if (document.fullscreenElement) await document.exitFullscreen();
      }
      root.setState({ fullscreen });
    } catch {
      changes.showToast(changes.copy.actionFailed);
    }
  }
}
