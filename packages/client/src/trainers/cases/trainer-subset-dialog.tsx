/*
 * Lets the user tick the cases that an event may draw. The ticks live in a local set of ids, and
 * nothing reaches the caller until a save, so cancelling simply drops them. Saving turns the set
 * into its stored form, where undefined means every case, and then closes the dialog.
 */
import { useState } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { CaseFace, CaseGrid } from './case-grid.tsx';
import { type CaseKind, caseGroups, casesOfKind, fullCaseName, subsetToStore } from './case-groups.ts';

const texts = {
  subset: { en: 'subset', zh: '子集' },
  all: { en: 'Select all', zh: '全选' },
  clear: { en: 'Clear', zh: '全不选' },
  off: { en: 'Disable subset (random all)', zh: '关闭子集（随机所有）' },
  cancel: { en: 'Cancel', zh: '取消' },
  save: { en: 'Save', zh: '保存' },
};

export interface TrainerSubsetDialogProps {
  kind: CaseKind;
  language: Language;
  /**
   * Undefined and an empty list both open with every case ticked.
   */
  value: readonly string[] | undefined;
  /** Without a subset every case is drawn. */
  onSave: (subset: string[] | undefined) => void;
  onClose: () => void;
}

/** Narrows the cases that the OLL or PLL event draws from. */
export function TrainerSubsetDialog({ kind, language, value, onSave, onClose }: TrainerSubsetDialogProps) {
  const allIds = casesOfKind[kind].map(({ id }) => id);
  // The function form builds the set only on the first render. Ids in the stored value that no
  // longer name a case stay in the set unseen, until "Select all" or "Clear" replaces it.
  const [selection, setSelection] = useState(() => new Set(value?.length ? value : allIds));
  const toggle = (id: string) =>
    setSelection((before) => {
      // React compares state by identity, so a set changed in place would not redraw the ticks.
      const after = new Set(before);
      // delete returns false when the id was not in the set, and only then is it added.
      if (!after.delete(id)) after.add(id);
      return after;
    });
  // Clearing all ticks and saving also arrives here as undefined, because subsetToStore treats
  // none like all: every case is drawn.
  const save = (subset: string[] | undefined) => {
    onSave(subset);
    onClose();
  };

  return (
    <TimerRoomDialog
      className="case-dialog"
      title={`${kind.toUpperCase()} ${texts.subset[language]}`}
      language={language}
      onClose={onClose}
    >
      <div className="case-toolbar">
        <Button onClick={() => setSelection(new Set(allIds))}>{texts.all[language]}</Button>
        <Button onClick={() => setSelection(new Set())}>{texts.clear[language]}</Button>
        <Button onClick={() => save(undefined)}>{texts.off[language]}</Button>
      </div>
      <div className="case-list">
        <CaseGrid groups={caseGroups(kind)}>
          {(trainerCase) => (
            <label key={trainerCase.id} className="case-tile" title={fullCaseName(trainerCase)}>
              <CaseFace kind={kind} trainerCase={trainerCase} />
              <input type="checkbox" checked={selection.has(trainerCase.id)} onChange={() => toggle(trainerCase.id)} />
            </label>
          )}
        </CaseGrid>
      </div>
      <footer className="case-actions">
        <Button onClick={onClose}>{texts.cancel[language]}</Button>
        <Button tone="primary" onClick={() => save(subsetToStore(kind, selection))}>
          {texts.save[language]}
        </Button>
      </footer>
    </TimerRoomDialog>
  );
}
