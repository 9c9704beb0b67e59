import { useEffect, useState } from 'react';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { getScrambleStatus } from '../../scramble/scramble-status.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';

/** A silent server is given minutes, and one at work as long as it needs. Nobody has to sit through either. */
const PATIENCE_MS = 4000;

const words = {
  slow: { en: 'The server is taking a while.', zh: '服务器响应较慢。' },
  turnOff: { en: 'Turn off optimal scrambles', zh: '关闭最优打乱' },
};

/** Under the strip's status, when an optimal scramble fails or is slow: the way to those that need no server. */
export function OptimalWayOut() {
  const { queue } = useApp();
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  if (slot?.availability === 'error' && slot.failure?.kind === 'optimal') return <WayOut />;
  return queue.notice === getScrambleStatus('loading-optimal') && <SlowWayOut key={slot?.id} />;
}

function SlowWayOut() {
  const language = useRoot(languageOf);
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const wait = setTimeout(setSlow, PATIENCE_MS, true);
    return () => clearTimeout(wait);
  }, []);
  return isSlow && <WayOut reason={words.slow[language]} />;
}

function WayOut({ reason }: { reason?: string }) {
  const { sourceChanges } = useApp();
  const language = useRoot(languageOf);
  return (
    <p className="scramble-status" role="status">
      {reason && <span>{reason}</span>}
      <Button data-no-timer="" onClick={() => void sourceChanges.changeSettings({ wcaUseOptimal: false })}>
        {words.turnOff[language]}
      </Button>
    </p>
  );
}
