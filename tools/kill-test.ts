/**
 * Kills a real browser while it stores solves, again and again on one profile: npm run kill-test -- [kills]
 *
 * After every kill the document must pass its checks and hold each solve that a page had called safe. A kill ends all
 * of the browser's processes at once but leaves the system's buffers alone, so it stands for a crash, not a power cut.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { json } from 'node:stream/consumers';
import type { Plugin } from 'vite';
import { chromium } from './chromium.ts';
import type { PageNews, Tabs } from './kill-test-page.ts';
import { serveScript } from './script-page.ts';

const kills = Number(process.argv[3] ?? 300);
const layouts: readonly Tabs[] = ['one tab', 'two tabs in turn', 'two tabs at once'];
const switches = ['--headless', '--no-sandbox', '--no-first-run', '--disable-gpu', '--disable-popup-blocking'];
const LONGEST_ROUND_MS = 60_000;

const acknowledged = new Set<string>();
const totals = { storedBySecondTab: 0, leftovers: 0 };
let listener: ((news: PageNews, wishes: URLSearchParams) => void) | undefined;

const postbox: Plugin = {
  name: 'postbox',
  configurePreviewServer: ({ middlewares }) =>
    void middlewares.use('/news', async (request, response) => {
      // A letter that a kill cut short was never sent.
      const news = (await json(request).catch(() => undefined)) as PageNews | undefined;
      if (news) listener?.(news, new URLSearchParams(request.url?.split('?')[1]));
      response.end();
    }),
};

/** Resolves at the moment for the kill: some way into the start, or into the writing, or right at an acknowledgement. */
function followRound(round: number, tabs: Tabs, signal: AbortSignal): Promise<void> {
  const isLast = round === kills;
  const killsStart = round > 0 && !isLast && Math.random() < 0.15;
  let solvesToGo = 1 + Math.floor(Math.random() * 6);
  return new Promise((resolve, reject) => {
    const fail = (text: string) => reject(new Error(`After ${round} kills, ${tabs}: ${text}`));
    signal.addEventListener('abort', () => fail('the page stopped answering'));
    listener = (news, wishes) => {
      if (news.kind === 'safe' || news.kind === 'stored') acknowledged.add(news.id);
      if (wishes.get('round') !== String(round)) return;
      const isSecond = wishes.has('second');
      if (news.kind === 'fault') fail(news.text);
      if (news.kind === 'started' && killsStart) setTimeout(resolve, Math.random() * 200);
      if (news.kind === 'stored' && isSecond) totals.storedBySecondTab++;
      if (news.kind === 'safe' && (isSecond || tabs === 'one tab') && --solvesToGo === 0) {
        setTimeout(resolve, Math.random() < 0.25 ? 0 : Math.random() * 150);
      }
      if (news.kind !== 'found') return;
      const found = new Set(news.ids);
      const lost = [...acknowledged].filter((id) => !found.has(id));
      if (lost.length > 0) fail(`${lost.length} of ${acknowledged.size} solves are lost`);
      for (const id of found) acknowledged.add(id);
      totals.leftovers += news.leftovers;
      if (isLast) resolve();
    };
  });
}

const page = await serveScript('tools/kill-test-page.ts', [postbox]);
try {
  for (let round = 0; round <= kills; round++) {
    const tabs = layouts[round % layouts.length] as Tabs;
    const moment = followRound(round, tabs, AbortSignal.timeout(LONGEST_ROUND_MS));
    const address = `${page.address}?${new URLSearchParams({ round: String(round), tabs })}`;
    const browser = spawn(chromium() ?? 'chromium', [...switches, `--user-data-dir=${page.profile}`, address], {
      detached: true,
      stdio: 'ignore',
      env: { ...process.env, TMPDIR: page.scratch },
    });
    const exit = once(browser, 'exit');
    const kill = () => browser.pid && browser.exitCode === null && process.kill(-browser.pid, 'SIGKILL');
    process.once('SIGINT', kill);
    try {
      await Promise.race([moment, exit.then(() => Promise.reject(new Error('The browser ended before its kill')))]);
    } finally {
      process.off('SIGINT', kill);
      if (browser.signalCode === null) kill();
      await exit;
    }
    if (round % 25 === 24) console.log(`${round + 1} kills, ${acknowledged.size} solves`);
  }
  console.log(
    `${kills} kills: all ${acknowledged.size} solves are there, in a document that passes its checks.`,
    `A second tab stored ${totals.storedBySecondTab} of them; ${totals.leftovers} were taken up at a later start.`,
  );
} finally {
  await page.close();
}
