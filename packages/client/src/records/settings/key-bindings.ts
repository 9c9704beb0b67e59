/**
 * Shortcuts: which keys give which commands. How a user changes that is in `key-binding-changes.ts`.
 *
 * Stored are only the user's changes to `defaultKeymap`; a change to `null` takes a default away.
 * Keys are named by their place on the keyboard, so a shortcut survives a change of layout.
 */

import type { LocalizedText } from '../../base/localized-text.ts';
import { asRecord } from '../../base/value-checks.ts';

export const keymapCommands = [
  { id: 'delete-last', label: { en: 'Delete last solve', zh: '删除最后一次成绩' } },
  { id: 'toggle-plus2', label: { en: 'Toggle +2', zh: '切换 +2' } },
  { id: 'toggle-dnf', label: { en: 'Toggle DNF', zh: '切换 DNF' } },
  { id: 'toggle-dns', label: { en: 'Toggle DNS', zh: '切换 DNS' } },
  { id: 'next-scramble', label: { en: 'Next scramble', zh: '下一个打乱' } },
  { id: 'prev-scramble', label: { en: 'Previous scramble', zh: '上一个打乱' } },
  { id: 'toggle-fullscreen', label: { en: 'Fullscreen', zh: '全屏' } },
] as const satisfies readonly { id: string; label: LocalizedText }[];

export type KeymapCommand = (typeof keymapCommands)[number]['id'];

/** From a binding such as "KeyZ" or "Shift+KeyD" to its command. */
export type Keymap = Record<string, KeymapCommand | null>;

/** The user's changes as they are stored. */
export type KeymapOverrides = Readonly<Record<string, string | null>>;

export const defaultKeymap: Readonly<Keymap> = Object.freeze({
  KeyZ: 'delete-last',
  Digit2: 'toggle-plus2',
  KeyD: 'toggle-dnf',
  'Shift+KeyD': 'toggle-dns',
  Comma: 'next-scramble',
  ArrowRight: 'next-scramble',
  ArrowLeft: 'prev-scramble',
  KeyF: 'toggle-fullscreen',
});

/** They start, stop and reset the timer and mark the memo split. */
export const reservedBindings: readonly string[] = Object.freeze([
  ...['Space', 'Shift+Space', 'Escape', 'Shift+Escape', 'Enter', 'Shift+Enter'],
]);

export interface KeyInput {
  code: string;
  shiftKey: boolean;
  ctrlKey: boolean;
  metaKey: boolean;
  altKey: boolean;
}

const commandIds: ReadonlySet<unknown> = new Set(keymapCommands.map(({ id }) => id));
const isBinding = (text: string): boolean => /^(Shift\+)?[A-Za-z][A-Za-z0-9]{0,63}$/.test(text);

export function normalizeKeymap(value: unknown): Keymap {
  return Object.fromEntries(
    Object.entries(asRecord(value)).filter(
      ([binding, command]) =>
        isBinding(binding) && !reservedBindings.includes(binding) && (command === null || commandIds.has(command)),
    ),
  ) as Keymap;
}

/** None with Ctrl, Command or Alt held: those belong to the browser and the system. */
export function bindingOf({ code, shiftKey, ctrlKey, metaKey, altKey }: KeyInput): string | null {
  if (ctrlKey || metaKey || altKey || !code) return null;
  return shiftKey ? `Shift+${code}` : code;
}

export function effectiveKeymap(overrides: KeymapOverrides = {}): Keymap {
  const bindings = Object.entries({ ...defaultKeymap, ...normalizeKeymap(overrides) });
  return Object.fromEntries(bindings.filter(([, command]) => command !== null));
}

export type KeyCommand =
  | { id: 'none' | 'press-down' | 'press-up' | 'reset' | 'mark-bld-memo' | KeymapCommand }
  | { id: 'mark-stage'; stage: 'cross' | 'f2l' | 'oll' }
  /** 1 is the last solve. */
  | { id: 'open-solve'; offsetFromLast: number };

export interface KeyDecision {
  command: KeyCommand;
  preventDefault: boolean;
  blurActiveElement: boolean;
}

export const makeKeyDecision = (
  command: KeyCommand = { id: 'none' },
  preventDefault = false,
  blurActiveElement = false,
): KeyDecision => ({ command, preventDefault, blurActiveElement });

export interface KeyUpInput {
  input: { code: string };
  target: { textEntry: boolean };
  modalOpen: boolean;
  timingEnabled: boolean;
}

export function keyUpDecision({ input, target, modalOpen, timingEnabled }: KeyUpInput): KeyDecision {
  if (modalOpen || target.textEntry || input.code !== 'Space') return makeKeyDecision();
  return makeKeyDecision({ id: timingEnabled ? 'press-up' : 'none' }, true);
}

/** Alt is not looked at: some keyboards need it to reach a digit. */
export const isPlainKey = ({ shiftKey, ctrlKey, metaKey }: Omit<KeyInput, 'code' | 'altKey'>): boolean =>
  !(shiftKey || ctrlKey || metaKey);
