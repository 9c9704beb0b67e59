/*
 * Turns a simulated Bluetooth cube through whole solves and watches the recap that follows. A
 * solve is a scramble read from the page, turned on the cube and then undone; the recap must show
 * that scramble, open the full page and vanish when the next run starts. A second test measures
 * whether the settings button still fits a narrow screen with a cube connected.
 */
import { invertAlgText } from '@tavrinel/client/puzzles/notation/invert-alg-text.ts';
import { expect, test } from 'vitest';
import { showCubeAsNet } from '../../../tools/screens/device-screens.ts';
import { seePhase, seeRestOver } from '../../../tools/screens/hands.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { seeReportComplete } from '../../../tools/screens/recon-screens.ts';
import { appForTests } from './app-for-tests.ts';
import { BLUETOOTH, connectCube } from './bluetooth.ts';

const app = appForTests(BLUETOOTH);

test("a smart cube's solve opens its recap, which leads to the whole page and leaves at the next start", async () => {
  const page = await app.open();
  await page.locator('.scramble-text').waitFor();
  const { turn } = await connectCube(page);
  await showCubeAsNet(page);
  const recap = page.getByRole('region', { name: 'Solve reconstruction' });
  // Reads the tokens still to be turned, current and pending, and turns them in one go. The text
  // is returned because the caller needs it to work out the solution.
  async function scrambleCube(): Promise<string> {
    const tokens = page.locator('.scramble-token:is([data-state="current"], [data-state="pending"])');
    await tokens.first().waitFor();
    const scramble = (await tokens.allInnerTexts()).join(' ');
    await turn(scramble);
    await seePhase(page, 'ready');
    return scramble;
  }

  const first = await scrambleCube();
  // The inverse of a scramble solves it: R U, for example, is undone by U' R'.
  await turn(invertAlgText(first));
  await recap.getByText(first, { exact: true }).waitFor();
  await seeReportComplete(page);
  await seeRestOver(page);
  await recap.getByRole('button', { name: 'Full screen' }).click();
  await page.getByRole('dialog', { name: '#1' }).locator('.step-move-list').waitFor();
  await page.locator('[data-history-action-id="solve.detail.close"]').click();
  await page.locator('.app-titlebar-close').click();

  // With the cube scrambled again an attempt is under way, so the recap is still there but its
  // scramble button must answer with a notice. The first turn after that starts the run and
  // removes the recap.
  await scrambleCube();
  await seeNotice(page, 'Finish or cancel the current attempt before changing timer controls.', () =>
    recap.getByRole('button', { name: 'Use this scramble' }).click(),
  );
  await turn('R');
  await seePhase(page, 'running');
  await recap.waitFor({ state: 'detached' });
});

test('the settings stay on the narrowest screen with a cube connected', async () => {
  const page = await app.open({ viewport: { width: 320, height: 640 } });
  await page.locator('.scramble-text').waitFor();
  await connectCube(page);
  // A bounding box is measured once, as the page stands, so these controls must be there before
  // the gear is measured.
  await page.locator('.difficulty-trigger').waitFor();
  await page.locator('.solver-button').waitFor();
  const gear = (await page.getByRole('button', { name: 'Settings', exact: true }).boundingBox())!;
  // The right edge is x plus width: a button 40 wide may begin at 280 at the latest.
  expect(gear.x + gear.width).toBeLessThanOrEqual(320);
});
