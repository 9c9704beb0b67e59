/** The memo of the scramble on the screen, and the solver's way of tracing it. */
import { ChevronDown } from 'lucide-react';
import { useLayoutEffect, useState, useSyncExternalStore } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { SettingSelect } from '../../settings/settings-rows.tsx';
import { BoolToggle } from '../../ui/controls/bool-toggle.tsx';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import {
  type BldHelperConfig,
  bldHelperConfigStore,
  CORNER_BUFFERS,
  EDGE_BUFFERS,
  orderLetters,
} from './bld-helper-config.ts';
import { bldHelperTexts as texts } from './bld-helper-texts.ts';
import {
  type BldMemo,
  type BldMemoCell,
  computeBldHelperMemo,
  EMPTY_BLD_MEMO,
  splitMultiScramble,
} from './bld-memo.ts';
import './bld-helper-dialog.css';

export interface TimerBldHelperModalProps {
  scramble: string;
  event: string;
  language: Language;
  onClose: () => void;
}

/**
 * These functions close over the store and don't use `this`, so they can be taken off the object.
 * Their identity never changes, which keeps React from subscribing anew on each render.
 */
const { hydrate, read, setConfig, subscribe } = bldHelperConfigStore;

/**
 * Runs during render, where an uncaught error would take down the dialog together with the field
 * being typed in. A failure therefore becomes the empty memo until the settings can be traced
 * again.
 */
function memoOrEmpty(scramble: string, config: BldHelperConfig): BldMemo {
  try {
    return computeBldHelperMemo(scramble, config);
  } catch {
    // An order is incomplete all the while it is typed.
    return EMPTY_BLD_MEMO;
  }
}

/**
 * Settings aren't held here: a control writes to the store, the subscription renders the dialog
 * again, and the memo is computed afresh from the chosen cube. Events that start with `333`, such
 * as `333mbld`, get a memo; for others, or when there is no cube, a short text stands in its
 * place.
 */
export function TimerBldHelperModal({ scramble, event, language, onClose }: TimerBldHelperModalProps) {
  // The first opening renders once with the defaults, then takes over what is stored; later calls
  // return at once. This has to come before the first `setConfig`, which saves the whole
  // configuration and would overwrite the stored one with defaults.
  useLayoutEffect(hydrate, []);
  const config = useSyncExternalStore(subscribe, read);
  // The index is kept with the scramble it was chosen for, so a choice that belongs to an older
  // scramble can be recognised.
  const [choice, setChoice] = useState({ scramble, index: 0 });
  const [isAdvanced, setAdvanced] = useState(false);
  // Setting state during render makes React discard this pass and render again before anything is
  // shown. The condition ends the loop. Without the reset, index 2 of a three-cube scramble would
  // point past the end of a single one.
  if (choice.scramble !== scramble) setChoice({ scramble, index: 0 });
  // Indexes count from 0 and labels from 1: index 1 of three cubes reads "2 / 3".
  const cubes = splitMultiScramble(scramble);
  const cube = cubes[choice.index];
  const bufferChoice = (field: 'cBuf' | 'eBuf', letters: readonly string[]) => (
    <span className="bld-choice">
      {texts[field][language]}
      <SettingSelect
        label={texts[field][language]}
        value={config[field]}
        options={letters.map((value) => ({ value, label: value }))}
        onChange={(letter) => setConfig({ [field]: letter })}
      />
    </span>
  );

  return (
    <TimerRoomDialog className="bld-helper" title={texts.title[language]} language={language} onClose={onClose}>
      {cube && event.startsWith('333') ? (
        <>
          <div className="bld-settings">
            {cubes.length > 1 && (
              <span className="bld-choice">
                {texts.cube[language]}
                <SettingSelect
                  label={texts.cube[language]}
                  value={choice.index}
                  options={cubes.map((_, value) => ({ value, label: `${value + 1} / ${cubes.length}` }))}
                  onChange={(index) => setChoice({ scramble, index })}
                />
              </span>
            )}
            {bufferChoice('cBuf', CORNER_BUFFERS)}
            {bufferChoice('eBuf', EDGE_BUFFERS)}
            <Button tone="quiet" aria-expanded={isAdvanced} onClick={() => setAdvanced(!isAdvanced)}>
              {texts.advanced[language]}
              <ChevronDown className="icon chevron" aria-hidden="true" />
            </Button>
          </div>
          {isAdvanced && <AdvancedSettings config={config} language={language} />}
          <Memo memo={memoOrEmpty(cube, config)} language={language} />
        </>
      ) : (
        <p className="bld-absent">{texts.only333[language]}</p>
      )}
      <footer>
        <Button tone="primary" onClick={onClose}>
          {texts.close[language]}
        </Button>
      </footer>
    </TimerRoomDialog>
  );
}

/**
 * Each keystroke is cleaned and saved at once: typing `ga d1` keeps `GAD`. An order may be left
 * empty, and its clear button shows just while there are letters. The two skip settings are stored
 * as 1 or 0, not as booleans, so their toggles convert in both directions.
 */
const AdvancedSettings = ({ config, language }: { config: BldHelperConfig; language: Language }) => (
  <div className="bld-advanced">
    {(['cOrder', 'eOrder'] as const).map((field) => (
      <label key={field} className="field">
        {texts[field][language]}
        <input
          aria-label={texts[field][language]}
          spellCheck={false}
          autoCapitalize="characters"
          autoComplete="off"
          value={config[field]}
          onChange={({ target }) => setConfig({ [field]: orderLetters(target.value) })}
        />
        {config[field] && (
          <ClearButton ariaLabel={texts.clear[language]} preserveFocus onClick={() => setConfig({ [field]: '' })} />
        )}
      </label>
    ))}
    {(['keepHueC', 'keepHueE'] as const).map((field) => (
      <BoolToggle
        key={field}
        label={texts[field][language]}
        value={config[field]}
        onChange={(on) => setConfig({ [field]: on })}
      />
    ))}
    {(['skipC', 'skipE'] as const).map((field) => (
      <BoolToggle
        key={field}
        label={texts[field][language]}
        value={config[field] === 1}
        onChange={(on) => setConfig({ [field]: on ? 1 : 0 })}
      />
    ))}
  </div>
);

/**
 * The legend's sample letters carry the same `data-cycle` attribute as the memo's letters, so a
 * style bound to it marks both alike.
 */
function Memo({ memo, language }: { memo: BldMemo; language: Language }) {
  // Each entry holds a name, a value and the text for an empty value. Parity follows from the
  // number of edge letters: 11 is odd and gives yes, while 12 leaves the value empty, which shows
  // the dimmed no.
  const facts = [
    ['parity', memo.edges.length % 2 === 1 ? texts.yes[language] : '', texts.no],
    ['flips', memo.flips, texts.none],
    ['twists', memo.twists, texts.none],
  ] as const;
  return (
    <>
      {(['edges', 'corners'] as const).map((kind) => (
        <section key={kind}>
          <h3>{texts[kind][language]}</h3>
          <BldLetterCells cells={memo[kind]} language={language} />
        </section>
      ))}
      <p className="bld-legend">
        {(['start', 'end'] as const).map((role) => (
          <span key={role}>
            <span data-cycle={role}>A</span> {texts[role][language]}
          </span>
        ))}
      </p>
      <dl className="bld-facts">
        {facts.map(([name, value, absent]) => (
          <div key={name}>
            <dt>{texts[name][language]}</dt>
            <dd className={value ? undefined : 'bld-absent'}>{value || absent[language]}</dd>
          </div>
        ))}
      </dl>
    </>
  );
}

/** Letters are remembered in pairs. */
function BldLetterCells({ cells, language }: { cells: readonly BldMemoCell[]; language: Language }) {
  // An explicit text, since an empty paragraph would look like a memo that failed to load.
  if (cells.length === 0) return <p className="bld-letters bld-absent">{texts.none[language]}</p>;
  // Even places open a pair: five letters give 0, 2 and 4.
  const pairStarts = [...cells.keys()].filter((place) => place % 2 === 0);
  // With an odd number of letters the last pair has no second cell, and the undefined passed on
  // here renders as nothing.
  const letter = (cell: BldMemoCell | undefined) => cell && <span data-cycle={cell.role}>{cell.letter}</span>;
  return (
    <p className="bld-letters">
      {pairStarts.map((place) => (
        <span key={place}>
          {letter(cells[place])}
          {letter(cells[place + 1])}{' '}
        </span>
      ))}
    </p>
  );
}
