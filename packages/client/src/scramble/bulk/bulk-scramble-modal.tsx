/*
 * Lets a user pick an event and a count, runs the generation and shows what came of it in one
 * dialog. Both choices go into `useBulkRun`, and the state it returns decides what stands under
 * the controls: progress with a way to stop, an alert, or the finished list. Changing the event or
 * the count during a run ends it, and a finished list goes the same way, so a list on screen
 * belongs to the choices above it. Copying and downloading belong to the list, which keeps its own
 * success and failure marks apart from those of the generation.
 */
import { type ReactNode, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import { TimerPuzzlePicker } from '../../catalogue/picker/event-picker.tsx';
import { pickerGroupsIn } from '../../catalogue/picker/event-picker-choices.ts';
import { type TimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import { fromWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { isAbort } from '../../server/request.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import type { ToolProps, ToolTransport } from '../../ui/dialogs/tool-modal-host.tsx';
import type { ScrambleRequest } from '../scramble-providers.ts';
import { BULK_COUNT, bulkFileName, bulkListText, isBulkEvent, readBulkCount } from './bulk-scrambles.ts';
import { bulkTexts } from './bulk-texts.ts';
import { useBulkRun } from './use-bulk-run.ts';
import '../../ui/controls/field.css';
import './bulk-scramble-modal.css';

export interface TimerBulkScrambleModalProps extends ToolProps {
  defaultEvent: TimerEventId;
  /**
   * Spread into the request beside the event, so a change of either mode ends a run just as a new
   * event does.
   */
  randomOptions: Pick<ScrambleRequest, 'cnMode' | 'scramble222Mode'>;
}

/** Makes up to a hundred scrambles of one event, to be read, copied or saved. */
export default function TimerBulkScrambleModal(props: TimerBulkScrambleModalProps) {
  const { defaultEvent, randomOptions, language, onClose, onDismissChange, transport } = props;
  const localize = localizer(language);
  // A default that cannot be made in bulk, such as `oll` or `custom`, starts the dialog on `333`
  // instead. The prop is read at the first render only; later changes of it leave the choice
  // alone.
  const [event, setEvent] = useState(isBulkEvent(defaultEvent) ? defaultEvent : '333');
  const [count, setCount] = useState<number>(BULK_COUNT.usual);
  const [isPicking, setPicking] = useState(false);
  // The request is a new object at each render, which does no harm because the hook compares its
  // fields and not the object.
  const { state, start, stop } = useBulkRun({ event, ...randomOptions }, count);
  // The picker gets the same filter as the default event, so no choice made in it can lead to an
  // event that `isBulkEvent` refuses.
  const groups = useMemo(
    () =>
      pickerGroupsIn(language).map((group) => ({ ...group, items: group.items.filter(({ id }) => isBulkEvent(id)) })),
    [language],
  );

  // Goes back one step at a time: with the picker open only the picker closes, and the next call
  // closes the dialog. It returns true in both cases, as the request was dealt with here.
  function dismiss(): boolean {
    if (isPicking) setPicking(false);
    else onClose();
    return true;
  }
  // Reads the `isPicking` of the latest render. The handler registered below can therefore stay
  // the same while the picker opens and closes.
  const dismissNow = useEffectEvent(dismiss);
  useEffect(() => {
    onDismissChange(() => dismissNow());
    // Takes the handler back on unmount, so the host does not keep calling into a dialog that is
    // gone.
    return () => onDismissChange(undefined);
  }, [onDismissChange]);

  // The generate button can still be pressed while this is true; `start` returns early then, so a
  // second press does not begin another run.
  const isGenerating = state.status === 'generating';
  // Placed either at the end of the list's actions or in a row of its own. It calls `onClose`
  // directly, without the step through the picker that `dismiss` takes.
  const close = <Button onClick={onClose}>{localize(bulkTexts.close)}</Button>;
  return (
    <TimerRoomDialog className="bulk-dialog" title={localize(bulkTexts.title)} language={language} onClose={dismiss}>
      <div className="bulk-controls">
        <TimerPuzzlePicker
          groups={groups}
          selectedEvent={event}
          onSelect={(id) => setEvent(fromWcaEventId(id) ?? event)}
          puzzleLabel={localize(bulkTexts.event)}
          triggerLabel={timerEventName(event, language)}
          open={isPicking}
          onOpenChange={setPicking}
          dataNoTimer
        />
        <CountField label={localize(bulkTexts.count)} count={count} onChange={setCount} />
        {/* Not `disabled`, which would drop the focus out of the dialog. */}
        <Button tone="primary" aria-disabled={isGenerating} onClick={start}>
          {localize(isGenerating ? bulkTexts.generating : bulkTexts.generate)}
        </Button>
      </div>
      {isGenerating && (
        <div className="bulk-progress">
          <progress aria-label={localize(bulkTexts.generating)} value={state.done} max={count} />
          <span>{`${state.done} / ${count}`}</span>
          <Button onClick={stop}>{localize(bulkTexts.stop)}</Button>
        </div>
      )}
      {state.status === 'failed' && <p role="alert">{localize(bulkTexts.generationFailed)}</p>}
      {state.status === 'listed' ? (
        <ScrambleList scrambles={state.scrambles} event={event} transport={transport} language={language}>
          {close}
        </ScrambleList>
      ) : (
        <div className="bulk-actions">{close}</div>
      )}
    </TimerRoomDialog>
  );
}

/** An emptied field counts as 1 but stays empty, or the next digit typed would land behind that 1. */
function CountField({ label, count, onChange }: { label: string; count: number; onChange: (count: number) => void }) {
  // Needed beside `count` because the count is a number and cannot say that the field is blank.
  // Leaving the field clears it, and the count in force shows again.
  const [isEmptied, setEmptied] = useState(false);
  return (
    <label className="field">
      {label}
      <input
        type="number"
        inputMode="numeric"
        min={BULK_COUNT.min}
        max={BULK_COUNT.max}
        value={isEmptied ? '' : count}
        onChange={({ target }) => {
          setEmptied(target.value === '');
          // Clearing a 12 reads as 0 and is raised to 1; typing 5 next gives 5, not 15. A typed
          // 250 becomes 100 at once, and a text that is no number keeps the old count.
          onChange(readBulkCount(target.value) ?? count);
        }}
        onBlur={() => setEmptied(false)}
      />
    </label>
  );
}

interface ScrambleListProps {
  scrambles: readonly string[];
  event: TimerEventId;
  transport: ToolTransport;
  language: Language;
  /** Ends the row of actions. */
  children: ReactNode;
}

/** Lives as long as its list, so a late answer of the clipboard says nothing about the next one. */
function ScrambleList({ scrambles, event, transport, language, children }: ScrambleListProps) {
  const localize = localizer(language);
  // Not set back while this list is mounted. A new run passes through the generating state, which
  // unmounts the list, so the next one starts with the plain label.
  const [isCopied, setCopied] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  // Runs one action on the numbered text, with an earlier alert cleared first. The copied mark is
  // set inside the copy action itself, so a download or a failed copy does not set it.
  async function send(action: (text: string) => Promise<void>): Promise<void> {
    setFailed(false);
    try {
      await action(bulkListText(scrambles));
    } catch (error) {
      // An aborted action raises no alert; other errors do.
      setFailed(!isAbort(error));
    }
  }
  return (
    <>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it. */}
      <ol className="bulk-list" tabIndex={0}>
        {scrambles.map((scramble, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes.
          <li key={place}>
            <span>{place + 1})</span> <span>{scramble}</span>
          </li>
        ))}
      </ol>
      {hasFailed && <p role="alert">{localize(bulkTexts.actionFailed)}</p>}
      <div className="bulk-actions">
        <Button onClick={() => send((text) => transport.copy(text).then(() => setCopied(true)))}>
          {localize(isCopied ? bulkTexts.copied : bulkTexts.copy)}
        </Button>
        <Button onClick={() => send((text) => transport.download(text, bulkFileName(event, scrambles.length)))}>
          {localize(bulkTexts.download)}
        </Button>
        {children}
      </div>
    </>
  );
}
