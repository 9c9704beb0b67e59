import { useEffect, useEffectEvent } from 'react';
import { timerEventName } from '../../catalogue/timer-events.ts';
import { inPageLayer } from '../../ui/dialogs/page-layer.ts';
import { PRINT_TEXTS } from './print-texts.ts';
import { PrintableSession, type PrintSnapshot } from './printable-session.tsx';
import './print-portal.css';

export interface PrintPortalProps {
  snapshot: PrintSnapshot;
  /** Prints the page under a title, and ends when that is over. */
  transport: (title: string) => Promise<unknown>;
  onError: (error: unknown) => void;
  /** Printing is over, well or not. */
  onEnd: () => void;
}

const nextFrame = () => new Promise(requestAnimationFrame);

async function pageDrawn(): Promise<void> {
  await nextFrame();
  await nextFrame();
  await document.fonts?.ready;
  await nextFrame();
}

/** Prints once when it appears. A web view can only print its page, so meanwhile the document is all that page shows. */
export function PrintPortal({ snapshot, transport, onError, onEnd }: PrintPortalProps) {
  const print = useEffectEvent(() => {
    const { event, language } = snapshot;
    return transport(`${PRINT_TEXTS.timer[language]} · ${timerEventName(event, language)}`)
      .catch(onError)
      .finally(onEnd);
  });
  useEffect(() => {
    let isShown = true;
    document.body.classList.add('timer-printing');
    void pageDrawn().then(() => isShown && print());
    return () => {
      isShown = false;
      document.body.classList.remove('timer-printing');
    };
  }, []);
  return inPageLayer(
    <div className="timer-print-portal">
      <PrintableSession {...snapshot} />
    </div>,
  );
}
