/*
 * Shows a button labelled with the current scramble source and, while open, a popup menu whose
 * code is loaded on demand. The open state lives in useControllableOpen, and the trigger, a press
 * outside, a failed load, disabling and the menu itself all change it through the same setOpen,
 * each with its reason. The menu receives the props whole, so choices are reported from there and
 * the trigger only opens and closes. Both refs are shared with the menu and with the hook that
 * watches for presses outside.
 */
import { ChevronDown } from 'lucide-react';
import { useEffect, useEffectEvent, useRef } from 'react';
import { late } from '../../base/late.ts';
import type { Language } from '../../base/localized-text.ts';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { ScrambleSourceKind } from '../../records/timer-records.ts';
import { appCopy } from '../../ui/app-words.ts';
import { type ControllableOpen, useControllableOpen } from '../../ui/popups/use-controllable-open.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import { useLatePopup } from '../../ui/popups/use-late-popup.ts';
import '../../ui/popups/compact-select.css';
import '../../ui/popups/menu.css';
import './scramble-source-select.css';

export interface TrainingItem {
  readonly value: TimerEventId;
  readonly label: string;
}

/**
 * The id is left out because the component supplies its own from overlayIds.
 */
export interface ScrambleSourceSelectProps extends Omit<ControllableOpen, 'id'> {
  language: Language;
  /** Those on offer. */
  sources: readonly ScrambleSourceKind[];
  value: ScrambleSourceKind;
  trainingItems: readonly TrainingItem[];
  /**
   * Where this names one of trainingItems, that item's label replaces the source's word on the
   * trigger.
   */
  trainingValue?: TimerEventId | undefined;
  /** The trigger may rest until the choice is stored. */
  onChange: (source: ScrambleSourceKind) => void | Promise<void>;
  onTrainingChange: (event: TimerEventId) => void | Promise<void>;
  disabled?: boolean;
}

const sourceWords = { wca: 'real', random: 'random', manual: 'manual' } as const;

export const scrambleSourceMenu = late(async () => (await import('./scramble-source-menu.tsx')).ScrambleSourceMenu);

/** Chooses where scrambles come from, or the stage of a 3x3x3 method that they set up. */
export function ScrambleSourceSelect(props: ScrambleSourceSelectProps) {
  const { disabled = false } = props;
  const copy = appCopy[props.language];
  const [isRequested, setOpen] = useControllableOpen({ id: overlayIds.scrambleSource, ...props });
  // A disabled selector counts as closed in the very same render, before the effect below has
  // withdrawn the request.
  const isOpen = isRequested && !disabled;
  const trigger = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  // As an effect event it calls the current setOpen without being a dependency, so the effect runs
  // only when one of the two flags changes.
  const closeDisabled = useEffectEvent(() => setOpen(false, 'disabled'));
  useEffect(() => {
    // Without this the request would outlast the disabled time, and the menu would spring open
    // once the selector is enabled again.
    if (disabled && isRequested) closeDisabled();
  }, [disabled, isRequested]);
  useDismissOnOutside(isOpen, (reason) => setOpen(false, reason), panel, trigger);
  // A failed load withdraws the request, or the trigger would go on announcing itself as expanded
  // with no menu to show.
  const Menu = useLatePopup(scrambleSourceMenu, isOpen, () => setOpen(false, 'failed'));
  // A trainingValue that is not on offer finds nothing, so the label falls back to the source:
  // 'wca' then reads as copy.real.
  const training = props.trainingItems.find(({ value }) => value === props.trainingValue);
  const label = training?.label ?? copy[sourceWords[props.value]];

  return (
    <div className="compact-select scramble-source-select" data-no-timer="">
      <button
        ref={trigger}
        type="button"
        className="compact-select-trigger"
        disabled={disabled}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        aria-label={`${copy.scrambleSource}: ${label}`}
        onClick={() => setOpen(!isOpen, 'trigger')}
      >
        <span className="compact-select-current">{label}</span>
        <ChevronDown className={`icon chevron ${isOpen ? 'open' : ''}`} aria-hidden="true" />
      </button>
      {Menu && <Menu {...props} {...{ trigger, panel }} onClose={(reason) => setOpen(false, reason)} />}
    </div>
  );
}
