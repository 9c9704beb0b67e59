/*
 * Puts the dialog for a typed result into the `dialogs` place of the screen. Event, current
 * scramble and language are read live from the root state; a submitted solve goes out through
 * `commands`, and closing goes through the `manual-entry` layer.
 */
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { ManualEntryDialog } from '../../timer/entry/manual-entry-dialog.tsx';
import { manualEntryLabels } from '../../timer/entry/manual-entry-words.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { activeEvent, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';

/** A result typed by hand, for the scramble now shown. */
function ManualEntry() {
  const { commands, root } = useApp();
  return (
    <ManualEntryDialog
      event={useRoot(activeEvent)}
      currentScramble={useRoot((state) => currentScrambleSlot(state.scrambleHistory)?.scramble ?? '')}
      labels={manualEntryLabels(useRoot(languageOf))}
      onClose={() => closeLayer(root, 'manual-entry')}
      onSubmit={(solve) => commands.submitManualSolve(solve)}
    />
  );
}

/**
 * The export name matters: `subject-code.ts` hands over this whole module, and its ready-made
 * entries have the same `{ subject }` shape.
 */
export const subject: Subject = { places: { dialogs: ManualEntry } };
