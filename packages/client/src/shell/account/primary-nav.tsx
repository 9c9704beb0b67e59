import { Timer, UserRound, Wrench } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { isPageShown } from '../core/root-selectors.ts';

const pages = [
  ['timer', 'timer', Timer],
  ['tools', 'tools', Wrench],
  ['account', 'my', UserRound],
] as const;

/** The bar at the foot of the screen. It comes with the first paint, so that nothing has to make room for it later. */
export function PrimaryNav() {
  const { root, commands } = useApp();
  const copy = useCopy();
  const bottomBarRef = useRef<HTMLElement>(null);
  const current = useRoot((state) => (isPageShown(state) ? state.view : 'timer'));
  const busy = useRoot((state) => state.mutationBusy);
  const wide = useRoot((state) => state.wideScreen);
  const running = useTimerPhase() === 'running';
  useEffect(() => {
    const observer = new ResizeObserver(() =>
      root.setState({ bottomInset: wide ? 0 : bottomBarRef.current?.offsetHeight || 0 }),
    );
    observer.observe(bottomBarRef.current!);
    return () => observer.disconnect();
  }, [root, wide]);
  return (
    <nav ref={bottomBarRef} className="primary-nav" aria-label={copy.title} data-timer-hide-while-running="">
      {pages.map(([view, label, Icon]) => (
        <button
          key={view}
          type="button"
          aria-current={view === current ? 'page' : undefined}
          disabled={busy || (running && view !== 'timer')}
          data-no-timer=""
          onClick={({ currentTarget, detail }) => {
            if (detail > 0) currentTarget.blur(); // after a tap or a click the space bar is the timer's again
            commands.navigateTo(view);
          }}
        >
          <Icon className="icon" aria-hidden="true" />
          {copy[label]}
        </button>
      ))}
    </nav>
  );
}
