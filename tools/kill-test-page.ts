/** Runs in the browser: starts as the app starts, tells what it finds, and adds solves until it is killed. */

import { activeEventSolves, parseTimerBackup } from '@tavrinel/client/records/timer-document.ts';
import { PendingSolves } from '@tavrinel/client/store/pending-solves.ts';
import { DatabaseTimerDriver } from '@tavrinel/client/store/timer-database.ts';
import { type NewSolve, TimerStore } from '@tavrinel/client/store/timer-store.ts';

export type Tabs = 'one tab' | 'two tabs in turn' | 'two tabs at once';

export type PageNews =
  | { kind: 'started' }
  | { kind: 'found'; ids: string[]; leftovers: number }
  /** "safe": written alone, which is when the app shows it. "stored": in the document. */
  | { kind: 'safe' | 'stored'; id: string }
  | { kind: 'fault'; text: string };

/** Enough for the browser to keep the document in a file of its own, as it does for everybody after some weeks. */
const FIRST_SOLVES = 2000;

const solve: NewSolve = {
  timeMs: 12_345,
  penalty: 'ok',
  scramble: "R U2 F' L2 D B2 R' U F2 L D2 B' U2 R2 F L2 U' D2 B R2",
  event: '333',
};

const wishes = new URLSearchParams(location.search);
const tabs = wishes.get('tabs') as Tabs;
const driver = new DatabaseTimerDriver();
const store = new TimerStore(driver);
const pending = new PendingSolves();

const tell = (news: PageNews) => fetch(`/news${location.search}`, { method: 'POST', body: JSON.stringify(news) });

async function inspect(): Promise<void> {
  await tell({ kind: 'started' });
  let data = await store.load();
  if (wishes.get('round') === '0') {
    const { activeSessionId } = data.database;
    const solves = Array.from({ length: FIRST_SOLVES }, () => pending.stamp(solve, activeSessionId, '').solve);
    const dataBySession = { [activeSessionId]: { [solve.event]: solves } };
    data = await store.save({ ...data, database: { ...data.database, dataBySession } });
  }
  const leftovers = await pending.list();
  for (const entry of leftovers) data = await pending.settle(entry, store);
  const [backup] = await store.listBackups();
  if (backup && !parseTimerBackup((await driver.readBackup(backup.key)) ?? '', data.settings)) {
    throw new Error('The newest backup fails its checks');
  }
  await tell({ kind: 'found', ids: activeEventSolves(data, '333').map(({ id }) => id), leftovers: leftovers.length });
}

async function addSolves(): Promise<never> {
  const { activeSessionId } = (await store.load()).database;
  const add = async () => {
    const entry = pending.stamp(solve, activeSessionId, '');
    await pending.keep(entry);
    void tell({ kind: 'safe', id: entry.solve.id });
    await pending.settle(entry, store);
    void tell({ kind: 'stored', id: entry.solve.id });
  };
  for (;;) await (tabs === 'two tabs in turn' ? navigator.locks.request('turn', add) : add());
}

try {
  if (!wishes.has('second')) {
    await inspect();
    if (tabs !== 'one tab') window.open(`${location.href}&second`, '_blank', 'noopener');
  }
  await addSolves();
} catch (error) {
  await tell({ kind: 'fault', text: String(error) });
}
