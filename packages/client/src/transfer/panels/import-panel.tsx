/*
 * Takes a chosen file and imports it either as groups from another timer or as a backup.
 * readForeignFile decides: if it finds groups they go to importGroups, otherwise the file goes to
 * importBackup. Groups that still need an event are kept in staged, and the person's picks in
 * choices, until the finish button sends both through importGroups again. Both steps run under
 * useOperation, so they cannot overlap.
 */
import { useMemo, useRef, useState } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import { TimerPuzzlePicker } from '../../catalogue/picker/event-picker.tsx';
import { pickerGroupsIn } from '../../catalogue/picker/event-picker-choices.ts';
import { isTimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import { fromWcaEventId } from '../../catalogue/wca-event-ids.ts';
import type { ImportedSession, ResolvedSession } from '../../records/imported-sessions.ts';
import { settingFields } from '../../settings/setting-contracts.ts';
import { LabelledRow, SettingsSection } from '../../settings/settings-rows.tsx';
import { assertCurrent, type IsCurrent } from '../../store/timer-storage.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { readForeignFile } from '../files-client.ts';
import { type EventChoices, mapImportSessions } from '../formats/staged-sessions.ts';
import { importedText, transferWords } from '../transfer-words.ts';
import { useOperation } from './use-operation.ts';
import './panels.css';

const [fileField, mappingField, finishField] = settingFields([
  'settings.data.import-file',
  'settings.data.import-session-mapping',
  'settings.data.import-complete',
]);

export interface ImportPanelProps {
  language: Language;
  disabled?: boolean;
  /** False when the person declined. */
  importBackup: (file: Blob, isWanted: IsCurrent) => Promise<boolean>;
  /**
   * Called only when each group that has solves also has an event. Groups without solves may still
   * come without one.
   */
  importSessions: (sessions: readonly ResolvedSession[], isWanted: IsCurrent) => Promise<void>;
}

/** One button for every kind of file. Groups whose event is unknown wait here until it has been chosen. */
export function ImportPanel({ language, disabled = false, importBackup, importSessions }: ImportPanelProps) {
  const localize = localizer(language);
  const { run, busy, resting, status } = useOperation(disabled, transferWords.importFailed);
  // Set while groups wait for an event; undefined hides the mapping rows and the finish button.
  const [staged, setStaged] = useState<readonly ImportedSession[]>();
  // Keyed by sessionId, and good for the staged file only.
  const [choices, setChoices] = useState<EventChoices>({});
  const chooser = useRef<HTMLInputElement>(null);
  // Kept between renders and rebuilt only when the language changes.
  const pickerGroups = useMemo(() => pickerGroupsIn(language), [language]);

  async function importGroups(groups: readonly ImportedSession[], chosen: EventChoices, isWanted: IsCurrent) {
    const { sessions, solveCount, unresolvedSessionIds } = mapImportSessions(groups, chosen);
    // One open group holds back the whole file, so nothing is imported by halves. With A matched
    // to 333 and B unmatched with 5 solves, both wait; once B is given 222, the next call imports
    // the two together. No status line appears meanwhile.
    if (unresolvedSessionIds.length > 0) return void setStaged(groups);
    await importSessions(sessions, isWanted);
    // Comes after the import, so that a failure leaves the groups and choices in place for another
    // try.
    setStaged(undefined);
    return importedText(sessions.length, solveCount);
  }

  async function importFile(file: Blob, isWanted: IsCurrent) {
    // Clears the previous file's groups and choices first, since its session ids could also occur
    // in the new file.
    setStaged(undefined);
    setChoices({});
    const groups = await readForeignFile(file);
    // Reading may outlast the panel, so this is checked before either kind of import begins.
    assertCurrent(isWanted);
    // Passes an empty object because choices still holds the values of the render in which run was
    // called; setChoices does not change them here.
    if (groups.length > 0) return importGroups(groups, {}, isWanted);
    return (await importBackup(file, isWanted)) ? transferWords.importComplete : undefined;
  }

  return (
    <SettingsSection aria-busy={busy}>
      <LabelledRow label={localize(transferWords.import)} hint={localize(transferWords.importHint)}>
        <Button data-setting-id={fileField.id} disabled={resting} onClick={() => chooser.current?.click()}>
          {localize(busy ? transferWords.importing : fileField.copy)}
        </Button>
        <input
          ref={chooser}
          type="file"
          hidden
          accept=".json,.txt,.db,.sqlite,application/json,application/vnd.sqlite3,application/x-sqlite3"
          onChange={({ target }) => {
            // Must be read before the value is cleared, because clearing it empties the file list.
            const file = target.files?.[0];
            target.value = ''; // so that the same file can be chosen again
            if (file) void run((isWanted) => importFile(file, isWanted));
          }}
        />
      </LabelledRow>
      {staged?.map(({ sessionId, name, event, matched, solves }) => (
        <LabelledRow key={sessionId} label={name} data-setting-id={mappingField.id}>
          {matched && timerEventName(event, language)}
          {!matched && solves.length > 0 && (
            <TimerPuzzlePicker
              groups={pickerGroups}
              selectedEvent={choices[sessionId] ?? ''}
              onSelect={(id) => {
                // The picker's id may be a timer event's own or a WCA one, which is converted.
                const chosen = isTimerEventId(id) ? id : fromWcaEventId(id);
                // An id that fits neither is stored as an empty string. mapImportSessions then
                // counts the group as unresolved, and the finish button stays disabled.
                setChoices({ ...choices, [sessionId]: chosen ?? '' });
              }}
              puzzleLabel={localize(mappingField.copy)}
              disabled={resting}
              dataNoTimer
            />
          )}
        </LabelledRow>
      ))}
      {staged && (
        <div className="action-row">
          <Button
            tone="primary"
            data-setting-id={finishField.id}
            disabled={resting || mapImportSessions(staged, choices).unresolvedSessionIds.length > 0}
            onClick={() => void run((isWanted) => importGroups(staged, choices, isWanted))}
          >
            {localize(finishField.copy)}
          </Button>
        </div>
      )}
      <output className="transfer-status">{status && localize(status)}</output>
    </SettingsSection>
  );
}
