/*
 * Mounts the preview in a real page and watches what appears in its box. Pictures arrive some time
 * after a render, so the tests poll for them instead of looking once. Most render again into the
 * same root, because what matters is the passage from one scramble to the next: what is kept,
 * repainted, hidden or replaced. The 3D tests also take the drawing context away, to see the flat
 * picture step in.
 */
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ScramblePreview } from './scramble-preview.tsx';

let root: Root;
beforeEach(() => {
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  // React takes its tree down before the body is emptied, so it still finds its own nodes. The
  // spies go last; a faked `getContext` left in place would spoil the tests that follow.
  root.unmount();
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

/**
 * Looked up afresh on every call, since a render may put another element in its place.
 */
const box = () => document.querySelector<HTMLElement>('main > *');
const picture = () => box()?.innerHTML ?? '';
const sizeOfBox = () => [box()?.getBoundingClientRect().width, box()?.getBoundingClientRect().height];

test('the picture follows the scramble, and is hidden rather than wrong', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  root.render(<ScramblePreview event="333oh" scramble="F R2" />);
  await expect.poll(picture).toContain('<svg');
  const drawn = picture();
  // The label names the picture's key, not the event, and 168 by 126 is the 12 by 9 of that key's
  // grid entry.
  expect([box()?.ariaLabel, ...sizeOfBox()]).toEqual(['333 scramble preview', 168, 126]);

  root.render(<ScramblePreview event="333oh" scramble="F Q" />);
  // Only the visibility changes, so the box keeps its room while the scramble can't be drawn.
  await expect.poll(() => box()?.style.visibility).toBe('hidden');
  // Comparing the whole list of calls also proves that the failure is reported just once.
  expect(warn.mock.calls).toEqual([['[TimerScramblePreview] scramble render failed for 3x3x3', expect.any(String)]]);

  // Only the 3x3x3's line of the relay is drawn, so the first picture must return to the letter,
  // and the box must be visible again.
  root.render(<ScramblePreview event="r3" scramble={'2x2: U\n3x3: F R2'} />);
  await expect.poll(picture).toBe(drawn);
  expect(box()?.style.visibility).toBe('');
});

test('the next scramble paints the same shapes, and gives the picture that it gives afresh', async () => {
  root.render(<ScramblePreview event="333" scramble="F R2" />);
  await expect.poll(picture).toContain('<svg');
  const [first, shapes] = [picture(), box()?.firstElementChild];
  root.render(<ScramblePreview event="333" scramble="U L' B" />);
  await expect.poll(picture).not.toBe(first);
  // The same node, not an equal one: the svg was painted anew and not parsed again.
  expect(box()?.firstElementChild).toBe(shapes);

  const [painted, firstBox] = [picture(), box()];
  // The new key makes React mount a second preview from nothing. The poll waits for another box,
  // because the old one already holds the expected picture and would pass at once.
  root.render(<ScramblePreview key="afresh" event="333" scramble="U L' B" />);
  await expect.poll(() => box() !== firstBox && picture()).toBe(painted);
});

test('an own drawing that fails leaves no box', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  root.render(<ScramblePreview event="pyraminx_duo" scramble="U2" />);
  // Here the box is hidden altogether and takes no room, unlike the library's picture above, which
  // merely turns invisible.
  await expect.poll(() => box()?.hidden).toBe(true);
  expect(warn.mock.calls).toEqual([['[VortalPreview] pyraminx_duo render failed', 'Invalid Pyraminx Duo move: U2']]);
});

test('a text that the sphere cannot read has no picture in 3D either', async () => {
  root.render(<ScramblePreview event="sphere" scramble="R U" visualization="3D" />);
  await expect.poll(() => document.querySelector('canvas')?.checkVisibility()).toBe(true);
  root.render(<ScramblePreview event="sphere" scramble="R Q" visualization="3D" />);
  // The canvas must be gone from the page, not just out of sight.
  await expect.poll(() => [box()?.hidden, document.querySelector('canvas')]).toEqual([true, null]);
});

test('an event without a picture says so', async () => {
  root.render(<ScramblePreview event="333mbld" height={64} />);
  await expect.poll(() => box()?.textContent).toBe('no preview');
  // 104 by 65 is 13 times 8 by 5, the default aspect, although the height asked for is 64.
  expect(sizeOfBox()).toEqual([104, 65]);
});

test('in 3D one canvas serves every scramble, and the flat picture stands in while its context is lost', async () => {
  const canvas = () => document.querySelector('canvas');
  const drawn = () => canvas()?.toDataURL();
  const flat = () => document.querySelector('main svg');
  root.render(<ScramblePreview event="444" scramble="Rw U" visualization="3D" />);
  // An empty canvas gives a data URL too, so the length is what shows that something was painted.
  await expect.poll(() => drawn()?.length).toBeGreaterThan(5000);
  const [firstCanvas, first] = [canvas(), drawn()];
  root.render(<ScramblePreview event="444" scramble="F2 Dw" visualization="3D" />);
  await expect.poll(drawn).not.toBe(first);
  expect([canvas() === firstCanvas, flat()]).toEqual([true, null]);

  // The extension is fetched while the context is alive: a lost context hands out none, and then
  // nothing could restore it.
  const [second, loss] = [drawn(), canvas()?.getContext('webgl2')?.getExtension('WEBGL_lose_context')];
  loss?.loseContext();
  await expect.poll(() => flat() !== null && !canvas()?.checkVisibility()).toBe(true);
  loss?.restoreContext();
  // The image must equal the one from before the loss, so the scramble is drawn again on the
  // restored context.
  await expect.poll(() => flat() === null && drawn() === second).toBe(true);
});

test.each(['333', 'skewb'] as const)('without a context or a model, 3D is the flat picture (%s)', async (event) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // A null context is what a browser without WebGL returns.
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
  root.render(<ScramblePreview event={event} scramble="R U" visualization="3D" />);
  await expect.poll(() => document.querySelector('main svg')?.checkVisibility()).toBe(true);
});

test('a puzzle without a flat picture is shown in 3D, but for a text that it refuses', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  root.render(<ScramblePreview event="ivy" scramble="R L' D" visualization="3D" />);
  await expect.poll(() => document.querySelector('canvas')?.toDataURL().length).toBeGreaterThan(5000);
  root.render(<ScramblePreview event="ivy" scramble="R2" visualization="3D" />);
  await expect.poll(() => document.querySelector('main svg')?.textContent).toBe('no preview');
  // The canvas must still be in the page, only invisible: were it removed, this would be undefined
  // and the test would fail.
  expect(document.querySelector('canvas')?.checkVisibility()).toBe(false);
});

test('a rotation that only the flat picture reads is drawn flat', async () => {
  root.render(<ScramblePreview event="444" scramble="Rv U" visualization="3D" />);
  await expect.poll(picture).toContain('<svg');
});
