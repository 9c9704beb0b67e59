/**
 * Signs out of the app and of its account page, which has a session of its own.
 *
 * That page may not be opened until many starts later, so the sign-out that it is yet to hear of is noted on the device.
 */
import type { RootStore } from '../core/root-store.ts';

const DUE_KEY = 'tavrinel.web-sign-out-due';

export async function signOutEverywhere(root: RootStore): Promise<void> {
  const loggedOut = root.getState().account.actions?.logout();
  noteWebSignOut(root, true);
  await loggedOut;
}

export function noteWebSignOut(root: RootStore, isDue: boolean): void {
  try {
    if (isDue) localStorage.setItem(DUE_KEY, '1');
    else localStorage.removeItem(DUE_KEY);
  } catch {
    // without storage it holds for as long as the app runs
  }
  root.setState({ webSignOutDue: isDue });
}

export function recallWebSignOut(root: RootStore): void {
  try {
    if (localStorage.getItem(DUE_KEY)) root.setState({ webSignOutDue: true });
  } catch {
    // without storage nothing was noted
  }
}
