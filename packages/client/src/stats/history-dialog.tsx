import { type ComponentProps, type ReactNode, useId, useRef } from 'react';
import { escapeFromDialog } from '../ui/escape-layers.ts';
import { useModalDismiss } from '../ui/modal-dismissal.ts';
import { inPageLayer } from '../ui/page-layer.ts';
import { cycleTab, useFocusTrap } from '../ui/use-focus-trap.ts';
import '../ui/timer-room-dialog.css';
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
        onKeyDown={(event) => {
          event.stopPropagation();
          escapeFromDialog(event.nativeEvent);
          cycleTab(event, event.currentTarget);
        }}
        onKeyUp={(event) => event.stopPropagation()}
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
