import { useState } from 'react';

/** What an open dialog shows: its edits over the stored settings. Nothing is stored until `pending` is applied. */
export function usePendingChoice<Settings extends object>(stored: Settings, opening: Partial<Settings>) {
  const [pending, setPending] = useState(opening);
  const edit = (patch: Partial<Settings>) => setPending((before) => ({ ...before, ...patch }));
  return { shown: { ...stored, ...pending }, pending, edit };
}
