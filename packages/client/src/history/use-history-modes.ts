/** Picking solves of the history: two to compare, or any number to delete. Never both. */
import { useMemo, useState } from 'react';
import type { SolveRecord } from '../records/timer-records.ts';
import { toggleSetMember } from '../stats/solve-badges.ts';
import { keepExistingIds, selectedComparePair, toggleCompareSelection } from './history-actions.ts';
import type { HistorySelectionMode } from './history-row.tsx';

/**
 * Kept as one object so that a mode, its picks and its dialog change in a single step.
 */
interface Modes {
  /** The list for which all this holds. */
  readonly context: string;
  readonly mode: HistorySelectionMode;
  /** In the order of picking. */
  readonly picked: ReadonlySet<string>;
  readonly compareDialogOpen: boolean;
  readonly overflowOpen: boolean;
  /** The deletion under way; the answer of any other is stale. */
  readonly deletion: symbol | undefined;
  readonly deleteError: boolean;
}

/**
 * Spread in wherever a mode ends or begins, so no picks carry over. The empty set is shared by
 * many states and must not be changed in place.
 */
const noMode = { mode: 'none', picked: new Set<string>(), compareDialogOpen: false } as const;
const atRest = (context: string): Modes => ({
  context,
  ...noMode,
  overflowOpen: false,
  deletion: undefined,
  deleteError: false,
});

export type HistoryModes = ReturnType<typeof useHistoryModes>;

export function useHistoryModes(solves: readonly SolveRecord[], context: string) {
  const [state, setState] = useState(() => atRest(context));
  // Merges into the newest state, so two changes made in the same render don't undo each other.
  const change = (changes: Partial<Modes>) => setState((now) => ({ ...now, ...changes }));
  const { mode, picked, compareDialogOpen, overflowOpen } = state;
  const deleting = state.deletion !== undefined;

  // The picks whose solves still exist. If some are gone, the render below cuts picked down to
  // these; the sizes then match, so it doesn't repeat. In select mode lost solves are sorted out
  // by deletePicked instead.
  const compared = useMemo(
    () => (mode === 'compare' ? keepExistingIds(solves, [...picked]) : []),
    [mode, solves, picked],
  );
  const pair = useMemo(() => selectedComparePair(solves, compared), [solves, compared]);
  // Changed while drawing, so that no frame shows the picks of another list or a solve that is gone.
  if (state.context !== context) setState(atRest(context));
  else if (mode === 'compare' && compared.length < picked.size)
    change({ picked: new Set(compared), compareDialogOpen: false });

  const leave = () => change(noMode);
  return {
    mode,
    picked,
    pair,
    compareDialogOpen,
    overflowOpen,
    deleting,
    deleteError: state.deleteError,
    leave,
    showCompareDialog: (open: boolean) => change({ compareDialogOpen: open }),
    showOverflow: (open: boolean) => change({ overflowOpen: open }),

    toggleMode(wanted: 'compare' | 'select'): void {
      // Pressing the button of the current mode leaves it; the other button switches and starts
      // without picks.
      if (!deleting) change(mode === wanted ? noMode : { ...noMode, mode: wanted });
    },
    pick(id: string): void {
      if (deleting) return;
      change({
        picked: mode === 'compare' ? new Set(toggleCompareSelection(compared, id)) : toggleSetMember(picked, id),
      });
    },
    pickAll(shown: readonly SolveRecord[]): void {
      // Adds to what is picked already; a solve picked before keeps its place.
      if (!deleting) change({ picked: new Set([...picked, ...shown.map(({ id }) => id)]) });
    },
    pickNone: () => change({ picked: noMode.picked }),

    /** Closes the innermost thing that is open; false when there is none. */
    dismiss(): boolean {
      if (compareDialogOpen) change({ compareDialogOpen: false });
      else if (overflowOpen) change({ overflowOpen: false });
      else if (mode !== 'none') leave();
      else return false;
      return true;
    },

    // Ends without any change if no picked solve exists any more or the user refuses.
    async deletePicked(confirm: (count: number) => boolean, remove: (ids: string[]) => Promise<boolean>) {
      const ids = keepExistingIds(solves, [...picked]);
      if (ids.length === 0 || !confirm(ids.length)) return;
      // A switch to another list resets deletion to undefined, so the answer of an earlier call no
      // longer matches and is dropped below.
      const deletion = Symbol('deletion');
      change({ deletion, deleteError: false });
      // A rejection and a plain false end alike: the error shows, and mode and picks stay for
      // another try.
      const done = await remove(ids).catch((error) => {
        console.warn('[history] solves not deleted:', error);
        return false;
      });
      const outcome = done ? noMode : { deleteError: true };
      setState((now) => (now.deletion === deletion ? { ...now, ...outcome, deletion: undefined } : now));
    },
  };
}
