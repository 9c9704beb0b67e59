/*
 * Lets the user pick one of the colour subsets from a panel with a row for each mode. The value
 * from outside is resolved to a subset, which fills the button and marks the pressed entry in the
 * panel. A pick goes out as the key of its subset; the component itself remembers only whether the
 * panel is open.
 */
import { ChevronDown } from 'lucide-react';
import { useRef, useState } from 'react';
import { COLOR_NAMES } from '../../base/cube-colors.ts';
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import {
  COLOR_HEX,
  COLOR_SUBSET_MODES,
  type ColorSubset,
  type ColorSubsetMode,
  listColorSubsets,
  resolveColorSubset,
} from '../../records/settings/color-subsets.ts';
import { cycleTab } from '../../ui/dialogs/use-focus-trap.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside, popoverEdgePx } from '../../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import { difficultyDialogTexts as texts } from '../difficulty-dialog-texts.ts';
import '../../ui/popups/compact-select.css';
import '../../ui/popups/menu.css';
import './subset-picker.css';

/**
 * Typed by mode, so a new mode does not compile until it has a name in both languages.
 */
const modeNames: Readonly<Record<ColorSubsetMode, LocalizedText>> = {
  single: { en: 'Single', zh: '单色' },
  dual: { en: 'Dual', zh: '双色' },
  quad: { en: 'Quad', zh: '四色' },
  cn: { en: 'CN', zh: '六色' },
};
/**
 * Stands in for the list of names, which would be long with six colours.
 */
const allColors: LocalizedText = { en: 'Color-neutral, all six', zh: '色中性 全部 6 色' };

/**
 * Serves as tooltip and as spoken name, since a swatch has no text. English joins the names with a
 * plus sign, Chinese writes them without a gap.
 */
const colorText = ({ mode, colors }: ColorSubset, language: Language): string =>
  mode === 'cn'
    ? allColors[language]
    : colors.map((letter) => COLOR_NAMES[letter][language]).join(language === 'zh' ? '' : '+');

/** One colour is a tile; several share a disc, clockwise from the left. */
function Swatch({ subset: { colors, mode } }: { subset: ColorSubset }) {
  // Each sector claims to start at 0, but a gradient moves a stop that lies before an earlier one
  // up to it. So a sector begins where the last one ended, with a hard edge. Four colours end at
  // 0.25, 0.5, 0.75 and 1 turn; a single colour fills the whole turn.
  const sectors = colors.map((letter, i) => `${COLOR_HEX[letter]} 0 ${(i + 1) / colors.length}turn`);
  // A conic gradient starts at the top and runs clockwise, so 270 degrees moves its start to the
  // left.
  const background = `conic-gradient(from 270deg, ${sectors.join()})`;
  return <span className="subset-swatch" data-mode={mode} style={{ background }} aria-hidden="true" />;
}

export interface SubsetPickerProps {
  /** The letters of the chosen colours. */
  value: string;
  /**
   * Gets the key of the picked subset, which the owner must pass back as `value` for the button to
   * change. Picking the current subset again calls it too.
   */
  onChange: (subsetKey: string) => void;
  language: Language;
  ariaLabel?: string;
  disabled?: boolean | undefined;
}

/** Chooses the colours that a solver would start on. */
export function SubsetPicker(props: SubsetPickerProps) {
  const { value, onChange, language, ariaLabel = texts.bottomColor[language], disabled = false } = props;
  const [open, setOpen] = useState(false);
  // React allows a component to set its own state while rendering, and the check of `open` keeps
  // this from repeating. Without the reset, a panel open when the picker was disabled would still
  // be there.
  if (open && disabled) setOpen(false);
  const button = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  useDismissOnOutside(open, () => setOpen(false), panel, button);
  // The panel compares keys with this resolved subset and not with the raw `value`.
  const chosen = resolveColorSubset(value);

  // Closing removes the button that was just pressed, and the focus with it, so the focus goes
  // back to the trigger for keyboard users.
  function choose(key: string): void {
    onChange(key);
    setOpen(false);
    button.current?.focus();
  }

  return (
    <>
      <button
        ref={button}
        type="button"
        className="compact-select-trigger subset-picker-trigger"
        title={colorText(chosen, language)}
        aria-label={`${ariaLabel}: ${modeNames[chosen.mode][language]} ${colorText(chosen, language)}`}
        aria-haspopup="true"
        aria-expanded={open}
        disabled={disabled}
        onClick={() => setOpen(!open)}
      >
        <Swatch subset={chosen} />
        <ChevronDown className="icon chevron" aria-hidden="true" />
      </button>
      {open && (
        <PopupPanel
          role="group"
          aria-label={ariaLabel}
          className="menu subset-picker-panel"
          data-no-timer=""
          anchor={button}
          panel={panel}
          place={(popup) => placeBeside(popup, button.current, { gap: popoverEdgePx.gap, align: 'end' })}
          firstFocus={(popup) => popup.querySelector<HTMLElement>('[aria-pressed="true"]') ?? undefined}
          onKeyDown={(event) => cycleTab(event, event.currentTarget)}
        >
          {COLOR_SUBSET_MODES.map((mode) => (
            <div key={mode} className="subset-picker-row">
              <span>{modeNames[mode][language]}</span>
              {listColorSubsets(mode).map((subset) => (
                <button
                  key={subset.key}
                  type="button"
                  title={colorText(subset, language)}
                  aria-label={colorText(subset, language)}
                  aria-pressed={subset.key === chosen.key}
                  onClick={() => choose(subset.key)}
                >
                  <Swatch subset={subset} />
                </button>
              ))}
            </div>
          ))}
        </PopupPanel>
      )}
    </>
  );
}
