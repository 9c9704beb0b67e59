/** What four timers on one screen cost while they run. */
import { startTimers } from '../screens/battle-screens.ts';
import { startBuiltApp } from '../screens/built-app.ts';
import { scriptPerFrame } from './app.ts';
import { type Figure, medianOf } from './bench.ts';

/** React tells the hook of its developer tools of every commit, also in a built app. */
const countRenders = `window.renders = 0;
  window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = { supportsFiber: true, inject: () => 1, onCommitFiberRoot: () => renders++ };
  window.changed = new Set();
  new MutationObserver((records) => records.forEach(({ target }) => changed.add(target)))
    .observe(document, { subtree: true, childList: true, attributes: true, characterData: true });`;

export async function localBattleBench(): Promise<Figure[]> {
  const app = await startBuiltApp();
  try {
    const page = await app.open();
    // An init script runs only in documents loaded after it is added, hence the reload. The hook
    // has to be there before React starts, or its commits would go uncounted.
    await page.addInitScript(countRenders);
    await page.reload();
    await startTimers(page, 4);
    // The comma expression empties the set of changed nodes and returns the renders so far, so
    // both counts begin at the same moment, with the timers already started.
    const rendersBefore = await page.evaluate<number>('changed.clear(), renders');
    if (rendersBefore === 0) throw new Error('Renders are not being counted');
    const perFrame = await medianOf(3, () => scriptPerFrame(page));
    // The set holds a node once however often it changes, so four clocks that tick every frame can
    // stay within four nodes.
    const [renders, nodes] = await page.evaluate<[number, number]>('[renders, changed.size]');
    return [
      { what: 'script a frame while four timers run', measured: perFrame, atMost: 0.5 },
      { what: 'nodes that change meanwhile', measured: nodes, atMost: 4, unit: 'nodes' },
      { what: 'renders meanwhile', measured: renders - rendersBefore, atMost: 0, unit: 'renders' },
    ];
  } finally {
    await app.close();
  }
}
