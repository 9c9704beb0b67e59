/**
 * When the first of two quick taps closes a dialog or a view, the second would press whatever lay beneath it.
 * It was meant for what is gone, so it does nothing.
 */
export function ignoreSecondTapOnWhatIsGone(): void {
  let clicked: Element | null = null;
  let clickedByPressBefore: Element | null = null;
  // The browser also counts a press that ended in no click, such as a long one.
  const press = () => {
    clickedByPressBefore = clicked;
    clicked = null;
  };
  const hear = (click: MouseEvent) => {
    if (click.detail > 1 && clickedByPressBefore?.isConnected === false) {
      click.preventDefault();
      click.stopImmediatePropagation();
      clicked = clickedByPressBefore;
    } else clicked = click.target instanceof Element ? (click.target.closest('button') ?? click.target) : null;
  };
  window.addEventListener('pointerdown', press, true);
  window.addEventListener('click', hear, true);
}
