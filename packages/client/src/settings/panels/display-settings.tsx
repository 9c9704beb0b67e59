/** The switches of the Appearance category: how the scramble is shown, and what a run leaves on the screen. */
import type { ReactNode } from 'react';
import {
  isPreviewHidden,
  normalizeDisplaySettings,
  normalizePreviewSettings,
} from '../../records/settings/settings-normalizers.ts';
import { displaySettingIds, previewSettingIds, settingFields } from '../setting-contracts.ts';
import { BooleanSettingRow, type SettingsPanelProps } from '../settings-rows.tsx';

/**
 * Fields are taken by position, so the names here must follow the order of `displaySettingIds`;
 * the same holds for the preview pair below.
 */
const [compactScramble, hideAll] = settingFields(displaySettingIds);
const [scrambleImage, cube3d] = settingFields(previewSettingIds);

/** `children` stand between the two rows. */
export function DisplaySettings(props: SettingsPanelProps & { children?: ReactNode }) {
  // The slot lets the caller place other rows between the two switches without this component
  // knowing them.
  const { settings, onChange, localize, children } = props;
  // The switches show normalized values, while a change hands over an object with just the one key
  // that was switched.
  const display = normalizeDisplaySettings(settings);
  return (
    <>
      <BooleanSettingRow
        field={compactScramble}
        label={localize(compactScramble.copy)}
        value={display.compactScramble}
        onChange={(on) => onChange({ compactScramble: on })}
      />
      {children}
      <BooleanSettingRow
        field={hideAll}
        label={localize(hideAll.copy)}
        value={display.hideAllUiWhileRunning}
        onChange={(on) => onChange({ hideAllUiWhileRunning: on })}
      />
    </>
  );
}

/**
 * The second switch is disabled while `isPreviewHidden` holds for the settings. It still shows its
 * stored value, and disabling it writes nothing, so the choice is there again when the preview
 * returns.
 */
export function ScramblePreviewSettings({ settings, onChange, localize }: SettingsPanelProps) {
  const { showCubePreview, prefer3D } = normalizePreviewSettings(settings);
  return (
    <>
      <BooleanSettingRow
        field={scrambleImage}
        label={localize(scrambleImage.copy)}
        value={showCubePreview}
        onChange={(on) => onChange({ showCubePreview: on })}
      />
      <BooleanSettingRow
        field={cube3d}
        label={localize(cube3d.copy)}
        value={prefer3D}
        onChange={(on) => onChange({ prefer3D: on })}
        disabled={isPreviewHidden(settings)}
      />
    </>
  );
}
