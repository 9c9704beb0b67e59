/*
 * Follows a shortcut from stored overrides through cleaning, merging with the defaults and
 * rebinding to its label. The expected values rest on the real `defaultKeymap`, so a change to its
 * keys for these commands can break them.
 */
import { expect, test } from 'vitest';
import { bindingLabel, bindingsForCommand, captureBinding, rebindCommand } from './key-binding-changes.ts';
import { effectiveKeymap, normalizeKeymap } from './key-bindings.ts';

test('stored changes keep only what can be a shortcut', () => {
  // Space is reserved, "Ctrl+KeyA" does not fit the pattern of a binding and 'fly' is no command.
  // The null stays, since it takes a default away.
  const stored = { KeyQ: 'toggle-dnf', Space: 'delete-last', 'Ctrl+KeyA': 'toggle-dnf', KeyZ: null, KeyW: 'fly' };
  expect(normalizeKeymap(stored)).toEqual({ KeyQ: 'toggle-dnf', KeyZ: null });
  expect([normalizeKeymap(['KeyQ']), normalizeKeymap(undefined)]).toEqual([{}, {}]);
});

test('a command given a new key loses all others', () => {
  const changes = rebindCommand({}, effectiveKeymap(), 'next-scramble', 'KeyZ');
  // By default the command has two keys, so both get a null.
  expect(changes).toEqual({ Comma: null, ArrowRight: null, KeyZ: 'next-scramble' });
  const keymap = effectiveKeymap(changes);
  expect(bindingsForCommand(keymap, 'next-scramble')).toEqual(['KeyZ']);
  // KeyZ was the only default key of this command.
  expect(bindingsForCommand(keymap, 'delete-last')).toEqual([]);
});

test.each([
  ['Escape', {}, { kind: 'cancel' }],
  ['ShiftLeft', { shiftKey: true }, { kind: 'wait-for-key' }],
  ['KeyK', { ctrlKey: true }, { kind: 'reject', reason: 'browser-modifier', binding: null }],
  ['Enter', { shiftKey: true }, { kind: 'reject', reason: 'reserved', binding: 'Shift+Enter' }],
  ['KeyD', { shiftKey: true }, { kind: 'bind', binding: 'Shift+KeyD' }],
])('capturing %s with %o', (code, held, result) => {
  const up = { shiftKey: false, ctrlKey: false, metaKey: false, altKey: false };
  expect(captureBinding({ code, ...up, ...held })).toEqual(result);
});

test('labels show what is printed on the key', () => {
  expect(['Shift+Digit2', 'KeyZ', 'Backspace', 'F5'].map(bindingLabel)).toEqual(['Shift + 2', 'Z', '⌫', 'F5']);
});
