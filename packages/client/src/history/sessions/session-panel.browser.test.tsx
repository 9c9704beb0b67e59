/*
 * Drives the session panel through a small owner that keeps the sessions in state, and checks the
 * focus, the dialog and the calls that reach the host. The owner changes its sessions only after
 * the mocked storing has resolved, so a test makes one operation fail or hang by giving storing a
 * special answer before the click. The last cases need no panel: they check the placement function
 * by its numbers.
 */
import { act, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { screenForTests } from '../../ui/screen-for-tests.ts';
import { SessionPanel, type SessionPanelHost, type SessionPanelProps } from './session-panel.tsx';
import { placeSessionPanel } from './session-panel-placement.ts';
import { sessionPanelLabels } from './session-panel-words.ts';
import '../../ui/tokens.css';
import '../../ui/page.css';

const { show, press } = screenForTests();

const button = (name: string) => page.getByRole('button', { name, exact: true });
const click = (name: string) => act(() => button(name).click());
/**
 * The label comes first and the text second: the trigger is known by its label, while a session's
 * button has none and gives its name.
 */
const focused = () => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent;
const names = () => [...document.querySelectorAll('.session-name')].map(({ textContent }) => textContent);
const dialog = () => document.querySelector('[role="dialog"]');

interface OwnerProps extends Pick<SessionPanelProps, 'confirm' | 'onOperationError'> {
  /** The sessions change once this has let an operation through. */
  storing: (operation: string, ...inputs: string[]) => Promise<void>;
}

function Owner({ storing, ...told }: OwnerProps) {
  const [sessions, setSessions] = useState(['Main', 'Evening'].map((name) => ({ id: name, name, createdTs: 0 })));
  const [activeSessionId, activate] = useState('Main');
  const host: SessionPanelHost = {
    activate: (id) => storing('activate', id).then(() => activate(id)),
    // Only records the call. No session is added or activated, so after a creation the trigger
    // still names the one that was active.
    create: (name, event) => storing('create', name, event),
    rename: (id, name) =>
      storing('rename', id, name).then(() =>
        setSessions(sessions.map((session) => (session.id === id ? { ...session, name } : session))),
      ),
    clear: (id) => storing('clear', id),
    delete: (id) => storing('delete', id).then(() => setSessions(sessions.filter((session) => session.id !== id))),
  };
  const inputs = { sessions, activeSessionId, host, ...told };
  return <SessionPanel {...inputs} event="222" labels={sessionPanelLabels('en')} />;
}

async function openPanel() {
  const storing = vi.fn(async (_operation: string, ..._inputs: string[]) => {});
  const confirm = vi.fn((_question: string) => true);
  const onOperationError = vi.fn();
  await show(<Owner {...{ storing, confirm, onOperationError }} />);
  await click('Switch session: Main');
  return { storing, confirm, onOperationError };
}

test('switching and creating close the panel and give the focus back', async () => {
  const { storing } = await openPanel();
  expect(focused()).toBe('Main');
  await press('{Shift>}{Tab}{/Shift}');
  expect(focused()).toBe('New session');
  await click('Evening');
  expect([dialog(), focused()]).toEqual([null, 'Switch session: Evening']);

  // The focus is on the trigger, so Enter opens the panel again.
  await press('{Enter}');
  await click('New session');
  // A name of blanks creates nothing: the panel stays open with the focus on the active session,
  // and storing gets no call for it.
  await press('  {Enter}');
  expect(focused()).toBe('Evening');
  await click('New session');
  // The blanks around the name are gone in the recorded call, which also carries the event given
  // to the panel.
  await press(' Blind {Enter}');
  expect([dialog(), focused()]).toEqual([null, 'Switch session: Evening']);
  expect(storing.mock.calls).toEqual([
    ['activate', 'Evening'],
    ['create', 'Blind', '222'],
  ]);
});

test('a failed rename keeps what was typed; closing forgets it and the failure', async () => {
  const { storing, onOperationError } = await openPanel();
  const failure = new Error('disk');
  // Fails only the next call; the one after it succeeds again.
  storing.mockRejectedValueOnce(failure);
  await click('Rename session: Evening');
  // The result is "Night" and not "EveningNight", so typing replaces the old name when the field
  // opens.
  await press('Night{Enter}');
  expect(dialog()?.textContent).toContain('Session change failed. Your existing data was kept.');
  expect(onOperationError.mock.calls).toEqual([[failure, 'rename']]);
  // Nothing is typed again: a second Enter sends the draft that outlasted the failure.
  await press('{Enter}');
  expect([names(), focused()]).toEqual([['Main', 'Night'], 'Night']);

  storing.mockRejectedValueOnce(failure);
  await click('Rename session: Main');
  await press('x{Enter}');
  // Closes the panel with both a draft and a failure in it. Opened again, it shows neither, and
  // Main has kept its name.
  await press('{Escape}');
  expect([dialog(), focused()]).toEqual([null, 'Switch session: Main']);
  await press('{Enter}');
  expect([names(), document.querySelector('[role="alert"]')]).toEqual([['Main', 'Night'], null]);
});

test('clearing and deleting ask first, hold the panel while they run, and leave one session', async () => {
  const { storing, confirm } = await openPanel();
  // The first question is answered with no, so storing must not be reached; later ones get the
  // default yes.
  confirm.mockReturnValueOnce(false);
  await click('Clear session solves: Main');
  expect(confirm).toHaveBeenLastCalledWith('Clear all solves in "Main"? This cannot be undone.');
  expect(storing).not.toHaveBeenCalled();

  let finish = () => {};
  // Keeps the deletion pending until the test calls finish, so that the panel can be looked at
  // while it runs.
  storing.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  await click('Delete session: Evening');
  // Neither key may close the panel or let the focus out. With all buttons disabled, the dialog
  // itself holds the focus.
  await press('{Escape}{Tab}');
  expect(document.activeElement).toBe(dialog());
  expect(document.querySelector('button:enabled')).toBeNull();
  await act(async () => finish());
  expect([names(), focused()]).toEqual([['Main'], 'Main']);
  // Main is the only session left, so it can no longer be deleted, and the title says why.
  expect(button('Delete session: Main').element()).toMatchObject({
    disabled: true,
    title: 'Keep at least one session',
  });
});

// The room below is the screen's height less 8, the bar, the trigger's lower edge and a gap of 6.
// Second case: 400 - 8 - 60 - 94 - 6 = 232, less than the content's 300. Third: 392 - 324 - 6 = 62
// is under 96, while above there are 280 - 6 - 8 = 266. Fourth: 122 - 52 - 6 = 64 below but -6
// above, so it stays below and keeps its least height of 96.
test.each([
  ['below, as high as its content', 844, 50, 0, { top: 100, maxHeight: 300 }],
  ['below, down to a bar', 400, 50, 60, { top: 100, maxHeight: 232 }],
  ['above, where two rows do not fit below', 400, 280, 0, { top: 8, maxHeight: 266 }],
  ['two rows high beside a keyboard', 130, 8, 0, { top: 58, maxHeight: 96 }],
])('the panel stands %s', (_where, screenHeight, top, inset, expected) => {
  const view = { left: 0, top: 0, right: 320, bottom: screenHeight };
  const trigger = { left: 100, top, right: 160, bottom: top + 44 };
  // The trigger is 60 wide, so the least width of 320 applies and is cut to the 304 between the
  // margins. That leaves 8 as the only possible left edge, although the trigger starts at 100.
  expect(placeSessionPanel(view, trigger, 300, inset)).toEqual({ left: 8, maxWidth: 304, ...expected });
});
