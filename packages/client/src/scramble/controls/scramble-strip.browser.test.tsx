/*
 * Lays the strip out in a real browser in rooms of fixed size and measures what comes of it,
 * because the fit depends on true widths and heights. Each test sets the viewport first, then
 * mounts through showIn, which hands back the text element to be measured. Where a later fit may
 * still change the result, the test polls instead of reading once.
 */
import { createRef, type ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { TimingSurface } from '../../timer/surface/timing-surface.tsx';
import { ScrambleStrip, type ScrambleStripProps } from './scramble-strip.tsx';
import '../../ui/tokens.css';
import '../../ui/page.css';

const showStrip = (width: number, height: number, props: ScrambleStripProps): Element =>
  showIn(width, height, <ScrambleStrip {...props} />);

function showIn(width: number, height: number, content: ReactNode): Element {
  const room = document.body.appendChild(document.createElement('div'));
  room.style.cssText = `display: flex; width: ${width}px; height: ${height}px`;
  const root = createRoot(room);
  // Registered before rendering, so the room also goes away when the render or a later expectation
  // fails, and cannot take space from the next test.
  onTestFinished(() => {
    root.unmount();
    room.remove();
  });
  // Forces the render and its layout effects to finish now; otherwise the query below would run on
  // an empty room.
  flushSync(() => root.render(content));
  return room.querySelector('.scramble-text')!;
}

/**
 * Seven rows of 42 characters, within the 48 that the strip still treats as rows and never wraps.
 */
const megaminx = Array.from({ length: 7 }, () => `${'R++ D-- '.repeat(5)}U'`).join('\n');

test.each([
  { width: 430, height: 90, pans: false },
  { width: 430, height: 60, pans: true },
  { width: 800, height: 52, pans: false },
])(
  'on a phone on its side, no row of moves is lost sideways in $width × $height px',
  async ({ width, height, pans }) => {
    await page.viewport(844, 390);
    const text = showStrip(width, height, { scramble: megaminx });
    expect(text.scrollWidth).toBe(text.clientWidth);
    // Moves that do not fit may only overflow downwards, where they can be panned to.
    expect(text.scrollHeight > text.clientHeight).toBe(pans);
  },
);

// Rows ignore a font scale above 1 and so fit whole, while the 900 characters of the long line
// overflow the room.
test.each([
  { kind: 'rows', scramble: megaminx, goesOn: false },
  { kind: 'a long line', scramble: "3Rw2 Uw' ".repeat(100), goesOn: true },
])('in large letters, $kind of moves shows all of them or that more follow', async ({ scramble, goesOn }) => {
  await page.viewport(390, 844);
  const text = showStrip(358, 250, { scramble, fontScale: 2.5 });
  // A mask on the text is the sign that more moves follow.
  const showsMore = () => getComputedStyle(text).maskImage !== 'none';
  expect(text.scrollWidth).toBe(text.clientWidth);
  expect(showsMore()).toBe(goesOn);
  // The first fit after the layout goes back to the beginning.
  const showsMoreAt = (part: number) => () => {
    // Set anew at each poll, since a fit in between resets it; for a part of 1 the browser stops
    // at the last possible position.
    text.scrollTop = text.scrollHeight * part;
    return showsMore();
  };
  await expect.poll(showsMoreAt(1)).toBe(false);
  await expect.poll(showsMoreAt(0.6)).toBe(goesOn);
});

test('a long scramble takes the room that a low readout leaves', async () => {
  await page.viewport(844, 390);
  const slot = <ScrambleStrip scramble={"3Rw2 Uw' ".repeat(30)} />;
  const text = showIn(
    800,
    300,
    <TimingSurface
      surfaceRef={createRef()}
      phase="idle"
      digits="0"
      fontSize="20px"
      scrambleAbove
      scrambleSlot={slot}
    />,
  );
  const size = () => Number.parseFloat(getComputedStyle(text).fontSize);
  // Taken right after the first fit. The 270 characters are past the strip's short length, so
  // their size follows the room and can still grow.
  const beforeReadout = size();
  await expect.poll(size).toBeGreaterThan(beforeReadout);
});

test('pairs without blanks between them go on in the next line', async () => {
  await page.viewport(390, 844);
  const text = showStrip(358, 250, { scramble: '(1,0)/(-3,3)/(2,-1)/(-2,1)/(3,0)/(0,-3)/' });
  // Forty characters count as short, so the text must keep its full size and wrap behind a slash,
  // not shrink into one line.
  expect(getComputedStyle(text).fontSize).toBe('26px');
});

// The last case has 180 characters without a blank, which the strip puts in a single token because
// of the hyphens, so the break has to happen inside it.
test.each([
  { what: 'a pair stays within the width', scramble: '(-5, -4)/(-2, -3)/', width: 200, height: 400 },
  { what: 'a line stays within a low room', scramble: "R U2 F2 R' U F R2 U", width: 800, height: 40 },
  { what: 'a word without end breaks', scramble: `${'R-U'.repeat(60)} U`, width: 300, height: 400 },
])('in large letters, $what', async ({ scramble, width, height }) => {
  await page.viewport(844, 600);
  const text = showStrip(width, height, { scramble, fontScale: 2.5 });
  expect(text.scrollWidth).toBe(text.clientWidth);
  // A line's own space may reach a little further than its letters.
  expect(text.clientHeight).toBeLessThan(height + 4);
});
