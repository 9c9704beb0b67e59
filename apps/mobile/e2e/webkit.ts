/** WebKit, which iPhones run, spoken to through its WebDriver: Playwright cannot drive the one that Debian has. */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { vi } from 'vitest';

export const hasWebKit = ['WebKitWebDriver', 'xvfb-run'].every((name) => spawnSync('which', [name]).status === 0);

/**
 * Listening on port 0 has the system pick a free one. The server is closed before the number is
 * returned, so that the driver can bind to it.
 */
async function freePort(): Promise<number> {
  const server = createServer().listen(0);
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  await once(server.close(), 'close');
  return port;
}

/**
 * Starts the driver under a virtual display, waits until it answers, opens a session and returns
 * controls bound to that session. The caller has to call `close` in the end.
 */
export async function startWebKit() {
  const port = await freePort();
  // A group of its own, so that the display and the browser end with it.
  const driver = spawn('xvfb-run', ['-a', 'WebKitWebDriver', `--port=${port}`], { detached: true, stdio: 'ignore' });
  // The negative number signals the whole process group, whose id is the pid of the detached
  // child.
  const close = () => void process.kill(-driver.pid!);

  // WebDriver wraps results and errors alike in `value`. Errors are thrown, which is what makes
  // `patiently` try again.
  async function call<Value>(method: string, path: string, body?: object): Promise<Value> {
    const response = await fetch(`http://127.0.0.1:${port}${path}`, {
      method,
      body: body ? JSON.stringify(body) : null,
    });
    const { value } = await response.json();
    if (!response.ok) throw new Error(`${path}: ${value.error} ${value.message}`);
    return value;
  }
  const patiently = <Value>(attempt: () => Promise<Value>) => vi.waitFor(attempt, { timeout: 30_000 });

  const { sessionId } = await patiently(() => call('GET', '/status'))
    .then(() => call<{ sessionId: string }>('POST', '/session', { capabilities: {} }))
    .catch((error) => {
      // The caller never gets `close` when the start fails, so the processes are ended here.
      close();
      throw error;
    });
  const post = <Value>(path: string, body = {}) => call<Value>('POST', `/session/${sessionId}${path}`, body);
  const run = <Value>(script: string, ...args: unknown[]) => post<Value>('/execute/sync', { script, args });

  return {
    close,
    run,
    visit: (url: string) => post('/url', { url }),
    reload: () => post('/refresh'),
    resize: (width: number, height: number) => post('/window/rect', { width, height }),
    // Down and up are separate requests; the shared id `keys` lets the driver remember in between
    // that the key is held.
    space: (type: 'keyDown' | 'keyUp') =>
      post('/actions', { actions: [{ type: 'key', id: 'keys', actions: [{ type, value: ' ' }] }] }),
    click: (xpath: string) =>
      patiently(async () => {
        // The reply holds the element's reference under one fixed key, so its only value is taken.
        // Each attempt looks the element up anew, as a redraw may have replaced it.
        const [element] = Object.values(await post<object>('/element', { using: 'xpath', value: xpath }));
        await post(`/element/${element}/click`);
      }),
    /** Waits for the element, and for its text to have the form. */
    see: (selector: string, form = /^/) =>
      patiently(async () => {
        const text = await run<string | null>('return document.querySelector(arguments[0])?.innerText', selector);
        // A null stands for no element and fails even the default form, which fits any text.
        if (text === null || !form.test(text)) throw new Error(`${selector} shows ${text}, not ${form}`);
        return text;
      }),
  };
}
