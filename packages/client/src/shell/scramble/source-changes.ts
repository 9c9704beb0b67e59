/**
 * What the controls do that decide where the next scramble comes from.
 *
 * They only change the state: the scramble queue follows it and starts over by itself.
 */

import type { TimerPhase } from '../../base/timer-phase.ts';
import { scrambleTypeOfEvent, type TimerEventId } from '../../catalogue/timer-events.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import type { ScrambleSourceKind } from '../../records/timer-records.ts';
import type { TimerDriver } from '../../timer/timer-driver.ts';
import { activeEvent } from '../core/root-selectors.ts';
import type { RootState, RootStore } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';

type SourceSettings = Pick<TimerSettings, 'scramble222Mode' | 'scramble222Type' | 'manualScrambles'>;

export const areSourceControlsEnabled = (state: RootState, phase: TimerPhase): boolean =>
  phase !== 'running' && !state.mutationBusy;

/** A stage of a 3x3x3 method, which the source select offers in place of a source. */
export const isTrainingType = (event: TimerEventId): boolean =>
  event !== '333' && scrambleTypeOfEvent(event).puzzle === '333';

export class SourceChanges {
  constructor(private readonly on: { root: RootStore; timerDriver: TimerDriver; changes: StoreChanges }) {}

  async chooseEvent(event: TimerEventId): Promise<void> {
    const { root, timerDriver, changes } = this.on;
    if (event === activeEvent(root.getState())) return;
    if (timerDriver.machine.phase === 'running') return changes.showToast(changes.copy.finishAttemptFirst);
    if (!(await changes.tryAlone(() => changes.store.selectEvent(event)))) return;
    timerDriver.reset();
    root.setState({ lastResult: undefined });
  }

  /** Only the manual list serves a training type; any other source leads back to the whole cube. */
  async chooseSource(scrambleSource: ScrambleSourceKind): Promise<void> {
    const { root } = this.on;
    if (this.refuses()) return;
    root.setState({ scrambleSource });
    if (scrambleSource !== 'manual' && isTrainingType(activeEvent(root.getState()))) await this.chooseEvent('333');
  }

  async chooseTraining(event: TimerEventId): Promise<void> {
    if (this.refuses()) return;
    this.on.root.setState({ scrambleSource: 'random' });
    await this.chooseEvent(event);
  }

  changeSetting<Field extends keyof SourceSettings>(field: Field, value: SourceSettings[Field]): Promise<void> {
    return this.changeSettings({ [field]: value });
  }

  /**
   * Shown before the store has answered, so that a field keeps up with the typing. A press under way goes on unless
   * its scramble goes: panels also store what they correct by themselves, whenever they arrive.
   */
  async changeSettings(patch: Partial<TimerSettings>): Promise<void> {
    const { root, changes } = this.on;
    const { timerData } = root.getState();
    if (this.refuses() || !timerData) return;
    if (JSON.stringify({ ...timerData.settings, ...patch }) === JSON.stringify(timerData.settings)) return;
    root.setState({ timerData: { ...timerData, settings: { ...timerData.settings, ...patch } } });
    await changes.tryRun(() => changes.store.updateSettings(patch));
  }

  private refuses(): boolean {
    const { root, timerDriver, changes } = this.on;
    const isRefused = !areSourceControlsEnabled(root.getState(), timerDriver.machine.phase);
    if (isRefused) changes.showToast(changes.copy.finishAttemptFirst);
    return isRefused;
  }
}
