/*
 * Shows one notice about results still in the outbox, once the trouble has lasted a while. The
 * journal's snapshot is boiled down to a single kind of trouble, a timer turns that kind into what
 * is shown, and the kind then picks the message and the button. The button hands over to the
 * journal: refused results are acknowledged, and anything else is tried again.
 */
import { X } from 'lucide-react';
import { useEffect, useState, useSyncExternalStore } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { appCopy } from '../../../ui/app-words.ts';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import { InfoToast } from '../../../ui/controls/info-toast.tsx';
import type { BattleResultJournal, JournalSnapshot } from './result-journal.ts';
import './outbox-toast.css';

/** Every result waits for a moment, and that is not worth a word. */
const PATIENCE_MS = 1500;

const OUTBOX_TEXTS = {
  message: { en: 'Online results are waiting to be saved or uploaded.', zh: '有联机成绩等待保存或上传。' },
  volatile: {
    en: 'Pending results could not be stored. Keep this app open and retry.',
    zh: '待处理成绩尚未写入存储，请勿关闭应用，请重试。',
  },
  blocked: { en: 'Pending result recovery is unavailable. Please retry.', zh: '待处理成绩暂时无法恢复，请重试。' },
  rejected: {
    en: 'Some results could not be accepted by the room. They are saved on this device.',
    zh: '部分成绩未被房间接受，已保存在本机。',
  },
  acknowledge: { en: 'Keep local results', zh: '保留本机成绩' },
  retry: { en: 'Retry', zh: '重试' },
};

/**
 * The gravest trouble comes first, since there is room for one message. With 3 pending and 3
 * rejected it is "rejected"; with 3 pending and 1 rejected it is "message", as a retry can still
 * help the other two.
 */
function troubleOf({ volatile, blocked, pending, rejected }: JournalSnapshot) {
  if (volatile) return 'volatile';
  if (blocked) return 'blocked';
  return pending === 0 ? undefined : pending === rejected ? 'rejected' : 'message';
}

export interface OutboxToastProps {
  outbox: BattleResultJournal;
  language: Language;
  suppressed: boolean;
  viewportBottomInset: number;
}

/** Once closed it stays away until there is something else to say. */
export function OutboxToast({ outbox, language, suppressed, viewportBottomInset }: OutboxToastProps) {
  // The journal keeps the same snapshot object while no field changes, so a publish without news
  // causes no render here.
  const snapshot = useSyncExternalStore(outbox.subscribe, outbox.getSnapshot);
  const trouble = troubleOf(snapshot);
  const [shown, setShown] = useState<typeof trouble>();
  // A new kind of trouble hides the old message at once and starts the wait afresh. Trouble that
  // ends within the wait is never shown.
  useEffect(() => {
    const wait = setTimeout(() => setShown(trouble), PATIENCE_MS);
    return () => {
      clearTimeout(wait);
      setShown(undefined);
    };
  }, [trouble]);

  if (!shown || suppressed) return null;
  const isRejected = shown === 'rejected';
  return (
    <InfoToast
      message={
        <span className="outbox-message">
          <IconButton label={appCopy[language].close} icon={X} onClick={() => setShown(undefined)} />
          {OUTBOX_TEXTS[shown][language]}
        </span>
      }
      undoLabel={OUTBOX_TEXTS[isRejected ? 'acknowledge' : 'retry'][language]}
      onUndo={isRejected ? outbox.acknowledgeRejected : outbox.retry}
      onDismiss={() => {}}
      actionBusy={snapshot.busy}
      actionDisabled={snapshot.busy}
      durationMs={null}
      viewportBottomInset={viewportBottomInset}
    />
  );
}
