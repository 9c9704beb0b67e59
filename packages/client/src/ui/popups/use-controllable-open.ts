import { useState } from 'react';

export interface OpenChangeDetail {
  readonly id: string;
  readonly reason: string;
}

export interface ControllableOpen {
  id: string;
  /** Given, the owner keeps the state and follows `onOpenChange`. */
  open?: boolean | undefined;
  onOpenChange?: ((open: boolean, detail: OpenChangeDetail) => void) | undefined;
}

/** The open state of an overlay that its owner may keep; a change tells which overlay it was, and why. */
export function useControllableOpen({ id, open, onOpenChange }: ControllableOpen) {
  const [own, setOwn] = useState(false);
  const current = open ?? own;
  const request = (next: boolean, reason: string): void => {
    if (next === current) return;
    if (open === undefined) setOwn(next);
    onOpenChange?.(next, { id, reason });
  };
  return [current, request] as const;
}
