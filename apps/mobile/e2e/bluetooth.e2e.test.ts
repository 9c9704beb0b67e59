/*
 * Plays cubes and a timer against the built app through the browser's Bluetooth emulation, from
 * the choice in the menu to the solve in storage. A device is brought near the page first and then
 * chosen; after that its turns or frames drive the scramble and the clock. Each test reads the
 * screen between packets, because the next packet means something only in the phase that the last
 * one brought about. Stored solves are read after a reopen, so they must have survived it.
 */
import { type SimulatedPeripheral, serviceOf } from '@tavrinel/client/devices/cubes/simulators/simulated-cube.ts';
import { ganTimerIds } from '@tavrinel/client/devices/timers/gan-timer.ts';
import { ganFrame } from '@tavrinel/client/devices/timers/simulated-timers.ts';
import { invertAlgText } from '@tavrinel/client/puzzles/notation/invert-alg-text.ts';
import { expect, test } from 'vitest';
import { chooseDevice, showCubeAsNet } from '../../../tools/screens/device-screens.ts';
import { handsOn, readout, seePhase, seeRestOver, seeStoppable } from '../../../tools/screens/hands.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { shownScramble, storedSolves } from '../../../tools/screens/stored-solves.ts';
import { appForTests } from './app-for-tests.ts';
import { BLUETOOTH, bringNear, connectCube } from './bluetooth.ts';

const app = appForTests(BLUETOOTH);

async function openApp() {
  const page = await app.open();
  return { page, first: await shownScramble(page) };
}

test('a smart cube is led through the scramble, times its own solve, and says when its link is lost', async () => {
  const { page, first } = await openApp();
  const { turn, loseLink } = await connectCube(page);
  await page.getByRole('img', { name: 'Live 3D smart-cube state' }).waitFor();
  await showCubeAsNet(page); // drawn in software, the 3D view would slow every packet
  const stillToTurn = async () =>
    (await page.locator('.scramble-token:is([data-state="current"], [data-state="pending"])').allInnerTexts()).join(
      ' ',
    );

  // The first move is made alone to see that exactly this token is ticked off; the others must
  // stay.
  const [opening = '', ...rest] = first.split(' ');
  await turn(opening);
  await expect.poll(stillToTurn).toBe(rest.join(' '));
  // Four turns off the path. The tokens then show the way back as well, so turning all that is
  // shown ends in the scrambled state.
  await turn('U R F L');
  await page.getByText('Back to scramble').waitFor();
  await turn(await stillToTurn());
  await page.getByText('Scrambled', { exact: true }).waitFor();
  await seePhase(page, 'ready');

  // The inverse of the scramble solves the cube. Half turns are split in two, as the cube reports
  // quarter turns: `F U2 R'` becomes `F U U R'`, the form in which the stored moves are compared
  // below.
  const quarterTurns = invertAlgText(first)
    .replace(/(\w)2'?/g, '$1 $1')
    .split(' ');
  // The first turn after the scramble starts the clock, so it is sent alone and the running phase
  // seen before the others follow.
  await turn(quarterTurns[0]!);
  await seePhase(page, 'running');
  await turn(quarterTurns.slice(1).join(' '));
  await seePhase(page, 'stopped');
  await seeRestOver(page);

  // The next scramble has to be on screen before it is read; an empty text would make the turns
  // below wrong.
  await expect.poll(stillToTurn).not.toBe('');
  const second = await stillToTurn();
  // The extra `R` after the full scramble is the first turn of the solve, so the link is lost
  // during a run.
  await turn(`${second} R`);
  await seeStoppable(page);
  await seeNotice(page, 'Smart cube disconnected.', loseLink);
  // The run outlives the link and is stopped by hand; it is stored with the single move that was
  // heard.
  await (await handsOn(page, 'keyboard')).stop();

  const [solve, cutOff, ...others] = await storedSolves(await app.reopen(page));
  expect(solve).toMatchObject({ scramble: first, device: { model: 'gocube', name: 'GoCube_F19B' } });
  expect(solve!.moves!.map(({ m }) => m)).toEqual(quarterTurns);
  expect(solve!.moves![0]!.ts).toBe(0);
  // A precision of -1 allows a difference of less than 5 milliseconds between the last turn and
  // the stored time.
  expect(solve!.moves!.at(-1)!.ts).toBeCloseTo(solve!.timeMs, -1);
  expect(solve!.stageSegments).toBeDefined();
  expect([cutOff, others]).toMatchObject([{ scramble: second, moves: [{ m: 'R' }] }, []]);
});

test('a smart cube whose link was lost is connected and heard again', async () => {
  const { page } = await openApp();
  const { turn, loseLink } = await connectCube(page);
  await seeNotice(page, 'Smart cube disconnected.', loseLink);

  await chooseDevice(page, /Smart cube/);
  await page.getByText('Connected, solved').waitFor();
  // One turn away from solved and one back: both changes show only if packets of the new
  // connection are heard.
  await turn('R');
  await page.getByText('Connected, solved').waitFor({ state: 'detached' });
  await turn("R'");
  await page.getByText('Connected, solved').waitFor();
});

test('a Bluetooth timer leaves its own time; a link lost during a solve leaves none', async () => {
  const { page, first } = await openApp();
  const services = [serviceOf(ganTimerIds.service, { [ganTimerIds.notify]: 'n' })];
  const timer: SimulatedPeripheral = { name: 'GAN-1234', services, notify() {}, receive() {} };
  const { loseLink } = await bringNear(page, timer);
  const tell = (...frame: Parameters<typeof ganFrame>) => timer.notify(ganTimerIds.notify, ganFrame(...frame));
  await chooseDevice(page, /Smart timer/);
  await page.locator('.device-badge').waitFor();
  await page.keyboard.press('Escape');

  for (const state of ['HANDS_ON', 'GET_SET', 'RUNNING'] as const) tell(state);
  await seePhase(page, 'running');
  tell('STOPPED', 61_234);
  // A new scramble shows that the first solve is finished, so the next `RUNNING` belongs to
  // another one.
  await expect.poll(() => shownScramble(page)).not.toBe(first);
  tell('RUNNING');
  await seePhase(page, 'running');
  await seeNotice(page, 'The connection to the timer was lost. This solve was not saved.', loseLink);
  expect(await readout(page).getAttribute('class')).not.toContain('running');

  // The timer's own 61.234 seconds are stored, not a time taken by the app, and the solve that was
  // cut off left no entry.
  expect(await storedSolves(await app.reopen(page))).toMatchObject([{ timeMs: 61_234, scramble: first }]);
});

test('without Bluetooth the menu says why no smart cube can be chosen', async () => {
  const { page } = await openApp();
  // An init script runs only in documents loaded after it was added, hence the reload.
  await page.addInitScript('delete Navigator.prototype.bluetooth');
  await page.reload();
  await page.locator('.device-center > button').click();
  const row = page.getByRole('menuitem', { name: 'Smart cube This browser offers no Bluetooth here' });
  expect(await row.isDisabled()).toBe(true);
});
