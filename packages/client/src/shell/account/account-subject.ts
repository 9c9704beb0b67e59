/** Keeps `account` in the root state, from just after the first screen for as long as the app runs. */
import type { AuthState } from '../../account/auth-state.ts';
import { keepPushInSync, type PushBinding } from '../../account/push/push-sync.ts';
import { InstalledAuth } from '../../account/sign-in/installed-auth.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { Subject } from '../core/subject-loader.ts';
import { hasJustFailed } from './account-failure.ts';

/**
 * Runs one push sync at a time and replaces it when the session changes.
 */
function followPush(root: RootStore, push: PushBinding): () => void {
  let end: (() => void) | undefined;
  const unsubscribe = root.subscribe(({ account: { loading, session } }, before) => {
    // With no sync running yet, the first change heard after loading starts one even if nobody is
    // signed in.
    if (loading || (end && session === before.account.session)) return;
    end?.();
    end = keepPushInSync(push, session);
  });
  return () => {
    unsubscribe();
    end?.();
  };
}

function start({ host, root, changes }: AppServices): () => void {
  // The binding may arrive after the stop; this flag then prevents a sign-in object from being
  // made and late changes from reaching the state.
  let isOver = false;
  const tell = (change: Partial<AuthState>) => {
    if (!isOver) root.setState(({ account }) => ({ account: { ...account, ...change } }));
  };
  const endings = [
    root.subscribe((state, before) => hasJustFailed(state, before) && changes.showToast(changes.copy.authError)),
  ];
  host.authBinding().then(
    (binding) => {
      if (isOver) return;
      const actions = new InstalledAuth(binding, () => languageOf(root.getState()), tell);
      // Subscribed before `actions` is published, so that state change can already start the sync.
      if (binding.push) endings.push(followPush(root, binding.push));
      tell({ actions });
      endings.push(actions.begin());
    },
    () => tell({ error: true, loading: false }),
  );
  // The flag goes up first, so whatever the endings still report is dropped.
  return () => {
    isOver = true;
    for (const end of endings) end();
  };
}

export const subject: Subject = { start };
