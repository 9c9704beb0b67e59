/*
 * Joins the helper dialog to root state. Scramble and event are both subscribed to, so an open
 * dialog follows the timer when either of them changes.
 */
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { TimerBldHelperModal } from '../../trainers/bld/bld-helper-dialog.tsx';
import type { ToolProps } from '../../ui/dialogs/tool-modal-host.tsx';
import { useRoot } from '../core/app-context.ts';
import { activeEvent } from '../core/root-selectors.ts';

export function BldTool({ language, onClose }: ToolProps) {
  const scramble = useRoot((state) => currentScrambleSlot(state.scrambleHistory)?.scramble ?? '');
  return <TimerBldHelperModal scramble={scramble} event={useRoot(activeEvent)} language={language} onClose={onClose} />;
}
