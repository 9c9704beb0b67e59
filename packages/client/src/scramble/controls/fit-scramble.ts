/**
 * Gives a long scramble the largest type at which all of it shows. A short one keeps the usual type unless that cuts it.
 *
 * The room depends on the window, the font and what else stands in the strip, so it is tried out: four layouts of one
 * small box. The person's own scale applies afterwards; what then no longer fits pans downwards. Nobody would look
 * beside it, so a move that cannot break stays within the width, and one line always within the height.
 */
const FITTED = '--scramble-fitted-size';
const LARGEST = '--scramble-largest-size';
const LEAST_PX = 11;
const MOST_PX = 26;

/** Letters reach this far out of tightly set lines, whatever the room. */
const OVERHANG_PX = 3;

/** The strip's least height. */
const LINE_EM = 1.3;

const sizeOf = (text: HTMLElement): number => Number.parseFloat(getComputedStyle(text).fontSize);
const isWide = (text: HTMLElement): boolean => text.scrollWidth > text.clientWidth;

/** Leaves the property at the largest size below the given one at which the text fits, or at the least there is. */
function setLargest(text: HTMLElement, property: string, below: number, doesFit: () => boolean): void {
  let [fits, tooLarge] = [LEAST_PX, below];
  while (tooLarge - fits > 1) {
    const size = (fits + tooLarge) >> 1;
    text.style.setProperty(property, `${size}px`);
    if (doesFit()) fits = size;
    else tooLarge = size;
  }
  text.style.setProperty(property, `${fits}px`);
}

/** Only a text that does not fit as it is gets a size. */
function reduce(text: HTMLElement, property: string, doesFit: () => boolean): void {
  if (!doesFit()) setLargest(text, property, Math.ceil(sizeOf(text)), doesFit);
}

function fit(text: HTMLElement, isLong: boolean): void {
  text.toggleAttribute('data-fitting', true);
  if (isLong) setLargest(text, FITTED, MOST_PX + 1, () => text.scrollHeight <= text.clientHeight && !isWide(text));
  else reduce(text, FITTED, () => text.scrollHeight <= text.clientHeight + OVERHANG_PX);
  text.toggleAttribute('data-fitting', false);
}

function keepWhole(text: HTMLElement): void {
  text.toggleAttribute('data-limiting', true);
  const hasLine = () => text.clientHeight >= Math.min(text.scrollHeight - OVERHANG_PX, LINE_EM * sizeOf(text));
  reduce(text, LARGEST, () => !isWide(text) && hasLine());
  text.toggleAttribute('data-limiting', false);
  // Only a text that somebody typed has words this long.
  text.toggleAttribute('data-breaks-anywhere', isWide(text));
}

/**
 * Whether it surely shows whole as it is, like most scrambles: then nothing is tried out, which each stop would wait for.
 * One made smaller by the person might not fit without that, and one at the least height may lack room for its line.
 */
function isWhole(text: HTMLElement): boolean {
  const scale = Number(getComputedStyle(text).getPropertyValue('--scramble-font-scale') || 1);
  const hasLine = text.clientHeight > LINE_EM * sizeOf(text) + 1;
  return scale >= 1 && hasLine && !isWide(text) && text.scrollHeight <= text.clientHeight + OVERHANG_PX;
}

/** Fits now, and again whenever the surface changes its size or a line beside the scramble takes some of its room. */
export function fitScramble(text: HTMLElement, isLong: boolean): () => void {
  const tellMore = () =>
    text.toggleAttribute('data-more', text.scrollHeight - text.clientHeight - text.scrollTop > OVERHANG_PX);
  const surface = text.closest<HTMLElement>('.timing-surface') ?? document.documentElement;
  const room = () =>
    [
      ...[surface, text].flatMap(({ clientWidth, clientHeight }) => [clientWidth, clientHeight]),
      surface.style.getPropertyValue('--timer-readout-height'),
    ].join();
  let fittedTo = '';
  const reset = () => {
    for (const property of [FITTED, LARGEST]) text.style.removeProperty(property);
    text.toggleAttribute('data-breaks-anywhere', false);
  };
  const fitAndTell = () => {
    reset();
    if (isLong || !isWhole(text)) {
      fit(text, isLong);
      keepWhole(text);
    }
    fittedTo = room();
    tellMore();
  };
  let frame = 0;
  // An observer also tells of the sizes that it finds at first. The readout tells its height in the next frame.
  const observer = new ResizeObserver(() => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(() => {
      if (room() !== fittedTo) fitAndTell();
    });
  });
  fitAndTell();
  text.addEventListener('scroll', tellMore);
  observer.observe(surface);
  observer.observe(text);
  return () => {
    observer.disconnect();
    cancelAnimationFrame(frame);
    text.removeEventListener('scroll', tellMore);
    reset();
  };
}
