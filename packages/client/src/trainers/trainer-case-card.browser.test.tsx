/*
 * Clicks through the case card in a rendered page, with a solver whose promises stay open until
 * the test answers them. That makes the solving step observable and lets a card change while its
 * request is under way. The abort signals are recorded along with the answers.
 */
import { act } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { screenForTests } from '../ui/screen-for-tests.ts';
import { TrainerCaseCard, type TrainerCaseCardProps, type TrainerSolution } from './trainer-case-card.tsx';

const screen = screenForTests();
let asked: { signal: AbortSignal; answer: (solution: TrainerSolution | undefined) => void }[];
beforeEach(() => {
  asked = [];
});

const spec = { variant: 'eo', stage: 'eo_cross', colors: 'W', slot: 'best', lo: 1, hi: 7 } as const;
const solve = (signal: AbortSignal) =>
  new Promise<TrainerSolution | undefined>((answer) => asked.push({ signal, answer }));
const show = (change?: Partial<TrainerCaseCardProps>) =>
  screen.show(<TrainerCaseCard {...{ spec, solve }} depth={1} occurrenceKey="a" language="en" {...change} />);
const press = () => act(() => document.querySelector('button')?.click());
/**
 * Settles the latest request, and counts as a failure when called without a solution. The async
 * act lets the card's code after its await run before the next check.
 */
const answer = (solution?: TrainerSolution) => act(async () => asked.at(-1)?.answer(solution));
/**
 * Title, move count, button and status line, joined by bars; a trailing bar means that the status
 * is empty.
 */
const shown = () => [...document.querySelectorAll('.trainer-case-card > *')].map((part) => part.textContent).join('|');

test('a failure can be tried again, and a solution is asked for once', async () => {
  await show();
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

// A new key replaces the card and disabling keeps it, yet both must abort the request and return
// the button to its first step.
test.each([{ occurrenceKey: 'b' }, { disabled: true }])('%o silences an answer on its way', async (change) => {
  await show();
  press();
  await show(change);
  await answer({ notation: 'R' });
  expect([shown(), asked[0]?.signal.aborted]).toEqual(['EO Cross|1 move|Answer|', true]);
});
