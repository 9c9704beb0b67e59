/**
 * When the first of two quick taps closes a dialog or a view, the second would press whatever lay beneath it.
 * It was meant for what is gone, so it does nothing.
 */
export function ignoreSecondTapOnWhatIsGone(): () => void {
  let pressed: EventTarget | null = null;
  const hear = (click: MouseEvent) => {
    if (click.detail > 1 && pressed instanceof Node && !pressed.isConnected) {
      click.preventDefault();
      click.stopImmediatePropagation();
    } else pressed = click.target instanceof Element ? (click.target.closest('button') ?? click.target) : null;
  };
  window.addEventListener('click', hear, true);
  return () => window.removeEventListener('click', hear, true);
}
