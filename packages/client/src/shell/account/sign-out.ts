import type { RootStore } from '../core/root-store.ts';

/** Signs out of the app and of its account page, which has a session of its own. */
export async function signOutFromApp(root: RootStore): Promise<void> {
  const loggedOut = root.getState().account.actions?.logout();
  root.setState({ webSignOutDue: true });
  await loggedOut;
}
