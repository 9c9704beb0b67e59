import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { activeEvent, languageOf } from '../core/root-selectors.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';

async function loadDialog() {
  const [{ ManualEntryDialog }, { manualEntryLabels }] = await Promise.all([
    import('../../timer/entry/manual-entry-dialog.tsx'),
    import('../../timer/entry/manual-entry-words.ts'),
  ]);
  return { ManualEntryDialog, manualEntryLabels };
}

/** A result typed by hand, for the scramble now shown. */
export function ManualEntry() {
  const { commands, root } = useApp();
  const open = useRoot((state) => state.manualEntryOpen);
  const event = useRoot(activeEvent);
  const language = useRoot(languageOf);
  const scramble = useRoot((state) => currentScrambleSlot(state.scrambleHistory)?.scramble ?? '');
  const close = () => root.setState({ manualEntryOpen: false });
  const dialog = useLazyScreen(loadDialog, open, close);
  if (!open || !dialog) return null;
  const { ManualEntryDialog, manualEntryLabels } = dialog;
  return (
    <ManualEntryDialog
      event={event}
      currentScramble={scramble}
      labels={manualEntryLabels(language)}
      onClose={close}
      onSubmit={(solve) => commands.submitManualSolve(solve)}
    />
  );
}
