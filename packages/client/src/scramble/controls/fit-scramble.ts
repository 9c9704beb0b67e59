/**
 * Gives a long scramble the largest type at which all of it shows.
 *
 * The room depends on the window, the font and what else stands in the strip, so it is tried out: four layouts of one
 * small box. The person's own scale applies afterwards; what then no longer fits pans.
 */
const FITTED = '--scramble-fitted-size';
const LEAST_PX = 11;
const MOST_PX = 26;

function fit(text: HTMLElement): void {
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

/** Fits now, and again whenever the surface around the strip changes its size. */
export function fitScramble(text: HTMLElement): () => void {
  let frame = 0;
  const observer = new ResizeObserver(() => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(() => fit(text));
  });
  fit(text);
  observer.observe(text.closest('.timing-surface') ?? document.documentElement);
  return () => {
    observer.disconnect();
    cancelAnimationFrame(frame);
    text.style.removeProperty(FITTED);
  };
}
