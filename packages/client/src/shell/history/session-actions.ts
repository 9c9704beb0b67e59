import type { SessionPanelHost } from '../../history/sessions/session-panel.tsx';
import type { StoreChanges } from '../core/store-changes.ts';
import type { SolveChanges } from '../solving/solve-changes.ts';

/** What the session panel may do to the stored data. Failures pass through: the panel tells of them. */
export const sessionActions = (changes: StoreChanges, solveChanges: SolveChanges): SessionPanelHost => ({
  activate: (id) => changes.runMutation(() => changes.store.activateSession(id)),
  create: (name, event) => changes.runMutation(() => changes.store.createSession(name, event)),
  rename: (id, name) => changes.runMutation(() => changes.store.renameSession(id, name)),
  clear: (id) => solveChanges.clearSession(id),
  delete: (id) => solveChanges.deleteSession(id),
});
