const ownPresses = 'button, a, input, textarea, select, .scramble-strip, [contenteditable="true"], [data-no-timer]';

/** Whether a press belongs to a control, and so not to the timer around it. */
export const isNoTimerTarget = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest(ownPresses) !== null;
