/*
 * Lists the commands with their keys and lets a person rebind, unbind or reset them. Pressing a
 * command's key button starts a capture; while it lasts, a listener on the window takes every key
 * press and `captureBinding` decides whether it cancels, is rejected or becomes the new key.
 * Changes leave as functions over the stored overrides, never as finished values. The component
 * itself holds only the command being captured and the last rejection.
 */
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { Localize, LocalizedText } from '../../base/localized-text.ts';
import {
  bindingLabel,
  bindingsForCommand,
  captureBinding,
  rebindCommand,
  unbindCommand,
} from '../../records/settings/key-binding-changes.ts';
import {
  effectiveKeymap,
  type KeymapCommand,
  type KeymapOverrides,
  keymapCommands,
} from '../../records/settings/key-bindings.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { keymapSettingIds, settingFields } from '../setting-contracts.ts';
import { LabelledRow, SettingsSection } from '../settings-rows.tsx';
import './keymap-settings.css';

/**
 * Taken by position, in the order of `keymapSettingIds`.
 */
const [keymapField, resetField] = settingFields(keymapSettingIds);

const texts = {
  pressKey: { en: 'Press a key… (Esc to cancel)', zh: '按下新按键…（Esc 取消）' },
  unbound: { en: 'Unbound', zh: '未绑定' },
  unbind: { en: 'Unbind', zh: '解除' },
  browserKeys: {
    en: 'Ctrl / Cmd / Alt combinations belong to the browser',
    zh: 'Ctrl / Cmd / Alt 组合键留给浏览器，不能占用',
  },
} satisfies Record<string, LocalizedText>;

const reservedText = (binding: string): LocalizedText => ({
  en: `${bindingLabel(binding)} is the timer's own key (start / stop / cancel) and can't be rebound`,
  zh: `${bindingLabel(binding)} 是计时器自己的按键（开始 / 停止 / 取消），不能改绑`,
});

export interface KeymapSettingsProps {
  overrides: KeymapOverrides;
  /** Receives how the stored overrides are to change. */
  onChange: (change: (overrides: KeymapOverrides) => KeymapOverrides) => void;
  localize: Localize;
}

/** Every command with its keys; a press on them asks for a new one. */
export function KeymapSettings({ overrides, onChange, localize }: KeymapSettingsProps) {
  const keymap = useMemo(() => effectiveKeymap(overrides), [overrides]);
  // One command at most waits for a key; null means that none does.
  const [capturing, setCapturing] = useState<KeymapCommand | null>(null);
  const [rejection, setRejection] = useState<LocalizedText | null>(null);

  // Starts a capture, moves it to another command or, with null, ends it. The rejection goes in
  // the same step, since it belonged to the earlier attempt.
  const captureFor = (command: KeymapCommand | null) => {
    setCapturing(command);
    setRejection(null);
  };
  // As an effect event it sees the current `capturing` and `onChange`, although the listener stays
  // attached across renders.
  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    // Both calls come before the early return, so that repeats of a held key are swallowed too and
    // neither scroll the page nor reach other key handlers.
    event.preventDefault();
    event.stopImmediatePropagation();
    // Enter pressed on the button starts the capture, and its repeats while held would otherwise
    // be taken as the new key.
    if (event.repeat || !capturing) return;
    const capture = captureBinding(event);
    if (capture.kind === 'cancel') captureFor(null);
    if (capture.kind === 'reject') {
      const { reason, binding } = capture;
      // The capture goes on after a rejection, so another key can be tried at once.
      setRejection(reason === 'reserved' && binding ? reservedText(binding) : texts.browserKeys);
    }
    if (capture.kind === 'bind') {
      // The effective keymap is computed from `current` and not from the rendered one, so a change
      // made in between is not overwritten.
      onChange((current) => rebindCommand(current, effectiveKeymap(current), capturing, capture.binding));
      captureFor(null);
    }
  });
  // Reduced to a boolean, so that moving the capture to another command does not attach the
  // listener anew.
  const isCapturing = capturing !== null;
  useEffect(() => {
    if (!isCapturing) return;
    const take = (event: KeyboardEvent) => takeKey(event);
    // The capture phase lets this run before handlers further down the page. The removal needs the
    // same `true`, or the listener would stay.
    window.addEventListener('keydown', take, true);
    return () => window.removeEventListener('keydown', take, true);
  }, [isCapturing]);

  return (
    <SettingsSection title={localize(keymapField.copy)} data-setting-id={keymapField.id} data-no-timer="">
      {keymapCommands.map(({ id, label }) => {
        // With no bindings this is an empty string, which hides the unbind button and brings up
        // the "Unbound" text.
        const bindings = bindingsForCommand(keymap, id).map(bindingLabel).join(' / ');
        const isCaptured = capturing === id;
        return (
          <LabelledRow key={id} label={localize(label)}>
            {bindings && !isCaptured && (
              <Button
                tone="quiet"
                onClick={() => onChange((current) => unbindCommand(current, effectiveKeymap(current), id))}
              >
                {localize(texts.unbind)}
              </Button>
            )}
            <Button
              className="key-binding"
              data-capturing={isCaptured ? '' : undefined}
              onClick={() => captureFor(isCaptured ? null : id)}
            >
              {isCaptured ? localize(texts.pressKey) : bindings || localize(texts.unbound)}
            </Button>
          </LabelledRow>
        );
      })}
      <p className="key-rejection" role="alert">
        {rejection && localize(rejection)}
      </p>
      <div className="action-row" data-setting-id={resetField.id}>
        <Button onClick={() => onChange(() => ({}))}>{localize(resetField.copy)}</Button>
      </div>
    </SettingsSection>
  );
}
