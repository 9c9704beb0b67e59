/*
 * Checks, as a table of key, situation and expected decision, what a pressed key does on the
 * timer's screen. `decide` starts from a resting timer without a dialog, lays the row's changes
 * over it and folds the decision into a string: the command, its values, then `kept` for a
 * prevented default and `blurs` for a dropped focus.
 */
import { expect, test } from 'vitest';
import { effectiveKeymap } from '../records/settings/key-bindings.ts';
import { type KeyDownInput, keyDownDecision } from './timer-keys.ts';

/**
 * Both groups are partial on their own, so a row can name a single flag and keep the other
 * defaults.
 */
interface Situation extends Partial<Omit<KeyDownInput, 'input' | 'target'>> {
  input?: Partial<KeyDownInput['input']>;
  target?: Partial<KeyDownInput['target']>;
}

function decide(code: string, { input, target, ...rest }: Situation): string {
  const { command, preventDefault, blurActiveElement } = keyDownDecision({
    input: { code, repeat: false, shiftKey: false, ctrlKey: false, metaKey: false, altKey: false, ...input },
    target: { textEntry: false, select: false, noTimerRegion: false, ...target },
    modal: 'none',
    phase: 'idle',
    keymap: effectiveKeymap(),
    timingEnabled: true,
    multiStageActive: false,
    bldMemoActive: false,
    solveCount: 3,
    ...rest,
  });
  const { id, ...more } = command;
  // False flags drop out, so a split mark that leaves the default alone reads `mark-stage f2l`.
  return [id, ...Object.values(more), preventDefault && 'kept', blurActiveElement && 'blurs'].filter(Boolean).join(' ');
}

const onButton = { target: { noTimerRegion: true } };

// Several rows pin the order of the rules: Space counts even on a button, and a running timer
// takes Enter there too. Digit3 opens a solve when there are 3, but does nothing with 2.
test.each<[string, Situation, string]>([
  ['Space', {}, 'press-down kept blurs'],
  ['Space', onButton, 'press-down kept blurs'],
  ['Space', { input: { repeat: true } }, 'none kept'],
  ['Space', { target: { textEntry: true } }, 'none'],
  ['Space', { timingEnabled: false }, 'next-scramble kept blurs'],
  ['Space', { modal: 'blocking' }, 'none'],
  ['ArrowRight', { modal: 'hints-only' }, 'next-scramble kept'],
  ['ArrowRight', { modal: 'hints-only', phase: 'inspecting' }, 'none kept'],
  ['KeyZ', { modal: 'hints-only' }, 'none'],
  ['ArrowLeft', onButton, 'prev-scramble kept'],
  ['KeyZ', onButton, 'none'],
  ['Escape', onButton, 'none'],
  ['Escape', { phase: 'ready', ...onButton }, 'reset'],
  ['Escape', { phase: 'running' }, 'reset'],
  ['KeyJ', { phase: 'running' }, 'press-down kept'],
  ['Enter', { phase: 'running', ...onButton }, 'press-down kept'],
  ['KeyJ', { phase: 'running', input: { repeat: true } }, 'none'],
  ['Digit2', { phase: 'running', multiStageActive: true }, 'mark-stage f2l'],
  ['Digit2', { phase: 'running', multiStageActive: true, input: { shiftKey: true } }, 'press-down kept'],
  ['Enter', { phase: 'running', bldMemoActive: true }, 'mark-bld-memo kept'],
  ['KeyZ', { phase: 'holding' }, 'none'],
  ['KeyD', { input: { shiftKey: true } }, 'toggle-dns'],
  ['Digit2', {}, 'toggle-plus2'],
  ['Digit3', {}, 'open-solve 3'],
  ['Digit3', { solveCount: 2 }, 'none'],
  ['Digit3', { input: { ctrlKey: true } }, 'none'],
])('%s, %o: %s', (code, situation, decision) => {
  expect(decide(code, situation)).toBe(decision);
});
