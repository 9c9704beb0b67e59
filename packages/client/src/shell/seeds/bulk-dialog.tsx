/*
 * Wraps the bulk scramble modal, passing the tool props through and taking the default event and
 * the random options from the current settings.
 */
import TimerBulkScrambleModal from '../../scramble/bulk/bulk-scramble-modal.tsx';
import type { ToolProps } from '../../ui/dialogs/tool-modal-host.tsx';
import { useRoot } from '../core/app-context.ts';
import { settingsOf } from '../core/root-selectors.ts';

export function BulkDialog(tool: ToolProps) {
  const { event, cnMode, scramble222Mode } = useRoot(settingsOf);
  return <TimerBulkScrambleModal {...tool} defaultEvent={event} randomOptions={{ cnMode, scramble222Mode }} />;
}
