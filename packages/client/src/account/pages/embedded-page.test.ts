/*
 * Drives a real EmbeddedPage and a real TicketDelivery against a fake frame whose `postMessage` is
 * recorded, with fake timers in place of waiting. `loadedPage` brings a page to the point where
 * its frame has just loaded, and `answer` plays the page reporting where it is. The tests then
 * move the clock, load the frame again or send ticket results, and read the shown state and the
 * posted messages. The fake timers must be on before `loadedPage` runs, as attaching the frame
 * already starts the greeting interval.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EmbeddedPage } from './embedded-page.ts';
import { TicketDelivery } from './ticket-delivery.ts';

const site = 'https://site.example';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function loadedPage() {
  const postMessage = vi.fn();
  const frame = { contentWindow: { postMessage }, onload() {} };
  const page = new EmbeddedPage({ surface: 'account', site, bluetooth: false, network: () => 'online' });
  const issue = vi.fn(async () => ({ ticket: 'ticket', expiresIn: 1 }));
  const onFailure = vi.fn();
  const tickets = new TicketDelivery(page, () => ({ token: 'token', issue }), onFailure);
  page.goTo(`${site}/account`);
  page.attach(frame as unknown as HTMLIFrameElement);
  // `attach` has greeted the frame once by now; that call is wiped, so the counts below start at
  // the load.
  postMessage.mockClear();
  frame.onload();
  async function answer() {
    page.navigated(`${site}/account/keys`, 1);
    // Advancing by 0 ms lets the promise of `issue` settle, so the ticket message is the last one
    // posted. If the page answers again while that ticket is pending, nothing new is posted and
    // the same id comes back.
    await vi.advanceTimersByTimeAsync(0);
    return postMessage.mock.lastCall![0].requestId as string;
  }
  return { page, frame, postMessage, issue, onFailure, tickets, answer };
}

test('a page that never answers from the site is greeted 25 times, stays usable and gets no ticket', () => {
  const { page, postMessage, issue } = loadedPage();
  // The address begins with the site's text but has another origin, so `navigated` returns before
  // it stops the greeting.
  page.navigated(`${site}.evil.example/account`, 1);
  vi.advanceTimersByTime(60_000);
  // One greeting goes out at the load and 24 follow at 400 ms each, so the last comes after 9,600
  // ms, well within the minute.
  expect(postMessage.mock.calls.map(([, origin]) => origin)).toEqual(Array(25).fill(site));
  expect([page.shown.getState().surfaceStatus, page.surfaceDepth, issue.mock.calls.length]).toEqual(['ready', 0, 0]);
});

test.each([
  ['is loaded anew if it never answered', false, 'loading'],
  ['is found as it was left if it once did', true, 'ready'],
])('a silent page that is opened again %s', async (_, hasAnswered, status) => {
  const { page, frame, answer } = loadedPage();
  page.open();
  if (hasAnswered) await answer();
  // This load takes back the current answer but not the fact that there once was one, which is
  // what `open` looks at. It also drops the pending ticket, whose time-out would otherwise turn
  // the status to `error` during the minute.
  frame.onload();
  vi.advanceTimersByTime(60_000);
  page.open();
  expect(page.shown.getState().surfaceStatus).toBe(status);
});

test('a session is handed over once, however often the page moves', async () => {
  const { issue, onFailure, tickets, answer } = loadedPage();
  await answer();
  tickets.hear({ requestId: await answer(), ok: true });
  await answer();
  vi.advanceTimersByTime(60_000);
  expect([issue.mock.calls.length, onFailure.mock.calls.length]).toEqual([1, 0]);
});

test('a ticket that is not confirmed fails the page, and another try starts over where the page was', async () => {
  const { page, tickets, answer } = loadedPage();
  const first = await answer();
  // A result without an id matches no pending ticket, so the 10 seconds run out as if nothing had
  // been heard.
  tickets.hear({ requestId: undefined, ok: true });
  vi.advanceTimersByTime(10_000);
  expect(page.shown.getState().surfaceStatus).toBe('error');
  page.reloadSurface();
  expect(page.shown.getState()).toMatchObject({ surfaceStatus: 'loading', surfaceUrl: `${site}/account/keys` });
  const second = await answer();
  // The first id belongs to a ticket that the retry dropped, so its refusal must leave the new one
  // alone.
  tickets.hear({ requestId: first, ok: false });
  expect(page.shown.getState().surfaceStatus).toBe('ready');
  tickets.hear({ requestId: second, ok: false });
  expect(page.shown.getState().surfaceStatus).toBe('error');
});

test('a ticket that arrives after the frame has loaded something else is not posted', async () => {
  const { page, frame, postMessage } = loadedPage();
  page.navigated(site, 0);
  // The load comes before the promise of `issue` settles, so the ticket finds its delivery no
  // longer pending.
  frame.onload();
  await vi.advanceTimersByTimeAsync(0);
  expect(postMessage.mock.calls.filter(([message]) => message.ticket)).toEqual([]);
});
