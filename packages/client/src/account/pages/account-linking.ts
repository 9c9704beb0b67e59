/** Adding a way of signing in to an account. The site does that, in the system's browser, since providers refuse frames. */
import type { AuthSession } from '../sign-in/auth-records.ts';
import type { AccountManageRequest } from './surface-messages.ts';

const OPEN_TIMEOUT_MS = 10_000;

export interface LinkingMeans {
  readonly site: string;
  currentSession(): AuthSession | undefined;
  openExternal(address: string): Promise<unknown>;
}

/** Ends when the browser shows the site's sign-in view. */
export async function linkAccountInBrowser(
  { provider, expectedUid }: AccountManageRequest,
  accountUrl: string,
  { site, currentSession, openExternal }: LinkingMeans,
): Promise<void> {
  const checkAccount = () => {
    if (currentSession()?.user.uid !== expectedUid) throw new Error('account changed');
  };
  checkAccount();
  const { origin, pathname } = new URL(accountUrl);
  if (origin !== site) throw new Error('invalid account origin');
  const query = new URLSearchParams({ view: 'signin', link_provider: provider, expected_uid: `${expectedUid}` });

  let timer: ReturnType<typeof setTimeout> | undefined;
  await new Promise((resolve, reject) => {
    timer = setTimeout(() => reject(new Error('account browser open timed out')), OPEN_TIMEOUT_MS);
    openExternal(`${origin}${pathname}?${query}`).then(resolve, reject);
  }).finally(() => clearTimeout(timer));
  checkAccount();
}
