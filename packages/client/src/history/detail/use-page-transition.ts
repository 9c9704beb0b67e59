import { type AnimationEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useMedia } from '../../ui/use-media.ts';

const SOLVE_DETAIL_EXIT_MS = 160;
const SOLVE_DETAIL_ENTER_FALLBACK_MS = 240;

/**
 * The coming and going of a page that fades. Each end is told once: when its animation ends, or by the clock where
 * none runs. `onEntered` also waits for two drawn frames, so that heavy content does not stall the fade.
 */
export function usePageTransition(onClosed: () => void, onEntered: (() => void) | undefined) {
  const prefersReducedMotion = useMedia('(prefers-reduced-motion: reduce)');
  const [closing, setClosing] = useState(false);
  const [framesPassed, setFramesPassed] = useState(false);
  const [fadedIn, setFadedIn] = useState(prefersReducedMotion);
  const closed = useRef(false);

  useEffect(() => {
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => setFramesPassed(true));
    });
    const fallback = setTimeout(() => setFadedIn(true), SOLVE_DETAIL_ENTER_FALLBACK_MS);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(fallback);
    };
  }, []);
  const reportEntered = useEffectEvent(() => closing || onEntered?.());
  useEffect(() => {
    if (framesPassed && fadedIn) reportEntered();
  }, [framesPassed, fadedIn]);

  const finishClosing = () => {
    if (closed.current) return;
    closed.current = true;
    onClosed();
  };
  const finishByClock = useEffectEvent(finishClosing);
  useEffect(() => {
    if (!closing) return;
    const timer = setTimeout(() => finishByClock(), prefersReducedMotion ? 0 : SOLVE_DETAIL_EXIT_MS);
    return () => clearTimeout(timer);
  }, [closing, prefersReducedMotion]);

  return {
    closing,
    close: () => setClosing(true),
    onAnimationEnd: ({ target, currentTarget }: AnimationEvent) => {
      if (target !== currentTarget) return;
      if (closing) finishClosing();
      else setFadedIn(true);
    },
  };
}
