/*
 * Draws the two kinds of line in the session panel: a session with its buttons, and a form with
 * one field for a name. Neither changes a session itself. The row reports each wish through a
 * callback, while the form keeps a draft in its own state and hands it over only on submit. In
 * both, disabled blocks every control at once, so an owner can hold them while an operation runs.
 */
import { Check, Eraser, Pencil, Trash2 } from 'lucide-react';
import { useRef, useState } from 'react';
import type { TimerSession } from '../../records/timer-records.ts';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import type { SessionPanelLabels } from './session-panel-words.ts';
import '../../ui/controls/field.css';

export interface SessionRowProps {
  session: TimerSession;
  isActive: boolean;
  /**
   * Blocks just the delete button, whose title then gives the reason.
   */
  isOnly: boolean;
  disabled: boolean;
  labels: SessionPanelLabels;
  onChoose: () => void;
  onRename: () => void;
  onClear: () => void;
  onDelete: () => void;
}

/**
 * The rest of the props, gathered as "on", are the four callbacks. Each icon button has the
 * session's name in its label, as the same three buttons repeat in each row and would otherwise
 * sound alike; the visible titles do without it.
 */
export function SessionRow({ session: { id, name }, isActive, isOnly, disabled, labels, ...on }: SessionRowProps) {
  return (
    <div className="session-row">
      <button
        type="button"
        className="session-name"
        data-session-id={id}
        title={name}
        aria-pressed={isActive}
        disabled={disabled}
        onClick={on.onChoose}
      >
        {isActive && <Check className="icon" aria-hidden="true" />}
        <span>{name}</span>
      </button>
      <IconButton
        icon={Pencil}
        label={`${labels.renameSession}: ${name}`}
        title={labels.rename}
        disabled={disabled}
        onClick={on.onRename}
      />
      <IconButton
        icon={Eraser}
        label={`${labels.clearSessionSolves}: ${name}`}
        title={labels.clearSolves}
        disabled={disabled}
        onClick={on.onClear}
      />
      <IconButton
        icon={Trash2}
        className="icon-button session-delete"
        label={`${labels.deleteSession}: ${name}`}
        title={isOnly ? labels.keepOneSession : labels.deleteSession}
        disabled={disabled || isOnly}
        onClick={on.onDelete}
      />
    </div>
  );
}

export interface SessionNameFieldProps {
  initialName: string;
  texts: { field: string; clear: string; confirm: string; confirmTitle: string };
  disabled: boolean;
  /** Receives the name without blanks around it. */
  onConfirm: (name: string) => void;
}

/** A form, so that Enter confirms it, except the Enter that ends the typing of a Chinese word. */
export function SessionNameField({ initialName, texts, disabled, onConfirm }: SessionNameFieldProps) {
  // initialName is read only on mount, so a later change of the prop does not reach the field. The
  // draft lasts as long as the field stays mounted, for instance through a confirmation that
  // fails.
  const [name, setName] = useState(initialName);
  const input = useRef<HTMLInputElement>(null);
  return (
    <form
      className="session-row"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        // Blanks within the name stay, and a name of blanks alone arrives as an empty string,
        // which the receiver has to deal with. The draft itself is not trimmed.
        onConfirm(name.trim());
      }}
    >
      <div className="field">
        <input
          ref={input}
          value={name}
          aria-label={texts.field}
          autoComplete="off"
          enterKeyHint="done"
          disabled={disabled}
          onChange={(event) => setName(event.target.value)}
        />
        <ClearButton
          ariaLabel={texts.clear}
          preserveFocus
          disabled={disabled}
          onClick={() => {
            // Empties the draft without confirming anything, then puts the focus in the input so
            // that typing can go on.
            setName('');
            input.current?.focus();
          }}
        />
      </div>
      <IconButton type="submit" icon={Check} label={texts.confirm} title={texts.confirmTitle} disabled={disabled} />
    </form>
  );
}
