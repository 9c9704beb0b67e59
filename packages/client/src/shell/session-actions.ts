import type { SessionPanelHost } from '../timer/session-panel.tsx';
import type { SolveChanges } from './solve-changes.ts';
import type { StoreChanges } from './store-changes.ts';

/** What the session panel may do to the stored data. Failures pass through: the panel tells of them. */
export const sessionActions = (changes: StoreChanges, solveChanges: SolveChanges): SessionPanelHost => ({
  activate: (id) => changes.run(() => changes.store.activateSession(id)),
  create: (name, event) => changes.run(() => changes.store.createSession(name, event)),
  rename: (id, name) => changes.run(() => changes.store.renameSession(id, name)),
  clear: (id) => solveChanges.clearSession(id),
  delete: (id) => changes.run(() => changes.store.deleteSession(id)),
});
