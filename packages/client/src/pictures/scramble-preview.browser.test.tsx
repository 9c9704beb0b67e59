import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ScramblePreview } from './scramble-preview.tsx';

let root: Root;
beforeEach(() => {
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  root.unmount();
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

const box = () => document.querySelector<HTMLElement>('main > *');
const picture = () => box()?.innerHTML ?? '';
const eventually = <Value,>(read: () => Value) => expect.poll(read, { timeout: 10_000 });
const sizeOfBox = () => [box()?.getBoundingClientRect().width, box()?.getBoundingClientRect().height];

test('the picture follows the scramble, and is hidden rather than wrong', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  root.render(<ScramblePreview event="333oh" scramble="F R2" />);
  await eventually(picture).toContain('<svg');
  const drawn = picture();
  expect([box()?.ariaLabel, ...sizeOfBox()]).toEqual(['333 scramble preview', 168, 126]);

  root.render(<ScramblePreview event="333oh" scramble="F Q" />);
  await eventually(() => box()?.style.visibility).toBe('hidden');
  expect(warn.mock.calls).toEqual([['[TimerScramblePreview] scramble render failed for 3x3x3', expect.any(String)]]);

  root.render(<ScramblePreview event="r3" scramble={'2x2: U\n3x3: F R2'} />);
  await eventually(picture).toBe(drawn);
  expect(box()?.style.visibility).toBe('');
});

test('the next scramble paints the same shapes, and gives the picture that it gives afresh', async () => {
  root.render(<ScramblePreview event="333" scramble="F R2" />);
  await eventually(picture).toContain('<svg');
  const [first, shapes] = [picture(), box()?.firstElementChild];
  root.render(<ScramblePreview event="333" scramble="U L' B" />);
  await eventually(picture).not.toBe(first);
  expect(box()?.firstElementChild).toBe(shapes);

  const [painted, firstBox] = [picture(), box()];
  root.render(<ScramblePreview key="afresh" event="333" scramble="U L' B" />);
  await eventually(() => box() !== firstBox && picture()).toBe(painted);
});

test('an own drawing that fails leaves no box', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  root.render(<ScramblePreview event="pyraminx_duo" scramble="U2" />);
  await eventually(() => box()?.hidden).toBe(true);
  expect(warn.mock.calls).toEqual([['[VortalPreview] pyraminx_duo render failed', 'Invalid Pyraminx Duo move: U2']]);
});

test('an event without a picture says so', async () => {
  root.render(<ScramblePreview event="333mbld" height={64} />);
  await eventually(() => box()?.textContent).toBe('no preview');
  expect(sizeOfBox()).toEqual([104, 65]);
});
