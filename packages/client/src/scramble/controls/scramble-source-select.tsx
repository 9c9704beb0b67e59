import { ChevronDown, ChevronRight } from 'lucide-react';
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { METHOD_EVENT_GROUPS, type TimerEventId } from '../../catalogue/timer-events.ts';
import { appCopy } from '../../ui/app-words.ts';
import { openLayer } from '../../ui/dialogs/escape-layers.ts';
import { usePageScrollLock } from '../../ui/dialogs/modal-dismissal.ts';
import { cycleTab } from '../../ui/dialogs/use-focus-trap.ts';
import { menuItemsOf, moveFocusByKey } from '../../ui/popups/menu-keys.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside, sourceSelectGapPx, sourceSelectMarginPx } from '../../ui/popups/popup-placement.ts';
import { type ControllableOpen, useControllableOpen } from '../../ui/popups/use-controllable-open.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import type { ScrambleSourceKind } from '../scramble-providers.ts';
import '../../ui/popups/compact-select.css';
import '../../ui/popups/menu.css';
import './scramble-source-select.css';

export interface TrainingItem {
  readonly value: TimerEventId;
  readonly label: string;
}

export interface ScrambleSourceSelectProps extends Omit<ControllableOpen, 'id'> {
  language: Language;
  /** Those on offer. */
  sources: readonly ScrambleSourceKind[];
  value: ScrambleSourceKind;
  trainingItems: readonly TrainingItem[];
  trainingValue?: TimerEventId | undefined;
  onChange: (source: ScrambleSourceKind) => void;
  onTrainingChange: (event: TimerEventId) => void;
  disabled?: boolean;
}

const sourceWords = {
  wca: { short: 'real', long: 'realOption' },
  random: { short: 'random', long: 'randomOption' },
  manual: { short: 'manual', long: 'manualOption' },
} as const;

/** Chooses where scrambles come from, or the stage of a 3x3x3 method that they set up. */
export function ScrambleSourceSelect(props: ScrambleSourceSelectProps) {
  const { disabled = false } = props;
  const copy = appCopy[props.language];
  const [isRequested, setOpen] = useControllableOpen({ id: overlayIds.scrambleSource, ...props });
  const isOpen = isRequested && !disabled;
  const trigger = useRef<HTMLButtonElement>(null);
  const closeDisabled = useEffectEvent(() => setOpen(false, 'disabled'));
  useEffect(() => {
    if (disabled && isRequested) closeDisabled();
  }, [disabled, isRequested]);
  const training = props.trainingItems.find(({ value }) => value === props.trainingValue);
  const label = training?.label ?? copy[sourceWords[props.value].short];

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
      {isOpen && <SourceMenu {...props} trigger={trigger} onClose={(reason) => setOpen(false, reason)} />}
    </div>
  );
}

interface SourceMenuProps extends ScrambleSourceSelectProps {
  trigger: RefObject<HTMLButtonElement | null>;
  onClose: (reason: string) => void;
}

const moveFocusInList = (event: KeyboardEvent) => moveFocusByKey(event, menuItemsOf(event.currentTarget, 'option'));

const option = (isChosen: boolean) =>
  ({ type: 'button', role: 'option', 'aria-selected': isChosen, className: isChosen ? 'active' : '' }) as const;

function SourceMenu({ language, trainingItems, trainingValue, trigger, onClose, ...props }: SourceMenuProps) {
  const copy = appCopy[language];
  const panel = useRef<HTMLDivElement>(null);
  const [openGroupId, setOpenGroupId] = useState<string>();
  useDismissOnOutside(true, onClose, panel, trigger);
  usePageScrollLock();

  const groups = METHOD_EVENT_GROUPS.map(({ id, label, events }) => ({
    id,
    label: label[language],
    items: events.flatMap((event) => trainingItems.filter(({ value }) => value === event)),
  })).filter(({ items }) => items.length > 0);
  const openGroup = groups.find(({ id }) => id === openGroupId);
  const closeGroup = () => {
    panel.current?.querySelector<HTMLElement>('[data-open="true"]')?.focus();
    setOpenGroupId(undefined);
  };
  const choose = (change: () => void) => {
    change();
    onClose('select');
  };

  return (
    <PopupPanel
      anchor={trigger}
      panel={panel}
      place={(popup) =>
        placeBeside(popup, trigger.current, { gap: sourceSelectGapPx, margin: sourceSelectMarginPx, align: 'start' })
      }
      firstFocus={(popup) => popup.querySelector<HTMLElement>('.active') ?? menuItemsOf(popup, 'option')[0]}
      className="compact-select-popup scramble-source-menu"
      role="dialog"
      aria-label={copy.scrambleSource}
      data-no-timer=""
      onKeyDown={(event) => cycleTab(event, event.currentTarget)}
      onTouchMove={(event) => event.stopPropagation()}
      onWheel={(event) => event.stopPropagation()}
    >
      <div role="listbox" tabIndex={-1} aria-label={copy.scrambleSource} onKeyDown={moveFocusInList}>
        {props.sources.map((source) => (
          <button
            key={source}
            {...option(!trainingValue && source === props.value)}
            onClick={() => choose(() => props.onChange(source))}
          >
            {copy[sourceWords[source].long]}
          </button>
        ))}
        {groups.map(({ id, label, items }) => (
          <button
            key={id}
            {...option(items.some(({ value }) => value === trainingValue))}
            aria-haspopup="listbox"
            data-open={id === openGroupId}
            onClick={() => setOpenGroupId(id)}
            onKeyDown={({ key }) => key === 'ArrowRight' && setOpenGroupId(id)}
          >
            {label}
            <ChevronRight className="icon chevron" aria-hidden="true" />
          </button>
        ))}
      </div>
      {openGroup && (
        <TrainingList
          key={openGroup.id}
          label={openGroup.label}
          items={openGroup.items}
          chosen={trainingValue}
          onChoose={(event) => choose(() => props.onTrainingChange(event))}
          onClose={closeGroup}
        />
      )}
    </PopupPanel>
  );
}

interface TrainingListProps {
  label: string;
  items: readonly TrainingItem[];
  chosen: TimerEventId | undefined;
  onChoose: (event: TimerEventId) => void;
  onClose: () => void;
}

function TrainingList({ label, items, chosen, onChoose, onClose }: TrainingListProps) {
  const list = useRef<HTMLDivElement>(null);
  const close = useEffectEvent(onClose);
  useEffect(() => {
    menuItemsOf(list.current, 'option')[0]?.focus();
    return openLayer({ kind: 'popup', close: () => close() });
  }, []);
  return (
    <div
      ref={list}
      role="listbox"
      tabIndex={-1}
      aria-label={label}
      onKeyDown={(event) => (event.key === 'ArrowLeft' ? onClose() : moveFocusInList(event))}
    >
      {items.map((item) => (
        <button key={item.value} {...option(item.value === chosen)} onClick={() => onChoose(item.value)}>
          {item.label}
        </button>
      ))}
    </div>
  );
}
