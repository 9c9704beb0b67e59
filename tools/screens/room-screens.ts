/** The ways to the screens of an online room, with rivals who are only requests. */
import type { Page } from 'playwright';
import { seeStoppable } from './hands.ts';
import { LONG_EVENTS, pickEvent, seePicture } from './timer-screens.ts';

/**
 * Works from the timer's own screen. The wait lets callers go straight on to the lobby's controls.
 */
export async function goOnline(page: Page): Promise<void> {
  await page.locator('.shell-players-select button').click();
  await page.getByRole('option', { name: /^(Online|在线)$/ }).click();
  await page.locator('.online-battle').waitFor();
}

/** Answers with the room's code. */
export async function createRoom(page: Page): Promise<string> {
  await page.getByRole('button', { name: /^(Create room|创建房间)$/ }).click();
  await page.locator('.online-battle .scramble-text').waitFor();
  return page.locator('.room-code b').innerText();
}

/** When the run began by the machine's clock, whatever the page's wall clock says: a frame's moment less the time it shows, in the promptest of ten. */
export const startOfRun = (page: Page) =>
  page.evaluate(async () => {
    // A frame showing 1.20 at 50,000 ms after the time origin puts the start at 48,800 ms. A late
    // display shows too little and so gives too late a start, which is why the least of the ten is
    // taken. Without a run the loop goes on waiting, and a text such as 1:02.30 would turn the
    // answer into NaN, so ask within the first minute.
    const starts: number[] = [];
    while (starts.length < 10) {
      await new Promise(requestAnimationFrame);
      const shown = document.querySelector('.timer-display.running')?.textContent;
      if (shown) starts.push(performance.timeOrigin + performance.now() - Number(shown) * 1000);
    }
    return Math.min(...starts);
  });

/**
 * Leaves the page in a room where one round is solved and the penalties are offered. The two
 * rivals exist only as requests to the server.
 */
async function finishRound(page: Page): Promise<void> {
  await goOnline(page);
  // The path starts with a slash, so only the origin of the page's address is kept.
  const room = new URL(`/v1/battle/rooms/${await createRoom(page)}`, page.url()).href;
  const join = async (data: object) => (await page.request.post(`${room}/join`, { data })).json();
  const { playerId: pid, playerToken } = await join({ name: 'Mira', iso2: 'BR' });
  const headers = { 'X-Battle-Token': playerToken };
  // Mira's 9.42 with +2 is in before the page's own solve begins. The token from her join goes
  // along in the header.
  await page.request.post(`${room}/result`, { headers, data: { pid, round: 1, t: 9420, p: '+2' } });
  // The second rival joins but sends no result, and the long name tries the layout.
  await join({ name: 'Somebody with a name that is much too long' });
  // Space is held until the timer is ready, and letting go starts the run. The next press must
  // wait for `seeStoppable`, or it is taken for a bounce and the run goes on.
  await page.keyboard.down('Space');
  await page.locator('.timer-display.ready').waitFor();
  await page.keyboard.up('Space');
  await seeStoppable(page);
  await page.keyboard.press('Space');
  await page.locator('.battle-penalties').waitFor();
  // Controls rest for a moment after a stop, so the clicks that callers make next have to wait for
  // this.
  await page.locator('html:not([data-stop-guard])').waitFor({ state: 'attached' });
}

const openDialog = (name: RegExp) => async (page: Page) => {
  await finishRound(page);
  await page.getByRole('button', { name }).click();
};

/**
 * The room is made first, so the event is picked inside it.
 */
const raceIn = (event: RegExp) => async (page: Page) => {
  await goOnline(page);
  await createRoom(page);
  await pickEvent(page, event);
  await seePicture(page);
};

export const roomScreens = {
  lobby: (page: Page) => goOnline(page).then(() => page.locator('.room-lobby h1').waitFor()),
  room: finishRound,
  'room-7x7': raceIn(LONG_EVENTS['7x7']),
  'room-megaminx': raceIn(LONG_EVENTS.megaminx),
  // Stops with the name's button clicked; nothing new is typed.
  async 'room-rename'(page: Page) {
    await finishRound(page);
    await page.locator('button.room-name').click();
  },
  'room-standings': openDialog(/^(Scramble history and results|历史打乱与战绩)$/),
  'room-settings': openDialog(/^(Room settings|房间管理)$/),
  'room-qr': openDialog(/^(Room QR code|房间二维码)$/),
};
