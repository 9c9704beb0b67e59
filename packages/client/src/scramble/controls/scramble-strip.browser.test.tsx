import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { ScrambleStrip } from './scramble-strip.tsx';
import '../../ui/tokens.css';
import '../../ui/page.css';

const megaminx = Array.from({ length: 7 }, () => `${'R++ D-- '.repeat(5)}U'`).join('\n');

test.each([
  { width: 430, height: 90, pans: false },
  { width: 430, height: 60, pans: true },
  { width: 800, height: 52, pans: false },
])(
  'on a phone on its side, no row of moves is lost sideways in $width × $height px',
  async ({ width, height, pans }) => {
    await page.viewport(844, 390);
    const room = document.body.appendChild(document.createElement('div'));
    room.style.cssText = `display: flex; width: ${width}px; height: ${height}px`;
    const root = createRoot(room);
    onTestFinished(() => {
      root.unmount();
      room.remove();
    });
    flushSync(() => root.render(<ScrambleStrip scramble={megaminx} />));
    const text = room.querySelector('.scramble-text')!;
    expect(text.scrollWidth).toBe(text.clientWidth);
    expect(text.scrollHeight > text.clientHeight).toBe(pans);
  },
);
