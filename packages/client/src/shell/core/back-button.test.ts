/*
 * Presses the phone's back button against real services, with a fake IndexedDB beneath the store
 * and a mocked host. Each test sets a root state, calls the captured listener as "back", and looks
 * at the open layers, the view or the host's exitApp.
 */
import 'fake-indexeddb/auto';
import { expect, test, vi } from 'vitest';
import { DatabaseKeeper } from '../../store/document-keeper.ts';
import { PendingSolves } from '../../store/pending-solves.ts';
import { DatabaseTimerDriver } from '../../store/timer-database.ts';
import { TimerStore } from '../../store/timer-store.ts';
import type { AppHost } from '../app-host.ts';
import { createAppServices } from '../app-services.ts';
import { type LayerId, openLayers } from './layers.ts';
import type { RootState } from './root-store.ts';

// Static imports run before these stubs, so the modules that need the window are imported
// dynamically further down.
vi.stubGlobal('window', { innerHeight: 800, addEventListener() {} });
vi.stubGlobal('navigator', { language: 'en' });
vi.stubGlobal('requestAnimationFrame', () => 0);
// These listen to the window as they load.
const { openLayer } = await import('../../ui/dialogs/escape-layers.ts');
const { followBackButton } = await import('./back-button.ts');

/**
 * The state under test is set after the stored data has been applied, so that it has the last
 * word. The returned "back" is the very listener that followBackButton gave the host.
 */
async function installedApp(state: Partial<RootState>) {
  const addBackButtonListener = vi.fn<AppHost['addBackButtonListener']>();
  const host = { isInstalled: () => true, addBackButtonListener, exitApp: vi.fn() } as unknown as AppHost;
  const environment = { now: Date.now, createId: () => 'id', language: () => 'en' as const };
  const database = new DatabaseTimerDriver({ keeper: new DatabaseKeeper(), whenResting: async () => {} });
  const store = new TimerStore(database, environment);
  const services = createAppServices(host, store, new PendingSolves(environment), []);
  services.changes.applyTimerData(await store.load());
  services.root.setState(state);
  followBackButton(services);
  return { ...services, back: addBackButtonListener.mock.calls[0]![0] };
}

// Each row lists the layers in the order they should close, which is that of the layer table, not
// of the properties in the state.
test.each<[LayerId[], Partial<RootState>]>([
  [
    ['statistics', 'timer.session-switcher', 'history'],
    { view: 'history', statisticsDialogOpen: true, openOverlay: 'timer.session-switcher' },
  ],
  [
    ['timer.puzzle-picker', 'more', 'manual-entry'],
    { openOverlay: 'timer.puzzle-picker', moreMenuOpen: true, manualEntryOpen: true },
  ],
  [['stage-solver-panel', 'timer.stage-solver'], { openOverlay: 'timer.stage-solver', stageSolverBlocking: true }],
  [['print'], { printing: true }],
  [['settings'], { view: 'settings' }],
  [['page'], { view: 'tools' }],
])('Back closes %j one by one, and only then leaves the app', async (order, state) => {
  const { root, host, back } = await installedApp(state);
  // With three layers, the presses at 0, 1 and 2 must find three, two and one still open, in the
  // listed order.
  for (const closed of order.keys()) {
    expect(openLayers(root.getState())).toEqual(order.slice(closed));
    back();
  }
  // The last press of the loop closed the last layer and must not leave the app as well; only the
  // next one does.
  expect(host.exitApp).not.toHaveBeenCalled();
  back();
  expect(host.exitApp).toHaveBeenCalledOnce();
});

test('an open list goes before the dialog that it hangs in', async () => {
  const { root, back } = await installedApp({ view: 'settings' });
  // The popup's close callback calls the function that openLayer returned, so the first press
  // takes it off and leaves the settings open.
  const leave = openLayer({ kind: 'popup', close: () => leave() });
  back();
  expect(root.getState().view).toBe('settings');
  back();
  expect(root.getState().view).toBe('timer');
});

test('what a panel has open goes before the panel', async () => {
  const { root, handles, back } = await installedApp({ view: 'history', openOverlay: 'timer.session-switcher' });
  // Each mock returns true once and undefined afterwards: the first press is used up inside the
  // panel, the next falls through to closing the layer.
  handles.dismissals['timer.session-switcher'] = vi.fn().mockReturnValueOnce(true);
  handles.historyPanelRef.current = { clearFilters() {}, dismiss: vi.fn().mockReturnValueOnce(true) };
  const openAfterBack = () => {
    back();
    return openLayers(root.getState()).length;
  };
  // Press 1 is taken by the switcher's dismissal, leaving 2 layers; press 2 closes the switcher,
  // leaving 1; press 3 is taken by the history panel, still 1; press 4 closes the history, leaving
  // 0.
  expect(Array.from({ length: 4 }, openAfterBack)).toEqual([2, 1, 1, 0]);
});

test('Back never ends a run', async () => {
  const { root, host, timerDriver, queue, changes, back } = await installedApp({});
  vi.spyOn(queue, 'canStartTimer', 'get').mockReturnValue(true);
  timerDriver.startNow();
  back();
  // The running phase resolves to "block-busy", whose effect is the toast alone.
  expect([timerDriver.machine.phase, root.getState().toastText]).toEqual(['running', changes.copy.finishAttemptFirst]);
  expect(host.exitApp).not.toHaveBeenCalled();
});
