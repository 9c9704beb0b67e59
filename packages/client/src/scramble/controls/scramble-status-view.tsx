/*
 * Shows the state of a scramble as one line: a spinner while it loads, the message, and a retry
 * button once both a handler and its label are given.
 */
import type { MouseEvent } from 'react';
import { Button } from '../../ui/controls/buttons.tsx';
import { Spinner } from '../../ui/controls/spinner.tsx';
import type { ScrambleStatusKind } from '../scramble-status.ts';

export interface ScrambleStatusProps {
  kind: ScrambleStatusKind;
  message: string;
  onRetry?: () => void;
  retryLabel?: string;
}

export function ScrambleStatusView({ kind, message, onRetry, retryLabel }: ScrambleStatusProps) {
  // These two get the alert role, which screen readers announce at once; other kinds wait politely
  // as a status.
  const urgent = kind === 'error' || kind === 'unsupported';
  const retry = (event: MouseEvent) => {
    event.stopPropagation(); // the strip and the timer below must not take this press
    onRetry?.();
  };
  return (
    <p className="scramble-status" role={urgent ? 'alert' : 'status'}>
      {kind === 'loading' && <Spinner />}
      <span>{message}</span>
      {onRetry && retryLabel && (
        <Button data-no-timer="" onClick={retry}>
          {retryLabel}
        </Button>
      )}
    </p>
  );
}
