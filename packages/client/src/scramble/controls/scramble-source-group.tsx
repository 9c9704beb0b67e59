/*
 * Lets a user choose between official and random scrambles, and shows the caller's further
 * controls only while the official ones are chosen. The choice itself is held by the caller.
 */
import type { ReactNode } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { LabelledRow } from '../../settings/settings-rows.tsx';
import { CompactSelect, type CompactSelectItem } from '../../ui/popups/compact-select.tsx';
import { screenCopy } from '../../ui/screen-words.ts';

export interface ScrambleSourceGroupProps {
  language: Language;
  value: 'wca' | 'random';
  onChange: (value: 'wca' | 'random') => void;
  /** What chooses the official scrambles. */
  children?: ReactNode;
}

/**
 * Worded here, while the other labels of this group come from `screenCopy`.
 */
const randomLabel = { en: 'Random', zh: '随机生成' };

/** Where the scrambles of a local battle come from. */
export function ScrambleSourceGroup({ language, value, onChange, children }: ScrambleSourceGroupProps) {
  const copy = screenCopy[language];
  const items: CompactSelectItem<'wca' | 'random'>[] = [
    { value: 'wca', label: copy.realOption },
    { value: 'random', label: randomLabel[language] },
  ];
  // The closed select shows the label of the current value, taken from the same items as its list
  // so that the two agree.
  const label = items.find((item) => item.value === value)?.label;
  return (
    <>
      <LabelledRow label={copy.scrambleSource}>
        <CompactSelect label={label} ariaLabel={copy.scrambleSource} items={items} value={value} onChange={onChange} />
      </LabelledRow>
      {value === 'wca' && children}
    </>
  );
}
