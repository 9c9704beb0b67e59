/*
 * Renders the background section of the battle settings: scramble scale, a colour or picture for
 * each player, and opacity. Each change leaves as a patch through onChange, and only the error
 * text is state of its own. Pictures are read asynchronously into data URLs, with one FileReader
 * kept per player, so a later choice can abort the read before it. Since a read may end several
 * renders after it began, the patch is built from a ref to the newest settings.
 */
import { useEffect, useRef, useState } from 'react';
import { type Language, type LocalizedText, localizer } from '../../../base/localized-text.ts';
import { LabelledRow, SettingsSection } from '../../../settings/settings-rows.tsx';
import { Button } from '../../../ui/controls/buttons.tsx';
import { Slider } from '../../../ui/controls/slider.tsx';
import { maxBackgroundImageBytes, backgroundImageTexts as texts } from '../../background-image-texts.ts';
import type { LocalBattleSettings } from '../battle-settings.ts';
import { battlePlayerIds } from '../battle-state.ts';

export interface BattleAppearanceProps {
  language: Language;
  playerCount: number;
  value: LocalBattleSettings;
  onChange: (patch: Partial<LocalBattleSettings>) => void;
}

export function BattleAppearance({ language, playerCount, value, onChange }: BattleAppearanceProps) {
  const localize = localizer(language);
  const [error, setError] = useState<LocalizedText>();
  const newest = useRef(value);
  // The lazy initialiser makes the map once, and it stays the same object for the life of the
  // component.
  const [readers] = useState(() => new Map<number, FileReader>());
  // Has no dependency list on purpose: the ref must follow after every render. With an old value,
  // a picture for player 2 would undo a colour that player 1 chose during the read.
  useEffect(() => {
    newest.current = value;
  });
  // On unmount, reads under way are aborted, so that none reports to a dialog that is gone.
  useEffect(
    () => () => {
      for (const reader of readers.values()) reader.abort();
    },
    [readers],
  );

  /** The latest choice holds: a picture that is still being read is dropped. */
  function setBackground(id: number, color: string, image: string): void {
    readers.get(id)?.abort();
    const { bgColors, bgImages } = newest.current;
    // Both lists go out in one patch, as copies. Array.with throws a RangeError for an index
    // outside the list, so both need an entry for each player shown.
    onChange({ bgColors: bgColors.with(id, color), bgImages: bgImages.with(id, image) });
  }

  function readImage(id: number, input: HTMLInputElement): void {
    const file = input.files?.[0];
    // The file is taken out first, because the reset empties the list. Without the reset, picking
    // the same file again would fire no change event.
    input.value = '';
    if (!file) return;
    // Comes before the size test, so even a picture that is too large ends the read before it. An
    // abort does not fire onerror, so no failure is shown for it.
    readers.get(id)?.abort();
    if (file.size > maxBackgroundImageBytes) {
      setError(texts.large);
      return;
    }
    const reader = new FileReader();
    readers.set(id, reader);
    reader.onerror = () => setError(texts.failed);
    reader.onload = () => {
      // Copied before setBackground runs, which aborts this same reader and so clears its result.
      const image = String(reader.result);
      // The accept attribute is only a hint to the file picker. A text file that is picked anyway
      // gives data:text/plain, which ends in the failure message and leaves the background as it
      // was.
      const isImage = image.startsWith('data:image/');
      setError(isImage ? undefined : texts.failed);
      if (isImage) setBackground(id, '', image);
    };
    reader.readAsDataURL(file);
  }

  return (
    <SettingsSection title={localize(texts.background)}>
      <LabelledRow label={localize(texts.scale)}>
        <Slider
          {...{ min: 0.5, max: 2, step: 0.1 }}
          value={value.scrambleScale}
          ariaLabel={localize(texts.scale)}
          format={(scale) => scale.toFixed(1)}
          onCommit={(scrambleScale) => onChange({ scrambleScale })}
        />
      </LabelledRow>
      {battlePlayerIds(playerCount).map((id) => (
        <LabelledRow key={id} label={`P${id + 1}`}>
          <input
            className="battle-color"
            type="color"
            aria-label={`P${id + 1} ${localize(texts.color)}`}
            value={value.bgColors[id] || '#000000'}
            onChange={(event) => setBackground(id, event.target.value, '')}
          />
          <label className="btn battle-image">
            {localize(value.bgImages[id] ? texts.set : texts.image)}
            <input
              className="visually-hidden"
              type="file"
              accept="image/*"
              aria-label={`P${id + 1} ${localize(texts.image)}`}
              onChange={(event) => readImage(id, event.target)}
            />
          </label>
          <Button tone="quiet" onClick={() => setBackground(id, '', '')}>
            {localize(texts.reset)}
          </Button>
        </LabelledRow>
      ))}
      <LabelledRow label={localize(texts.opacity)}>
        <Slider
          {...{ min: 0.1, max: 1, step: 0.05 }}
          value={value.bgOpacity}
          ariaLabel={localize(texts.opacity)}
          format={(opacity) => opacity.toFixed(2)}
          onCommit={(bgOpacity) => onChange({ bgOpacity })}
        />
      </LabelledRow>
      {error && (
        <p className="battle-warning" role="alert">
          {localize(error)}
        </p>
      )}
    </SettingsSection>
  );
}
