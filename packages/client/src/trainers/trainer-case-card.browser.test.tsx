import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TrainerCaseCard, type TrainerCaseCardProps, type TrainerSolution } from './trainer-case-card.tsx';

let root: Root;
let asked: { signal: AbortSignal; answer: (solution: TrainerSolution | undefined) => void }[];
beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  root = createRoot(document.body.appendChild(document.createElement('main')));
  asked = [];
});
afterEach(() => {
  act(() => root.unmount());
  document.body.replaceChildren();
});

const spec = { variant: 'eo', stage: 'eo_cross', colors: 'W', slot: 'best', lo: 1, hi: 7 } as const;
const solve = (signal: AbortSignal) =>
  new Promise<TrainerSolution | undefined>((answer) => asked.push({ signal, answer }));
const show = (change?: Partial<TrainerCaseCardProps>) =>
  act(() =>
    root.render(<TrainerCaseCard {...{ spec, solve }} depth={1} occurrenceKey="a" language="en" {...change} />),
  );
const press = () => act(() => document.querySelector('button')?.click());
const answer = (solution?: TrainerSolution) => act(async () => asked.at(-1)?.answer(solution));
const shown = () => [...document.querySelectorAll('.trainer-case-card > *')].map((part) => part.textContent).join('|');

test('a failure can be tried again, and a solution is asked for once', async () => {
  show();
  press();
  expect(shown()).toBe('EO Cross|1 move|Solving|');
  await answer();
  expect(shown()).toBe('EO Cross|1 move|Retry|Could not solve.');
  press();
  await answer({ frame: 'z2', notation: 'R' });
  press();
  expect(shown()).toBe('EO Cross|1 move|Answer|');
  press();
  expect([shown(), asked.length]).toEqual(['EO Cross|1 move|Hide|z2 R', 2]);
});

test.each([{ occurrenceKey: 'b' }, { disabled: true }])('%o silences an answer on its way', async (change) => {
  show();
  press();
  show(change);
  await answer({ notation: 'R' });
  expect([shown(), asked[0]?.signal.aborted]).toEqual(['EO Cross|1 move|Answer|', true]);
});
