/*
 * Draws the modal frame around the settings: a header, the choice of category, and the content
 * passed in as children. It holds no category state: rail buttons and select both report through
 * `onCategoryChange`, and the caller answers with a new `category` and matching children. Focus
 * moves to the dialog when it opens, and Tab presses are handled so that it stays inside.
 */
import {
  Box,
  ChevronDown,
  Database,
  type LucideIcon,
  Palette,
  Shuffle,
  SlidersHorizontal,
  Target,
  Timer,
  Volume2,
  X,
} from 'lucide-react';
import { type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { type Language, type LocalizedText, localizer } from '../base/localized-text.ts';
import { IconButton } from '../ui/controls/buttons.tsx';
import { useModalDismiss } from '../ui/dialogs/modal-dismissal.ts';
import { inPageLayer } from '../ui/dialogs/page-layer.ts';
import { cycleTab, useFocusTrap } from '../ui/dialogs/use-focus-trap.ts';
import { type SettingsCategoryId, settingsCategories } from './settings-schema.ts';
import '../ui/controls/field.css';
import './settings-dialog.css';

/**
 * Keyed by the category type, so a category added to the schema's ids without an icon fails to
 * compile.
 */
const settingsCategoryIcons: Readonly<Record<SettingsCategoryId, LucideIcon>> = {
  timer: Timer,
  'smart-cube': Box,
  scramble: Shuffle,
  training: Target,
  appearance: Palette,
  sound: Volume2,
  data: Database,
  advanced: SlidersHorizontal,
};

const texts = {
  title: { en: 'Settings', zh: '设置' },
  close: { en: 'Close settings', zh: '关闭设置' },
  categories: { en: 'Settings categories', zh: '设置分类' },
  category: { en: 'Category', zh: '分类' },
} satisfies Record<string, LocalizedText>;

export interface SettingsDialogProps {
  language: Language;
  /**
   * Should be among those offered. Otherwise no rail button is marked and the heading stays empty,
   * while the children are drawn all the same.
   */
  category: SettingsCategoryId;
  onCategoryChange: (category: SettingsCategoryId) => void;
  onClose: () => void;
  /** Those offered, in any order; all when not given. */
  categoryIds?: readonly SettingsCategoryId[];
  /**
   * The rows of the current category. The dialog does not choose them, so they must change
   * together with `category`.
   */
  children: ReactNode;
}

/** The settings screen: categories beside their rows, or on a phone above them. */
export function SettingsDialog(props: SettingsDialogProps) {
  const { language, category, onCategoryChange, onClose, categoryIds, children } = props;
  const localize = localizer(language);
  // Filtering the schema's list keeps its order whatever the order of `categoryIds`. Without
  // `categoryIds` the optional call gives undefined and `??` turns that into true; a false from
  // `includes` stays false, and an empty list offers none.
  const categories = settingsCategories.filter(({ id }) => categoryIds?.includes(id) ?? true);
  const shown = categories.find(({ id }) => id === category);
  const dialog = useRef<HTMLDivElement>(null);
  // A generated id ties the dialog's accessible name to its heading without clashing with other
  // ids on the page.
  const heading = useId();
  // The dialog itself takes the focus, so that its name is read out first and no control looks chosen.
  useLayoutEffect(() => dialog.current?.focus({ preventScroll: true }), []);
  useFocusTrap(dialog);

  // `useModalDismiss` is called inside the markup, yet it is a hook like those above: an early
  // return placed before this line would break the fixed order of hooks.
  return inPageLayer(
    <div className="settings-overlay" data-no-timer="" {...useModalDismiss(onClose)}>
      <div
        ref={dialog}
        className="settings-dialog"
        role="dialog"
        aria-modal="true"
        aria-labelledby={heading}
        tabIndex={-1}
        onKeyDown={(event) => dialog.current && cycleTab(event, dialog.current)}
      >
        <header className="settings-header">
          <h2 id={heading}>{localize(texts.title)}</h2>
          <IconButton label={localize(texts.close)} icon={X} onClick={onClose} />
        </header>
        <nav className="settings-rail" aria-label={localize(texts.categories)}>
          {categories.map(({ id, label }) => {
            // Needs a capital letter, since JSX takes a lower-case name for an HTML element
            // instead of a component held in a variable.
            const Icon = settingsCategoryIcons[id];
            return (
              <button
                key={id}
                type="button"
                aria-current={id === category ? 'page' : undefined}
                onClick={() => onCategoryChange(id)}
              >
                <Icon className="icon" aria-hidden="true" />
                {localize(label)}
              </button>
            );
          })}
        </nav>
        <label className="settings-category">
          <span className="visually-hidden">{localize(texts.category)}</span>
          <span className="select">
            <select value={category} onChange={(event) => onCategoryChange(event.target.value as SettingsCategoryId)}>
              {categories.map(({ id, label }) => (
                <option key={id} value={id}>
                  {localize(label)}
                </option>
              ))}
            </select>
            <ChevronDown className="icon chevron" aria-hidden="true" />
          </span>
        </label>
        {/* A new element for each category: it begins at its top. */}
        <div key={category} className="settings-main">
          <h3>{shown && localize(shown.label)}</h3>
          {children}
        </div>
      </div>
    </div>,
  );
}
