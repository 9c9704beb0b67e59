/*
 * Keeps the metronome in step with the settings and the timer's phase until the returned function
 * undoes every listener and subscription.
 */
import type { AppServices } from './app-services.ts';
import { settingsOf } from './root-selectors.ts';

/** The metronome keeps the chosen tempo and sounds during inspection and solve, if somebody wants it to. */
export function followMetronome({ root, driver, metronome }: AppServices): () => void {
  const isWanted = () => settingsOf(root.getState()).metronomeOn;
  const follow = () => {
    const { phase } = driver.machine;
    metronome.setMetronome({ bpm: settingsOf(root.getState()).metronomeBpm });
    metronome.setMetronomeHold('timer', isWanted() && (phase === 'inspecting' || phase === 'running'));
  };
  // Browsers hold sound back until the user has acted, so this hangs on presses. Listening in the
  // capture phase hears a press even if an element below stops it.
  const warmUp = () => {
    if (isWanted()) metronome.warmup();
  };
  const presses = ['pointerdown', 'keydown'];
  for (const kind of presses) window.addEventListener(kind, warmUp, true);
  const endings = [metronome.attach(), root.subscribe(follow), driver.subscribe(follow)];
  follow();
  return () => {
    for (const kind of presses) window.removeEventListener(kind, warmUp, true);
    for (const end of endings) end();
  };
}
