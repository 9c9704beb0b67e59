/*
 * Drives the dialog in a real browser by keyboard and click, with a `load` that the test answers
 * by hand. `openDialog` collects each request with its text, signal and answer, so a test decides
 * when a load ends and how.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { solvesOf } from '../../records/solve-fixtures.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { PasteReplayDialog } from './paste-replay-dialog.tsx';
import '../../ui/tokens.css';
import '../../ui/page.css';

const [solve] = solvesOf([9]);
const press = (keys: string) => act(() => userEvent.keyboard(keys));
const alertText = () => document.querySelector('[role="alert"]')?.textContent;

function openDialog() {
  // Tells React that updates here are wrapped in `act`; without it React warns.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const loads: { text: string; signal: AbortSignal; answer: (solve?: SolveRecord | Promise<never>) => void }[] = [];
  const [onOpen, onClose] = [vi.fn(), vi.fn()];
  const load = (text: string, signal: AbortSignal) =>
    new Promise<SolveRecord | undefined>((answer) => loads.push({ text, signal, answer }));
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  act(() => root.render(<PasteReplayDialog language="en" load={load} onOpen={onOpen} onClose={onClose} />));
  onTestFinished(() => act(() => root.unmount()));
  return { loads, onOpen, onClose };
}

test('a failed load keeps the text for another try', async () => {
  const { loads, onOpen, onClose } = openDialog();
  // Typing needs no click, as the field takes the focus on opening. The first Enter finds no text
  // and the last one a running load, so only one request is made.
  await press('{Enter}abc{Enter}{Enter}');
  // Answering with a rejected promise makes the promise from `load` reject too.
  await act(async () => loads[0]!.answer(Promise.reject(new Error('offline'))));
  expect(alertText()).toMatch(/^Unable to read this replay/);
  // The letter lands behind the kept text only because the focus came back after the failure.
  await press('d');
  expect(alertText()).toBeUndefined();
  await press('{Enter}');
  await act(async () => loads[1]!.answer(solve));
  expect(loads.map(({ text }) => text)).toEqual(['abc', 'abcd']);
  expect([onOpen.mock.calls, onClose.mock.calls]).toEqual([[[solve]], [[]]]);
});

test('what arrives after closing is not opened', async () => {
  const { loads, onOpen } = openDialog();
  await press('abc{Enter}');
  await act(() => page.getByRole('button', { name: 'Close' }).click());
  // The answer still arrives although the signal was aborted, so the dialog itself has to drop it.
  await act(async () => loads[0]!.answer(solve));
  expect([loads[0]!.signal.aborted, onOpen.mock.calls]).toEqual([true, []]);
});
