/*
 * Shows the full statistics of the active solves in a dialog. The history context serves as its
 * React key, so a change of context mounts a new dialog and drops the old one's state, while new
 * solves within the same context only update its props.
 */
import { FullStatsDialog } from '../../stats/full/full-stats-dialog.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { activeEvent, activeSolves, historyContext, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';

/** Another session or event starts it afresh. */
function FullStats() {
  const { root, host } = useApp();
  const context = useRoot(historyContext);
  const event = useRoot(activeEvent);
  const solves = useRoot(activeSolves);
  const language = useRoot(languageOf);
  return (
    <FullStatsDialog
      key={context}
      event={event}
      solves={solves}
      isZh={language === 'zh'}
      onClose={() => closeLayer(root, 'statistics')}
      onCopyText={(text) => host.writeClipboardText(text)}
    />
  );
}

export const subject: Subject = { places: { dialogs: FullStats } };
