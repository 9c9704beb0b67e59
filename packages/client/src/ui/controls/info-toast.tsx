import { type CSSProperties, type ReactNode, useEffect, useEffectEvent } from 'react';
import './info-toast.css';

export interface InfoToastProps {
  message: ReactNode;
  onDismiss: () => void;
  /** The toast's one action; without it no button shows. */
  onUndo?: (() => void) | undefined;
  undoLabel?: string | undefined;
  actionBusy?: boolean;
  actionDisabled?: boolean;
  /** `null` keeps the toast until its owner takes it away. */
  durationMs?: number | null;
  /** What a keyboard or a bar at the bottom of the screen covers. */
  viewportBottomInset?: number;
}

/** One sentence and one action above the bottom bar. */
export function InfoToast(props: InfoToastProps) {
  const { message, onDismiss, onUndo, actionBusy = false, durationMs = 5000, viewportBottomInset = 0 } = props;
  const dismiss = useEffectEvent(onDismiss);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new message starts the time anew.
  useEffect(() => {
    if (durationMs === null) return;
    const timer = setTimeout(() => dismiss(), Math.max(0, durationMs));
    return () => clearTimeout(timer);
  }, [message, durationMs]);

  const inset = { '--timer-info-toast-bottom-inset': `${Math.max(0, viewportBottomInset)}px` } as CSSProperties;
  return (
    <div className="info-toast" role="status" aria-live="polite" aria-busy={actionBusy} data-no-timer="" style={inset}>
      <span>{message}</span>
      {onUndo && (
        <button
          type="button"
          disabled={props.actionDisabled}
          onClick={() => {
            onUndo();
            onDismiss();
          }}
        >
          {props.undoLabel}
        </button>
      )}
    </div>
  );
}
