/** The pages of the web site that the app embeds. They hold nothing to read, but speak with the app as the real ones do. */
import { Hono } from 'hono';
import type { Accounts } from './accounts.ts';
import { fieldsOf, jsonBody, refuse } from './requests.ts';

/**
 * Both languages need the same keys. The names tools and account must also match the surfaces,
 * because pageOf looks up the title by surface.
 */
const words = {
  en: {
    ...{ tools: 'Tools of the stand-in site', account: 'Account of the stand-in site' },
    ...{ deeper: 'One page further', signIn: 'Sign in', signOut: 'Sign out' },
  },
  zh: { tools: '替代网站的工具页', account: '替代网站的账号页', deeper: '下一页', signIn: '登录', signOut: '退出' },
};

/**
 * Path and surface of each page. Every path is served twice, in English as it stands and in
 * Chinese behind /zh. The constant types keep each surface one of the two names that pageOf
 * accepts.
 */
const pages = [
  ['', 'tools'],
  ['/timer/marks', 'tools'],
  ['/scramble/gen', 'tools'],
  ['/wca/persons/:id', 'tools'],
  ['/account', 'account'],
] as const;

/** The app is the parent window, on this machine. */
const script = `
const { surface } = document.body.dataset;
const element = (id) => document.getElementById(id);
let app;
let depth = 0;
const say = (type, fields) => app && parent.postMessage({ type: 'tavrinel:mobile:' + type, surface, ...fields }, app);
function go(steps) {
  depth = Math.max(0, depth + steps);
  element('place').textContent = location.pathname + location.search + ' · ' + depth;
  say('navigation', { href: location.href, depth });
}
function show(name) {
  localStorage.name = element('who').textContent = name;
  element('in').hidden = Boolean(name);
  element('out').hidden = !name;
}
addEventListener('message', async ({ source, origin, data }) => {
  if (source !== parent || new URL(origin).hostname !== location.hostname || data?.surface !== surface) return;
  app = origin;
  if (data.type === 'tavrinel:mobile:init') go(0);
  if (data.type === 'tavrinel:mobile:back') go(-1);
  if (data.type === 'tavrinel:mobile:auth-clear') show('');
  if (data.type === 'tavrinel:mobile:web-session') {
    const answer = await fetch('/session', { method: 'POST', body: JSON.stringify({ ticket: data.ticket }) });
    if (answer.ok) show((await answer.json()).name);
    say('web-session-result', { requestId: data.requestId, ok: answer.ok });
  }
});
element('deeper').onclick = () => go(1);
if (surface === 'account') {
  show(localStorage.name ?? '');
  element('in').onclick = () => say('auth-request', { provider: null });
  element('out').onclick = () => {
    show('');
    say('auth-clear');
  };
}`;

/**
 * The surface does three things: it picks the title, decides whether the account buttons are
 * there, and goes into data-surface. The script reads it there, puts it on each message it sends,
 * and ignores messages that name another surface.
 */
function pageOf(language: keyof typeof words, surface: 'tools' | 'account'): string {
  const text = words[language];
  // The ids are those by which the script finds these elements, so a change to one needs a change
  // to the other. Both buttons are in the page from the start, and show hides one of them,
  // depending on whether there is a name.
  const account = `<p id="who"></p><button id="in">${text.signIn}</button> <button id="out">${text.signOut}</button>`;
  return `<!doctype html>
<html lang="${language}">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="color-scheme" content="light dark">
<title>${text[surface]}</title>
<style>body { margin: 16px; font: 16px system-ui } h1 { font-size: 20px } button { padding: 12px; font: inherit }</style>
<body data-surface="${surface}">
<h1>${text[surface]}</h1>
<p id="place"></p>
${surface === 'account' ? account : ''}
<button id="deeper">${text.deeper}</button>
<script type="module">${script}</script>
</html>`;
}

export function sitePages(accounts: Accounts): Hono {
  // The page's script posts the ticket that the app passed to it. It gets back only a name to
  // show, no token.
  const site = new Hono().post('/session', async (context) => {
    const ticket = fieldsOf(await jsonBody(context)).text('ticket', /^[\w-]{43}$/);
    // A ticket that cannot be redeemed ends in a 401, which the script reports to the app as a
    // web-session-result that is not ok.
    const { name } = accounts.webTickets.redeem(ticket) ?? refuse(401, 'invalid ticket');
    return context.json({ name });
  });
  for (const [path, surface] of pages) {
    // The empty path stands for the root, which has to be written as a slash here; behind the
    // language prefix it gives plain /zh.
    site.get(path || '/', (context) => context.html(pageOf('en', surface)));
    site.get(`/zh${path}`, (context) => context.html(pageOf('zh', surface)));
  }
  return site;
}
