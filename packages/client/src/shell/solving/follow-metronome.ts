import { MetronomeEngine } from '../../timer/sounds/metronome.ts';
import type { AppServices } from '../app-services.ts';
import { isSolo, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { subscribePresses } from '../core/system-state.ts';

/** The app's one metronome; the settings tap its tempo and warm it up. */
export const metronome = new MetronomeEngine();

/** The metronome keeps the chosen tempo and sounds during inspection and solve, if somebody wants it to. */
function followMetronome({ root, timerDriver }: AppServices): () => void {
  const isWanted = () => settingsOf(root.getState()).metronomeOn && isSolo(root.getState());
  const follow = () => {
    const { phase } = timerDriver.machine;
    metronome.setMetronome({ bpm: settingsOf(root.getState()).metronomeBpm });
    metronome.setMetronomeHold('timer', isWanted() && (phase === 'inspecting' || phase === 'running'));
  };
  const warmUp = () => {
    if (isWanted()) metronome.warmup();
  };
  const endings = [subscribePresses(warmUp), metronome.attach(), root.subscribe(follow), timerDriver.subscribe(follow)];
  follow();
  return () => {
    for (const end of endings) end();
  };
}

export const subject: Subject = { start: followMetronome };
