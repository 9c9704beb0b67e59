import { type ComponentType, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import { usePageScrollLock } from './modal-dismissal.ts';
import { DialogEscape, TimerRoomDialog } from './timer-room-dialog.tsx';

/** Closes a dialog or something inside it; true when that was all there was to do. */
export type Dismiss = () => boolean;

export interface ToolTransport {
  copy: (text: string) => Promise<void>;
  download: (text: string, fileName: string) => Promise<void>;
}

export interface ToolProps {
  language: Language;
  onClose: () => void;
  /** Receives what Escape and the back button ask first. */
  onDismissChange: (dismiss: Dismiss | undefined) => void;
  transport: ToolTransport;
}

export interface ToolModalHostProps extends ToolProps {
  title: LocalizedText;
  /** Absent while its code is on the way. */
  Tool: ComponentType<ToolProps> | undefined;
}

const loading: LocalizedText = { en: 'Loading…', zh: '加载中…' };

/** Shows a tool's dialog, and first one that says so while its code loads. */
export function ToolModalHost({ title, Tool, ...props }: ToolModalHostProps) {
  const { language, onClose } = props;
  const inner = useRef<Dismiss>(undefined);
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const [dismiss] = useState(
    (): Dismiss => () => {
      if (!inner.current?.()) latest.current.onClose();
      return true;
    },
  );
  const [registerInner] = useState(() => (next: Dismiss | undefined) => {
    inner.current = next;
  });
  useEffect(() => {
    latest.current.onDismissChange(dismiss);
    return () => latest.current.onDismissChange(undefined);
  }, [dismiss]);
  usePageScrollLock();

  return (
    <DialogEscape value={dismiss}>
      {Tool ? (
        <Tool {...props} onDismissChange={registerInner} />
      ) : (
        <TimerRoomDialog title={title[language]} language={language} onClose={onClose}>
          <p role="status">{loading[language]}</p>
        </TimerRoomDialog>
      )}
    </DialogEscape>
  );
}
