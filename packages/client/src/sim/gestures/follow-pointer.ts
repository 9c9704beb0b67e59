export interface PointerFollower {
  /** False leaves the press alone. */
  down(event: PointerEvent, x: number, y: number): boolean;
  move(event: PointerEvent, x: number, y: number): void;
  /** Lifted, or taken away by the system. */
  up(event: PointerEvent, x: number, y: number): void;
}

/** Follows one pointer at a time, also outside the element, in pixels from its top left. Gives the function that stops. */
export function followPointer(element: HTMLElement, follower: PointerFollower): () => void {
  let followed: number | undefined;
  const listening = new AbortController();
  const options = { signal: listening.signal, passive: false };

  function placeOf({ clientX, clientY }: PointerEvent): [x: number, y: number] {
    const { left, top } = element.getBoundingClientRect();
    return [clientX - left, clientY - top];
  }
  function letGo(): void {
    if (followed !== undefined && element.hasPointerCapture(followed)) element.releasePointerCapture(followed);
    followed = undefined;
  }
  function onDown(event: PointerEvent): void {
    if (followed !== undefined || !follower.down(event, ...placeOf(event))) return;
    followed = event.pointerId;
    try {
      element.setPointerCapture(followed);
    } catch {
      // The pointer is gone already; inside the element it is followed all the same.
    }
  }
  function onMove(event: PointerEvent): void {
    if (event.pointerId === followed) follower.move(event, ...placeOf(event));
  }
  function onUp(event: PointerEvent): void {
    if (event.pointerId !== followed) return;
    letGo();
    follower.up(event, ...placeOf(event));
  }

  element.addEventListener('pointerdown', onDown, options);
  element.addEventListener('pointermove', onMove, options);
  for (const type of ['pointerup', 'pointercancel', 'lostpointercapture'] as const)
    element.addEventListener(type, onUp, options);
  return () => {
    listening.abort();
    letGo();
  };
}
