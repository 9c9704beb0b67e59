/** What the dialogs of the timing devices share: their frame, their focus, and the wait for a connection. */
import { type ReactNode, type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import type { Localize } from '../../base/localized-text.ts';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { listFocusable } from '../../ui/dialogs/use-focus-trap.ts';
import './device-dialog.css';

/** These dialogs change under the hand: the control that has the focus may vanish or be disabled at any moment. */
function useDialogFocusTrap(content: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const dialog = content.current?.closest<HTMLElement>('[role="dialog"]');
    if (!dialog) return;
    const keepFocus = () => {
      const focused = document.activeElement;
      if (dialog.contains(focused) && !focused?.matches(':disabled')) return;
      const controls = listFocusable(dialog);
      (controls.find((control) => control.matches('input[type="text"]')) ?? controls[0] ?? dialog).focus();
    };
    const changes = new MutationObserver(keepFocus);
    changes.observe(dialog, { childList: true, subtree: true, attributeFilter: ['disabled'] });
    return () => changes.disconnect();
  }, [content]);
}

export interface DeviceDialogProps {
  title: string;
  icon: ReactNode;
  localize: Localize;
  blocked?: boolean;
  onClose: () => void;
  children: ReactNode;
}

export function DeviceDialog({ title, icon, localize, blocked = false, onClose, children }: DeviceDialogProps) {
  const content = useRef<HTMLDivElement>(null);
  useDialogFocusTrap(content);
  return (
    <TimerRoomDialog
      className="device-dialog"
      title={title}
      language={localize({ en: 'en', zh: 'zh' })}
      headerControls={<span className="device-dialog-icon">{icon}</span>}
      blocked={blocked}
      onClose={onClose}
    >
      <div ref={content} className="device-dialog-content">
        {children}
      </div>
    </TimerRoomDialog>
  );
}

interface Progress {
  readonly busy: boolean;
  readonly failure?: Error;
}

/** Follows the newest attempt to connect: the one that was begun before the dialog opened, or one given to `follow`. */
export function useConnectAttempt(handedIn: Promise<unknown> | undefined) {
  const [progress, setProgress] = useState<Progress>({ busy: handedIn !== undefined });
  const newest = useRef(handedIn);
  const follow = useCallback((attempt: Promise<unknown>) => {
    newest.current = attempt;
    setProgress({ busy: true });
    const settle = (settled: Progress) => newest.current === attempt && setProgress(settled);
    attempt.then(
      () => settle({ busy: false }),
      (error) => settle({ busy: false, failure: error instanceof Error ? error : new Error(String(error)) }),
    );
  }, []);
  useEffect(() => {
    if (handedIn) follow(handedIn);
  }, [handedIn, follow]);
  return { ...progress, follow };
}

export const DeviceError = ({ children }: { children: ReactNode }) =>
  children && (
    <p className="device-error" role="alert">
      {children}
    </p>
  );
