/*
 * Turns root state and the timer phase into the classes, data attributes and height of the main
 * element around the app. It also passes the host the phase that counts now: the timer's own in
 * solo, else one derived from the battle.
 */
import type { ReactNode } from 'react';
import { hidesAllUiWhileRunning } from '../records/settings/settings-normalizers.ts';
import type { AppHost } from './app-host.ts';
import { useRoot, useTimerPhase } from './core/app-context.ts';
import { isSolo, settingsOf, timerLive } from './core/root-selectors.ts';

/** What the style sheets know of the app's state stands on this one element. */
export function ShellElement({ host, children }: { host: AppHost; children: ReactNode }) {
  const soloPhase = useTimerPhase();
  const solo = useRoot(isSolo);
  // A battle has just two phases here: 'running' while it is active, 'idle' otherwise.
  const battlePhase = useRoot((state) => (state.battleActive ? 'running' : 'idle'));
  const height = useRoot((state) => state.viewportHeight);
  // A live timer gets the timer's class even if the state names another view.
  const view = useRoot((state) => (timerLive(state) ? 'timer' : state.view));
  // React writes a false data attribute as the text "false", which a selector for its presence
  // would still match. Hence false becomes undefined below, and the attribute is left out.
  const wide = useRoot((state) => state.wideScreen);
  const fullscreen = useRoot((state) => state.fullscreen);
  const hidesAll = useRoot((state) => solo && hidesAllUiWhileRunning(soloPhase, settingsOf(state)));
  host.useTimerEffects(solo ? soloPhase : battlePhase);

  const running = solo && soloPhase === 'running';
  const classes = [`app-shell app-shell--${view}`];
  // A height of 599 is compact, 600 is not.
  if (height < 600) classes.push('app-shell--compact-viewport');
  if (fullscreen) classes.push('app-shell--timer-fullscreen');
  if (running) classes.push('is-solving');
  return (
    <main
      className={classes.join(' ')}
      data-timer-hide-ui={hidesAll ? '' : undefined}
      data-wide={wide || undefined}
      style={{ height, minHeight: height }}
    >
      {children}
    </main>
  );
}
