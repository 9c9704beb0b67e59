/** The solver over the whole page. Unlike other dialogs it lets keys out, so that they still step through scrambles. */
import { Minimize2, X } from 'lucide-react';
import { useRef, useState } from 'react';
import { appCopy } from '../../../ui/app-words.ts';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import { useModalDismiss } from '../../../ui/dialogs/modal-dismissal.ts';
import { inPageLayer } from '../../../ui/dialogs/page-layer.ts';
import type { Dismiss } from '../../../ui/dialogs/tool-modal-host.tsx';
import { cycleTab, useFocusTrap } from '../../../ui/dialogs/use-focus-trap.ts';
import { useMedia } from '../../../ui/use-media.ts';
import type { TimerSolverBodyProps } from '../timer-solver-body.tsx';
import { useOverlayReports } from '../use-overlay-reports.ts';
import { frameTexts } from './frame-texts.ts';
import { LazySolverBody } from './lazy-solver-body.tsx';
import { useSwipeScramble } from './use-swipe-scramble.ts';

export interface SolverSheetProps extends TimerSolverBodyProps {
  onClose: () => void;
  /** There is a rail to go back to. */
  canDock: boolean;
}

/**
 * The props of the body pass through to LazySolverBody, and those the sheet decides for itself are
 * set after the spread, so they win.
 */
export function SolverSheet({ onClose, canDock, ...body }: SolverSheetProps) {
  const { language } = body;
  const sheet = useRef<HTMLDivElement>(null);
  // The body leaves its own way of closing something here. A ref will do, as it is read at the
  // moment of dismissal and nothing drawn depends on it.
  const dismissInner = useRef<Dismiss>(undefined);
  // State and not a ref: the header's element exists only after the first commit, and setting it
  // renders again so that the body receives it.
  const [slot, setSlot] = useState<HTMLElement | null>(null);
  const [isBlocked, setBlocked] = useState(false);
  const isNarrow = useMedia('(max-width: 560px)');
  // One call closes one layer: an open select, else whatever the body closes itself, else the
  // sheet. The close button comes through here too, while the dock button calls onClose directly
  // and skips the inner layers.
  const dismiss = () => {
    // Back knows nothing of a select's open list, which must go before the sheet and the choices made in it.
    const openSelect = sheet.current?.querySelector<HTMLElement>('.compact-select-trigger[aria-expanded="true"]');
    if (openSelect) openSelect.click();
    else if (!dismissInner.current?.()) onClose();
    return true;
  };
  useModalDismiss(dismiss);
  useFocusTrap(sheet);
  useOverlayReports(body, isBlocked, dismiss);
  // Withholding the one handler stops swipes in both directions, since useSwipeScramble rests
  // unless it has both. A swipe under way when the block begins is dropped at its next move.
  const swipe = useSwipeScramble(isBlocked ? undefined : body.onPrevScramble, body.onNextScramble);

  return inPageLayer(
    <div
      ref={sheet}
      className="solver-sheet"
      role="dialog"
      aria-modal="true"
      aria-label={frameTexts.title[language]}
      tabIndex={-1}
      data-no-timer=""
      onKeyDown={(event) => cycleTab(event, event.currentTarget)}
      {...swipe}
    >
      <header className="solver-head">
        <h2>{frameTexts.title[language]}</h2>
        <div ref={setSlot} className="solver-slot" />
        {canDock && <IconButton label={frameTexts.dock[language]} icon={Minimize2} onClick={onClose} />}
        <IconButton label={appCopy[language].close} icon={X} onClick={dismiss} />
      </header>
      <div className="solver-scroll">
        <LazySolverBody
          {...body}
          compact={isNarrow}
          settingsSlot={slot}
          onBlockingChange={setBlocked}
          onDismissChange={(inner) => {
            dismissInner.current = inner;
          }}
        />
      </div>
    </div>,
  );
}
