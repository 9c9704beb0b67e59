import { type ComponentProps, type ReactNode, useId, useRef } from 'react';
import { useModalDismiss } from '../../ui/dialogs/modal-dismissal.ts';
import { inPageLayer } from '../../ui/dialogs/page-layer.ts';
import { keysStayInside } from '../../ui/dialogs/timer-room-dialog.tsx';
import { useFocusTrap } from '../../ui/dialogs/use-focus-trap.ts';
import './history-dialog.css';

export interface HistoryDialogProps {
  title: string;
  className: string;
  onClose: () => void;
  headerControls?: ReactNode;
  /** The buttons at the foot, which stay in sight. */
  actions: ReactNode;
  /** For a dialog that dresses the backdrop itself. */
  overlay?: ComponentProps<'div'>;
  children: ReactNode;
}

/** The frame of the history's dialogs. Unlike the app's others they close from a row of buttons at their foot. */
export function HistoryDialog(props: HistoryDialogProps) {
  const dialog = useRef<HTMLDivElement>(null);
  const heading = useId();
  const backdrop = useModalDismiss(props.onClose);
  useFocusTrap(dialog);

  return inPageLayer(
    <div className="timer-room-overlay" data-no-timer="" {...(props.overlay ?? backdrop)}>
      <div
        ref={dialog}
        className={`timer-room-dialog history-dialog ${props.className}`}
        role="dialog"
        aria-modal="true"
        aria-labelledby={heading}
        tabIndex={-1}
        {...keysStayInside}
      >
        <header className="timer-room-dialog-header">
          <h2 id={heading}>{props.title}</h2>
          {props.headerControls}
        </header>
        <div className="timer-room-dialog-body">
          {props.children}
          <div className="history-dialog-actions">{props.actions}</div>
        </div>
      </div>
    </div>,
  );
}
