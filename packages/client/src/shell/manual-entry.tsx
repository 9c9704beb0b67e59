/*
 * Shows the manual entry dialog while the store says it is open, and passes a submitted solve to
 * the commands.
 */
import { lazy, Suspense } from 'react';
import { currentScrambleSlot } from '../scramble/scramble-slots.ts';
import { manualEntryLabels } from '../timer/manual-entry-words.ts';
import { useApp, useRoot } from './app-context.ts';
import { activeEvent, languageOf } from './root-selectors.ts';

/**
 * `lazy` expects a module with a default export, so the named one is wrapped. The import begins at
 * the first render that has the dialog open.
 */
const ManualEntryDialog = lazy(async () => ({
  default: (await import('../timer/manual-entry-dialog.tsx')).ManualEntryDialog,
}));

/** A result typed by hand, for the scramble now shown. */
export function ManualEntry() {
  const { commands, root } = useApp();
  const open = useRoot((state) => state.manualEntryOpen);
  const event = useRoot(activeEvent);
  const language = useRoot(languageOf);
  const scramble = useRoot((state) => currentScrambleSlot(state.scrambleHistory)?.scramble ?? '');
  // Closing unmounts the dialog, so its local state is gone at the next opening.
  if (!open) return null;
  return (
    <Suspense>
      <ManualEntryDialog
        event={event}
        currentScramble={scramble}
        labels={manualEntryLabels(language)}
        onClose={() => root.setState({ manualEntryOpen: false })}
        onSubmit={(solve) => commands.submitManualSolve(solve)}
      />
    </Suspense>
  );
}
