import { useLayoutEffect, useRef } from 'react';
import type { TimerDriver } from '../timer-driver.ts';

export interface TimerDigitsProps {
  driver: Pick<TimerDriver, 'nowMs' | 'subscribeFrame'>;
  /** The readout at a clock reading. */
  textAt: (nowMs: number) => string;
}

/**
 * The digits write their own text on every frame, past React: while time counts, nothing else is touched.
 * Their owner renders them anew when the timer's state or a setting changes.
 */
export function TimerDigits({ driver, textAt }: TimerDigitsProps) {
  const digits = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const write = () => {
      const text = textAt(driver.nowMs);
      const node = digits.current?.firstChild ?? digits.current?.appendChild(new Text());
      if (node && node.nodeValue !== text) node.nodeValue = text;
    };
    write();
    return driver.subscribeFrame(write);
  });
  return <span ref={digits} />;
}
