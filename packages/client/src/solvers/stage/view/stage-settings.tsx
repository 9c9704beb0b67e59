/** How many solutions are listed, how long they may be, and which moves they may use. */
import { UNDECIDED } from '@tavrinel/cross-engine/core/lengths.ts';
import { ChevronDown, Info } from 'lucide-react';
import { type RefObject, useRef, useState } from 'react';
import { Button, IconButton } from '../../../ui/controls/buttons.tsx';
import { useDismissOnOutside } from '../../../ui/popups/use-dismiss-on-outside.ts';
import { isSlotMethod } from '../stage-methods.ts';
import { allowedFamilies, FACE_FAMILIES, isRestricted, MOVE_FAMILIES, UNLIMITED } from '../stage-question.ts';
import { stageTexts } from '../stage-texts.ts';
import type { StagePanelProps } from './panel-props.ts';
import { Choice } from './stage-controls.tsx';

/**
 * Moves allowed above the shortest length. 0 is shown as the plain word for optimal, 2 as that
 * word followed by +2.
 */
const EXTRA_MOVES = [0, 1, 2, 3, 4, 5, 6];
/**
 * `UNLIMITED` is an ordinary value of the select and is only turned into a word for its label.
 */
const COUNT_LIMITS = [1, 5, 10, 25, 50, UNLIMITED];

export interface StageSettingsProps extends StagePanelProps {
  /**
   * The button that opens and closes this panel. Its own click already flips the panel, so it goes
   * to the dismiss hook together with the panel: a press on it that also counted as outside would
   * work against that flip.
   */
  toggle: RefObject<HTMLElement | null>;
  onClose: () => void;
  onInfo: () => void;
}

/**
 * The three props for the panel itself are taken off first, so that `props` holds just what
 * `AllowedMoves` takes. The move families are offered only for slot methods.
 */
export function StageSettings({ toggle, onClose, onInfo, ...props }: StageSettingsProps) {
  const { solver, state, language } = props;
  const texts = stageTexts[language];
  const panel = useRef<HTMLElement>(null);
  // Constantly true, because the parent renders this panel only while it is open.
  useDismissOnOutside(true, onClose, panel, toggle);
  return (
    <section ref={panel} className="stage-settings" aria-label={texts.settings} data-site-surface="panel">
      <div className="stage-controls">
        <Choice
          label={texts.moveLimit}
          value={state.extra}
          items={EXTRA_MOVES.map((value) => ({ value, label: value ? `${texts.optimal}+${value}` : texts.optimal }))}
          onChange={(extra) => solver.refine({ extra })}
        />
        <Choice
          label={texts.countLimit}
          value={state.cap}
          items={COUNT_LIMITS.map((value) => ({ value, label: value === UNLIMITED ? texts.unlimited : value }))}
          onChange={(cap) => solver.refine({ cap })}
        />
        <IconButton label={texts.info} icon={Info} aria-haspopup="dialog" onClick={onInfo} />
      </div>
      {isSlotMethod(state.method) && <AllowedMoves {...props} />}
    </section>
  );
}

/**
 * Works in two modes. The `std` method keeps a list of allowed families, in which each one is
 * switched by itself; the other slot methods keep at most one forbidden face. `allowedFamilies`
 * turns either form into the list that the buttons read.
 */
function AllowedMoves({ solver, state, language }: StagePanelProps) {
  const texts = stageTexts[language];
  // Lives as long as the panel does, so the list is unfolded again whenever the settings are
  // reopened.
  const [isOpen, setOpen] = useState(true);
  const isStandard = state.method === 'std';
  const allowed = allowedFamilies(state);
  const press = (family: string) => {
    const isAllowed = allowed.includes(family);
    // Outside `std`, pressing an allowed face forbids it in place of the one forbidden before, and
    // pressing the forbidden face sends undefined, which lifts the ban. In `std`, a press takes
    // the family out of the list or appends it, and the others stay as they were.
    if (!isStandard) solver.restrict({ forbiddenFace: isAllowed ? family : undefined });
    else solver.restrict({ families: isAllowed ? allowed.filter((other) => other !== family) : [...allowed, family] });
  };
  // For `std` this goes back to `FACE_FAMILIES`, although the buttons are made from
  // `MOVE_FAMILIES`. For the other methods it is enough to lift the single ban.
  const reset = () => solver.restrict(isStandard ? { families: FACE_FAMILIES } : { forbiddenFace: undefined });
  return (
    <>
      <div className="stage-allowed-head">
        <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {texts.allowedMoves + (isStandard ? '' : texts.oneFace)}
          {isRestricted(state) && <small>{texts.limited}</small>}
          <ChevronDown className="icon chevron" aria-hidden="true" />
        </button>
        {isRestricted(state) && (
          <Button tone="quiet" onClick={reset}>
            {texts.all}
          </Button>
        )}
      </div>
      {isOpen && (
        <div className="toggle-set stage-allowed">
          {(isStandard ? MOVE_FAMILIES : FACE_FAMILIES).map((family) => (
            <button
              key={family}
              type="button"
              aria-pressed={allowed.includes(family)}
              title={texts[allowed.includes(family) ? 'allowed' : 'forbidden'](family)}
              onClick={() => press(family)}
            >
              {family}
            </button>
          ))}
        </div>
      )}
      {state.values.includes(UNDECIDED) && <p className="stage-note">{texts.undecided}</p>}
    </>
  );
}
