/**
 * Gives a long scramble the largest type at which all of it shows. A short one keeps the usual type unless that cuts it.
 *
 * The room depends on the window, the font and what else stands in the strip, so it is tried out: four layouts of one
 * small box. The person's own scale applies afterwards; what then no longer fits pans.
 */
const FITTED = '--scramble-fitted-size';
const LEAST_PX = 11;
const MOST_PX = 26;

/** Letters reach this far out of tightly set lines, whatever the room. */
const OVERHANG_PX = 3;

function fitLong(text: HTMLElement): void {
  text.toggleAttribute('data-fitting', true);
  let [fits, tooLarge] = [LEAST_PX, MOST_PX + 1];
  while (tooLarge - fits > 1) {
    const size = (fits + tooLarge) >> 1;
    text.style.setProperty(FITTED, `${size}px`);
    if (text.scrollHeight <= text.clientHeight && text.scrollWidth <= text.clientWidth) fits = size;
    else tooLarge = size;
  }
  text.style.setProperty(FITTED, `${fits}px`);
  text.toggleAttribute('data-fitting', false);
}

function fitShort(text: HTMLElement): void {
  text.style.removeProperty(FITTED);
  text.toggleAttribute('data-fitting', true);
  let size = Number.parseFloat(getComputedStyle(text).fontSize);
  while (text.scrollHeight > text.clientHeight + OVERHANG_PX && --size >= LEAST_PX)
    text.style.setProperty(FITTED, `${size}px`);
  text.toggleAttribute('data-fitting', false);
}

/** Fits now, and again whenever the surface changes its size or a line beside the scramble takes some of its room. */
export function fitScramble(text: HTMLElement, isLong: boolean): () => void {
  const fit = isLong ? fitLong : fitShort;
  const tellMore = () =>
    text.toggleAttribute('data-more', text.scrollHeight - text.clientHeight - text.scrollTop > OVERHANG_PX);
  const fitAndTell = () => {
    fit(text);
    tellMore();
  };
  let frame = 0;
  const observer = new ResizeObserver(() => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(fitAndTell);
  });
  fitAndTell();
  text.addEventListener('scroll', tellMore);
  observer.observe(text.closest('.timing-surface') ?? document.documentElement);
  observer.observe(text);
  return () => {
    observer.disconnect();
    cancelAnimationFrame(frame);
    text.removeEventListener('scroll', tellMore);
    text.style.removeProperty(FITTED);
  };
}
