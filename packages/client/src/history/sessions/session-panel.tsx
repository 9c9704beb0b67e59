/**
 * Switching, creating, renaming, clearing and deleting sessions.
 *
 * What is being typed and the error line live in the popup and go with it. The running operation lives outside:
 * it also holds the trigger, and outlasts a popup that its owner closes.
 */
import { ChevronDown, Plus } from 'lucide-react';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { TimerSession } from '../../records/timer-records.ts';
import { cycleTab } from '../../ui/dialogs/use-focus-trap.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { viewportRect } from '../../ui/popups/popup-placement.ts';
import { type ControllableOpen, useControllableOpen } from '../../ui/popups/use-controllable-open.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import { placeSessionPanel } from './session-panel-placement.ts';
import { SessionNameField, SessionRow } from './session-panel-rows.tsx';
import type { SessionPanelLabels } from './session-panel-words.ts';
import '../../ui/popups/compact-select.css';
import '../../ui/popups/menu.css';
import './session-panel.css';

/**
 * A host tells the panel two things by its promises: that an operation has ended, and whether it
 * failed. What they resolve to is dropped, so a host must reject for the error line to appear;
 * resolving with false counts as success.
 */
export interface SessionPanelHost {
  activate(id: string): Promise<unknown>;
  create(name: string, event: TimerEventId): Promise<unknown>;
  rename(id: string, name: string): Promise<unknown>;
  clear(id: string): Promise<unknown>;
  delete(id: string): Promise<unknown>;
}

/**
 * Taken from the method names of the host, because runConfirmed looks its method up as
 * host[operation].
 */
export type SessionOperation = keyof SessionPanelHost;

/**
 * The id is left out because SessionPanel passes its own overlay id to useControllableOpen.
 */
export interface SessionPanelProps extends Omit<ControllableOpen, 'id'> {
  activeSessionId: string;
  className?: string;
  /**
   * May answer later; the panel is busy until it does. A refusal ends the operation without a call
   * to the host and without an error.
   */
  confirm?: (question: string) => boolean | Promise<boolean>;
  /** The event of a new session. */
  event: TimerEventId;
  host: SessionPanelHost;
  labels: SessionPanelLabels;
  /**
   * Gets what the host or confirm rejected with, besides the line in the popup, and is called even
   * if the popup has closed meanwhile.
   */
  onOperationError?: (error: unknown, operation: SessionOperation) => void;
  sessions: readonly TimerSession[];
  viewportBottomInset?: number;
}

export function SessionPanel(props: SessionPanelProps) {
  const { sessions, activeSessionId, labels, className = '', open, onOpenChange } = props;
  const [isOpen, requestOpen] = useControllableOpen({ id: overlayIds.sessionSwitcher, open, onOpenChange });
  const [isBusy, setBusy] = useState(false);
  const trigger = useRef<HTMLButtonElement>(null);
  // An active id that belongs to no session, as with an empty list, falls back to the general
  // label, so the trigger still has a text.
  const name = sessions.find(({ id }) => id === activeSessionId)?.name ?? labels.session;

  // A trigger that is still disabled when the popup goes can't take the focus from it.
  const owesFocus = useRef(false);
  // The ref still holds the state before this change. When a popup closes during an operation, the
  // first run finds the trigger disabled, so focus() does nothing and the debt stays because
  // isBusy is true. The run after isBusy turns false pays it. Focus that has gone to another
  // element is left there, hence the test for the body.
  useEffect(() => {
    if (owesFocus.current && !isOpen && document.activeElement === document.body) trigger.current?.focus();
    owesFocus.current = isOpen || isBusy;
  }, [isOpen, isBusy]);

  return (
    <div className={`compact-select compact-select--pill session-switcher ${className}`} data-no-timer="">
      <button
        ref={trigger}
        type="button"
        className="compact-select-trigger"
        title={labels.switchSession}
        aria-label={`${labels.switchSession}: ${name}`}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        disabled={isBusy}
        onClick={() => requestOpen(!isOpen, 'trigger')}
      >
        <span className="compact-select-current">{name}</span>
        <ChevronDown className="icon chevron" aria-hidden="true" />
      </button>
      {isOpen && (
        <SessionPopup
          {...props}
          trigger={trigger}
          isBusy={isBusy}
          setBusy={setBusy}
          close={(reason) => requestOpen(false, reason)}
        />
      )}
    </div>
  );
}

interface SessionPopupProps extends SessionPanelProps {
  trigger: RefObject<HTMLButtonElement | null>;
  isBusy: boolean;
  setBusy: (isBusy: boolean) => void;
  close: (reason: string) => void;
}

/** Whose name is being typed: that of a session, or of one to come. */
type Naming = { id: string } | 'new' | undefined;

function SessionPopup(props: SessionPopupProps) {
  const { sessions, activeSessionId, labels, host, trigger, isBusy, setBusy, close } = props;
  const { confirm = (question) => window.confirm(question), viewportBottomInset = 0 } = props;
  const [naming, setNaming] = useState<Naming>();
  const [hasFailed, setFailed] = useState(false);
  const panel = useRef<HTMLDivElement>(null);
  // Set by rename once the host has accepted the name, and used up by takeFocus, so that the focus
  // lands on the renamed row and not on the active one.
  const renamedId = useRef<string>(undefined);
  // While an operation runs, a press outside doesn't close the popup: the short circuit skips
  // close.
  useDismissOnOutside(true, (reason) => isBusy || close(reason), panel, trigger);

  // Prefers an open name field, then the row of the renamed or active session, then the panel
  // itself. It serves both as the first focus of the popup and, through moveFocus, after later
  // changes.
  const takeFocus = (box: HTMLElement) => {
    const field = box.querySelector('input');
    const id = renamedId.current ?? activeSessionId;
    const row = [...box.querySelectorAll<HTMLElement>('.session-name')].find((name) => name.dataset.sessionId === id);
    // Fields and rows are disabled now and can't hold the focus, so the panel keeps it. Returning
    // before renamedId is cleared saves that id for the call that comes when the operation is
    // over.
    if (isBusy) return box;
    renamedId.current = undefined;
    field?.select();
    return field ?? row ?? box;
  };
  // Reads the values of the latest render without making them dependencies of the effect, so a new
  // session list or active session alone doesn't move the focus.
  const moveFocus = useEffectEvent(() => panel.current && takeFocus(panel.current).focus());
  // biome-ignore lint/correctness/useExhaustiveDependencies: these two replace or disable what has the focus.
  useEffect(() => void moveFocus(), [isBusy, naming]);

  // The path of every call to the host. A second operation is dropped while one runs, not queued.
  // Failures end here: they set the error line and reach onOperationError, so callers needn't
  // catch anything.
  const run = async (operation: SessionOperation, work: () => Promise<unknown>) => {
    if (isBusy) return;
    setBusy(true);
    setFailed(false);
    try {
      await work();
    } catch (error) {
      setFailed(true);
      props.onOperationError?.(error, operation);
    } finally {
      // Belongs to SessionPanel, so it still takes effect when the popup is gone; otherwise the
      // trigger would stay disabled.
      setBusy(false);
    }
  };
  // Closing is part of the work, so it happens on success alone. After a failure the popup stays
  // open and can show the error line.
  const runAndClose = (operation: SessionOperation, work: () => Promise<unknown>) =>
    run(operation, () => work().then(() => close('operation')));
  // The question is asked inside run, so the panel is already busy while it waits for the answer
  // and a second press can't ask again. The popup stays open afterwards.
  const runConfirmed = (operation: 'clear' | 'delete', id: string, question: string) =>
    run(operation, async () => (await confirm(question)) && host[operation](id));
  // If the host rejects, the lines after the await are skipped and the name field stays open for
  // another try.
  const rename = (id: string, name: string) =>
    run('rename', async () => {
      await host.rename(id, name);
      renamedId.current = id;
      setNaming(undefined);
    });
  // Measures from the trigger, or from the panel itself if the trigger isn't mounted. scrollHeight
  // counts content that is scrolled out of view too.
  const place = (box: HTMLElement) =>
    placeSessionPanel(
      viewportRect(),
      (trigger.current ?? box).getBoundingClientRect(),
      box.scrollHeight,
      viewportBottomInset,
    );

  const { clear } = labels;
  return (
    <PopupPanel
      anchor={trigger}
      panel={panel}
      place={place}
      firstFocus={takeFocus}
      className="menu session-panel"
      role="dialog"
      aria-modal="true"
      aria-label={labels.sessions}
      aria-busy={isBusy}
      tabIndex={-1}
      data-no-timer=""
      onKeyDown={(event) => cycleTab(event, event.currentTarget)}
    >
      {sessions.map((session) => {
        const { id, name } = session;
        // One name at most is being typed, so starting another replaces the field. Confirming an
        // empty name just ends the naming. Choosing the session that is already active closes the
        // popup without asking the host.
        return naming !== 'new' && naming?.id === id ? (
          <SessionNameField
            key={id}
            initialName={name}
            texts={{ field: labels.sessionName, clear, confirm: labels.confirmRename, confirmTitle: labels.confirm }}
            disabled={isBusy}
            onConfirm={(typed) => (typed ? rename(id, typed) : setNaming(undefined))}
          />
        ) : (
          <SessionRow
            key={id}
            session={session}
            isActive={id === activeSessionId}
            isOnly={sessions.length === 1}
            disabled={isBusy}
            labels={labels}
            onChoose={() =>
              id === activeSessionId ? close('select') : runAndClose('activate', () => host.activate(id))
            }
            onRename={() => setNaming({ id })}
            onClear={() => runConfirmed('clear', id, labels.clearConfirmation(name))}
            onDelete={() => runConfirmed('delete', id, labels.deleteConfirmation(name))}
          />
        );
      })}
      <div className="session-panel-footer">
        {hasFailed && <p role="alert">{labels.operationFailed}</p>}
        {naming === 'new' ? (
          <SessionNameField
            initialName={labels.newSessionDefault}
            texts={{ field: labels.newSessionName, clear, confirm: labels.createSession, confirmTitle: labels.create }}
            disabled={isBusy}
            onConfirm={(typed) =>
              typed ? runAndClose('create', () => host.create(typed, props.event)) : setNaming(undefined)
            }
          />
        ) : (
          <button type="button" className="session-new" disabled={isBusy} onClick={() => setNaming('new')}>
            <Plus className="icon" aria-hidden="true" />
            <span>{labels.newSession}</span>
          </button>
        )}
      </div>
    </PopupPanel>
  );
}
