/**
 * Keeps the readout as wide as its column allows.
 *
 * The natural width is told from the drawn one, so measuring never has to undo the fit first. The factor goes
 * into a style variable, and nothing is written while the readout fits: a running time must not cause layouts.
 */
const FIT = '--timer-readout-fit';

function fittingFactor(value: HTMLElement, room: number): number | undefined {
  const factor = Number.parseFloat(value.style.getPropertyValue(FIT)) || 1;
  const width = value.getBoundingClientRect().width;
  const natural = width / factor;
  const wanted = Math.min(natural, room);
  // Some fonts' digits take whole pixels: to fill the rest, up to one for each, would make the next too wide again.
  const isNear = width <= wanted + 0.25 && width >= wanted - value.textContent.length;
  if (natural <= 0 || room <= 0 || isNear) return undefined;
  const next = Math.min(1, Math.floor((room / natural) * 1e6) / 1e6);
  return Math.abs(next - factor) > 1e-6 ? next : undefined;
}

export function fitReadout(surface: HTMLElement, core: HTMLElement, value: HTMLElement, publishHeight: boolean) {
  const measure = () => {
    frame = 0;
    if (publishHeight) surface.style.setProperty('--timer-readout-height', `${core.getBoundingClientRect().height}px`);
    const { paddingLeft, paddingRight } = getComputedStyle(core);
    const inner = core.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight);
    const factor = fittingFactor(value, Math.max(0, inner - 2));
    if (factor !== undefined) value.style.setProperty(FIT, String(factor));
  };
  // The first time too: the next frame measures before it paints, and a press need not wait for a layout.
  let frame = requestAnimationFrame(measure);
  const observer = new ResizeObserver(() => {
    frame ||= requestAnimationFrame(measure);
  });
  observer.observe(core);
  observer.observe(value);
  return () => {
    observer.disconnect();
    cancelAnimationFrame(frame);
  };
}
