/*
 * Draws the one tool dialog that is open and gives it a single way to be dismissed. That dismiss
 * function goes up to the owner through `onDismissChange` and down to the dialogs through
 * `DialogEscape`. When called, it first asks the handler that the bulk tool may have registered,
 * and closes the whole tool only if that handler did not settle the matter. Refs hold the handler
 * and the newest props, so the function keeps its identity while the props change.
 */
import { type ComponentType, Suspense, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type Language, type LocalizedText, localizer } from '../base/localized-text.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { TimerSettings } from '../records/settings/timer-settings.ts';
import { usePageScrollLock } from './dialogs/modal-dismissal.ts';
import { DialogEscape, TimerRoomDialog } from './dialogs/timer-room-dialog.tsx';

export type ToolDialogId = 'bulk' | 'bld-helper' | 'solver';
/** Closes a dialog or something inside it; true when that was all there was to do. */
export type Dismiss = () => boolean;

export interface ToolTransport {
  copy: (text: string) => Promise<void>;
  download: (text: string, fileName: string) => Promise<void>;
}

interface EveryTool {
  language: Language;
  onClose: () => void;
}
export interface BulkToolProps extends EveryTool {
  defaultEvent: TimerEventId;
  onDismissChange: (dismiss: Dismiss | undefined) => void;
  transport: ToolTransport;
  randomOptions: Pick<TimerSettings, 'cnMode' | 'scramble222Mode'>;
}
export interface BldHelperToolProps {
  scramble: string;
  event: TimerEventId;
  isZh: boolean;
  onClose: () => void;
}
export interface SolverToolProps extends EveryTool {
  transport: ToolTransport;
}

/** The dialogs themselves belong to other subjects; the shell hands them over as `lazy` components. */
export interface ToolDialogs {
  bulk: ComponentType<BulkToolProps>;
  'bld-helper': ComponentType<BldHelperToolProps>;
  solver: ComponentType<SolverToolProps>;
}

export interface ToolModalHostProps extends EveryTool {
  tool: ToolDialogId | undefined;
  dialogs: ToolDialogs;
  /** Receives what the back button calls while a tool is open. */
  onDismissChange?: (dismiss: Dismiss | undefined) => void;
  event: TimerEventId;
  scramble: string;
  randomOptions: BulkToolProps['randomOptions'];
  transport: ToolTransport;
}

const titles: Readonly<Record<ToolDialogId, LocalizedText>> = {
  bulk: { en: 'Bulk scrambles', zh: '批量打乱' },
  'bld-helper': { en: 'BLD helper', zh: '盲拧助手' },
  solver: { en: 'Solver', zh: '通用求解器' },
};
const loading: LocalizedText = { en: 'Loading…', zh: '加载中…' };

/** Shows the tool that is open, and first a dialog that says so while its code loads. */
export function ToolModalHost({ tool, ...props }: ToolModalHostProps) {
  // The key makes a change of tool a fresh mount. Going from bulk to solver thus drops the handler
  // that bulk registered, withdraws the old dismiss function and hands over a new one.
  return tool && <OpenTool key={tool} tool={tool} {...props} />;
}

function OpenTool(props: ToolModalHostProps & { tool: ToolDialogId }) {
  const { tool, dialogs, language, onClose, event, scramble, randomOptions, transport } = props;
  const localize = localizer(language);
  const inner = useRef<Dismiss>(undefined);
  const latest = useRef(props);
  // Has no dependency list, so it runs after each commit. Layout effects run before ordinary ones,
  // so the effect below already finds the current props here.
  useLayoutEffect(() => {
    latest.current = props;
  });
  // `useState` calls a function it is given, hence the outer arrow: it returns the dismiss
  // function to be stored.
  const [dismiss] = useState(
    (): Dismiss => () => {
      // With no handler registered the result is undefined, which closes the tool just as false
      // does.
      if (!inner.current?.()) latest.current.onClose();
      return true;
    },
  );
  // Storing the handler in a ref causes no new render, and the fixed identity lets a tool list
  // this function as an effect dependency without registering again each time.
  const [registerInner] = useState(() => (next: Dismiss | undefined) => {
    inner.current = next;
  });
  // The cleanup reads the ref when it runs, so the withdrawal goes to the newest callback, not to
  // the one from the first render.
  useEffect(() => {
    latest.current.onDismissChange?.(dismiss);
    return () => latest.current.onDismissChange?.(undefined);
  }, [dismiss]);
  usePageScrollLock();

  const { bulk: Bulk, 'bld-helper': BldHelper, solver: Solver } = dialogs;
  const shared = { language, onClose };
  const waiting = (
    <TimerRoomDialog title={localize(titles[tool])} {...shared}>
      <p role="status">{localize(loading)}</p>
    </TimerRoomDialog>
  );
  return (
    <DialogEscape value={dismiss}>
      <Suspense fallback={waiting}>
        {tool === 'bulk' && (
          <Bulk
            defaultEvent={event}
            onDismissChange={registerInner}
            transport={transport}
            randomOptions={randomOptions}
            {...shared}
          />
        )}
        {tool === 'bld-helper' && (
          <BldHelper scramble={scramble} event={event} isZh={language === 'zh'} onClose={onClose} />
        )}
        {tool === 'solver' && <Solver transport={transport} {...shared} />}
      </Suspense>
    </DialogEscape>
  );
}
