/*
 * Shows a help text in a panel beside its button, opened by a press or, if allowed, by a resting
 * mouse. One state holds both whether the panel is open and what opened it, and a shared timer
 * delays closing once the mouse has left. Losing focus closes the panel without delay.
 */
import { CircleQuestionMark, Info } from 'lucide-react';
import { type PointerEvent, useEffect, useId, useRef, useState } from 'react';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside, popoverEdgePx } from '../../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import '../../ui/popups/menu.css';
import './difficulty-help.css';

export interface DifficultyHelpProps {
  /** A paragraph a line. */
  content: string;
  /**
   * The button shows only an icon, so this is its name.
   */
  label: string;
  /** A resting mouse opens it too. */
  hover?: boolean;
  /**
   * Chooses a question mark for the icon instead of the info sign.
   */
  question?: boolean;
}

/** Long enough for the mouse to cross from the button to its text. */
const LEAVE_DELAY_MS = 120;

/** A small button that explains the control beside it. */
export function DifficultyHelp({ content, label, hover = false, question = false }: DifficultyHelpProps) {
  // The opener matters to the next press: after 'mouse' a press keeps the panel open as 'press',
  // and only a second press closes it. With a plain flag, a click on a button already hovered
  // would close the text. Entering with the mouse leaves 'press' as it is.
  const [openedBy, setOpenedBy] = useState<'press' | 'mouse'>();
  const button = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  // A ref, because starting or stopping the timer need not render anything.
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  const id = useId();
  const open = openedBy !== undefined;
  const close = () => setOpenedBy(undefined);
  useDismissOnOutside(open, close, panel, button);
  // Stops a waiting timer when the component goes away.
  useEffect(() => () => clearTimeout(leaving.current), []);

  // Wraps both pointer handlers. Touch and pen also send enter and leave events, and are left to
  // the press alone. Clearing the timer first means that a mouse back within the delay keeps the
  // panel open.
  const byMouse = (act: () => void) => (event: PointerEvent) => {
    if (!hover || event.pointerType !== 'mouse') return;
    clearTimeout(leaving.current);
    act();
  };

  return (
    <span
      className="difficulty-help"
      onPointerEnter={byMouse(() => setOpenedBy((before) => before ?? 'mouse'))}
      onPointerLeave={byMouse(() => {
        // Closes a panel opened by a press as well, where `hover` is on.
        leaving.current = setTimeout(close, LEAVE_DELAY_MS);
      })}
    >
      <IconButton
        ref={button}
        label={label}
        icon={question ? CircleQuestionMark : Info}
        aria-expanded={open}
        aria-describedby={open ? id : undefined}
        onClick={() => setOpenedBy(openedBy === 'press' ? undefined : 'press')}
        onBlur={close}
      />
      {open && (
        <PopupPanel
          id={id}
          role="tooltip"
          className="menu difficulty-help-text"
          data-no-timer=""
          anchor={button}
          panel={panel}
          place={(text) => placeBeside(text, button.current, { gap: popoverEdgePx.gap, align: 'start' })}
          onMouseDown={(event) => event.preventDefault()}
        >
          {content.split('\n').map((line) => (
            <p key={line}>{line}</p>
          ))}
        </PopupPanel>
      )}
    </span>
  );
}
