/*
 * One store, its reads held back by 50 ms, must still land a new session while another store keeps
 * writing to the same document.
 */
import { expect, it } from 'vitest';
import { DatabaseKeeper } from './document-keeper.ts';
import { DatabaseTimerDriver } from './timer-database.ts';
import { TimerStore } from './timer-store.ts';

it('a tab that reads slowly gets its change in beside one that writes without a pause', async () => {
  const busy = new TimerStore(new DatabaseTimerDriver({ keeper: new DatabaseKeeper() }));
  const keeper = new DatabaseKeeper();
  const read = keeper.read.bind(keeper);
  keeper.read = async (...inputs) => {
    const reading = await read(...inputs);
    await new Promise((resolve) => setTimeout(resolve, 50));
    return reading;
  };
  const slow = new TimerStore(new DatabaseTimerDriver({ keeper }));
  await busy.load();
  const change = slow.createSession('New').finally(() => {
    isDone = true;
  });
  // Assigned in time: the callback above runs asynchronously, after this line.
  let isDone = false;
  // 300 - holdMs alternates 100 and 200, so successive writes differ.
  for (let holdMs = 100; !isDone; holdMs = 300 - holdMs) await busy.updateSettings({ holdMs });
  await change;
  expect((await busy.load()).database.sessions.map(({ name }) => name)).toContain('New');
});
