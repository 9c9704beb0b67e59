/** How a user sees and changes the shortcuts. */
import {
  bindingOf,
  type KeyInput,
  type Keymap,
  type KeymapCommand,
  type KeymapOverrides,
  reservedBindings,
} from './key-bindings.ts';

/**
 * Goes by the keymap's own key order. A command without a key gives an empty list.
 */
export const bindingsForCommand = (keymap: Readonly<Keymap>, command: KeymapCommand): string[] =>
  Object.keys(keymap).filter((binding) => keymap[binding] === command);

/**
 * In a rejection, `binding` is null for 'browser-modifier' and names the key for 'reserved'.
 */
export type BindingCapture =
  | { kind: 'cancel' | 'wait-for-key' }
  | { kind: 'reject'; reason: 'reserved' | 'browser-modifier'; binding: string | null }
  | { kind: 'bind'; binding: string };

/** What a key means while a new shortcut is being asked for. */
export function captureBinding(input: KeyInput): BindingCapture {
  // Comes before the modifier check, so Escape cancels even with Ctrl held.
  if (input.code === 'Escape') return { kind: 'cancel' };
  // Shift sends its own key press before the key it modifies. Without this line it would be bound
  // as "Shift+ShiftLeft".
  if (input.code === 'ShiftLeft' || input.code === 'ShiftRight') return { kind: 'wait-for-key' };
  const binding = bindingOf(input);
  if (binding === null) return { kind: 'reject', reason: 'browser-modifier', binding };
  if (reservedBindings.includes(binding)) return { kind: 'reject', reason: 'reserved', binding };
  return { kind: 'bind', binding };
}

/** The new overrides; `keymap` is the one in effect. */
export function unbindCommand(
  overrides: KeymapOverrides,
  keymap: Readonly<Keymap>,
  command: KeymapCommand,
): KeymapOverrides {
  // The nulls are needed because `effectiveKeymap` lays the overrides over the defaults: merely
  // dropping an override would bring the default key back.
  const unbound = bindingsForCommand(keymap, command).map((binding) => [binding, null]);
  return { ...overrides, ...Object.fromEntries(unbound) };
}

/** Leaves the command with exactly this one binding, whatever that key meant before. */
export function rebindCommand(
  overrides: KeymapOverrides,
  keymap: Readonly<Keymap>,
  command: KeymapCommand,
  binding: string,
): KeymapOverrides {
  // The new binding must come last. If the command already has this key, `unbindCommand` has just
  // set it to null, and this entry restores it.
  return { ...unbindCommand(overrides, keymap, command), [binding]: command };
}

const keySymbols: ReadonlyMap<string, string> = new Map([
  ['Comma', ','],
  ['Period', '.'],
  ['Slash', '/'],
  ['Semicolon', ';'],
  ['Backquote', '`'],
  ['Minus', '-'],
  ['Equal', '='],
  ['BracketLeft', '['],
  ['BracketRight', ']'],
  ['Backslash', '\\'],
  ['Quote', "'"],
  ['Backspace', '⌫'],
  ['ArrowUp', '↑'],
  ['ArrowDown', '↓'],
  ['ArrowLeft', '←'],
  ['ArrowRight', '→'],
]);

/**
 * Codes without a symbol or prefix stay as they are, such as "F5".
 */
export const keyLabel = (code: string): string => keySymbols.get(code) ?? code.replace(/^(Key|Digit)/, '');

export const bindingLabel = (binding: string): string =>
  binding.startsWith('Shift+') ? `Shift + ${keyLabel(binding.slice('Shift+'.length))}` : keyLabel(binding);
