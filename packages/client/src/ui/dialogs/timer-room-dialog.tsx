import { X } from 'lucide-react';
import { createContext, type KeyboardEvent, type ReactNode, useContext, useId, useRef } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { appCopy } from '../app-words.ts';
import { IconButton } from '../controls/buttons.tsx';
import { escapeFromDialog } from './escape-layers.ts';
import { useModalDismiss } from './modal-dismissal.ts';
import { inPageLayer } from './page-layer.ts';
import { cycleTab, useFocusTrap } from './use-focus-trap.ts';
import './timer-room-dialog.css';

/** What Escape does in place of closing; a host sets it for the dialog it shows, not for dialogs inside that. */
export const DialogEscape = createContext<(() => void) | null>(null);

/** The key handlers of a dialog that no key leaves. */
export const keysStayInside = {
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    event.stopPropagation();
    escapeFromDialog(event.nativeEvent);
    cycleTab(event, event.currentTarget);
  },
  onKeyUp: (event: KeyboardEvent) => event.stopPropagation(),
};

export interface TimerRoomDialogProps {
  title: string;
  language: Language;
  onClose: () => void;
  /** While it holds, nothing closes the dialog. */
  blocked?: boolean;
  className?: string | undefined;
  /** Stands between the heading and the close button. */
  headerControls?: ReactNode;
  children?: ReactNode;
}

/** The dialog most others are made of. On a phone it fills the screen. No key leaves it, so typing never starts a run. */
export function TimerRoomDialog(props: TimerRoomDialogProps) {
  const { title, language, onClose, blocked = false, className = '', headerControls, children } = props;
  const dialog = useRef<HTMLDivElement>(null);
  const heading = useId();
  const hostEscape = useContext(DialogEscape);
  const backdrop = useModalDismiss(onClose, blocked, hostEscape ?? onClose);
  useFocusTrap(dialog);

  return inPageLayer(
    <div className="timer-room-overlay" data-no-timer="" {...backdrop}>
      <div
        ref={dialog}
        className={`timer-room-dialog ${className}`}
        role="dialog"
        aria-modal="true"
        aria-labelledby={heading}
        tabIndex={-1}
        {...keysStayInside}
      >
        <header className="timer-room-dialog-header">
          <h2 id={heading}>{title}</h2>
          {headerControls}
          <IconButton label={appCopy[language].close} icon={X} disabled={blocked} onClick={onClose} />
        </header>
        <div className="timer-room-dialog-body">
          <DialogEscape value={null}>{children}</DialogEscape>
        </div>
      </div>
    </div>,
  );
}
