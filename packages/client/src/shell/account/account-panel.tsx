/*
 * Draws the account section of the settings from the `account` part of the root state.
 * `AccountPanel` picks one body, for no site, still loading, signed in or signed out, and puts an
 * error below whichever it is. The signed-in body opens the account pages through the app's
 * external-link command and signs out through `signOutEverywhere`; the signed-out body calls
 * `login` on the actions kept in the state.
 */
import { accountPageUrl } from '../../account/pages/site-addresses.ts';
import type { SignedInUser } from '../../account/sign-in/auth-records.ts';
import { siteOrigin } from '../../base/build-addresses.ts';
import { SiteLink } from '../../settings/panels/about-settings.tsx';
import { SettingsSection } from '../../settings/settings-rows.tsx';
import { Button } from '../../ui/controls/buttons.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import { signOutEverywhere } from './sign-out.ts';
import './account-panel.css';

const noSite = {
  en: 'This copy of the app was built without a web site, so it has no tools pages and no accounts.',
  zh: '此版本的 App 未配置网站，因此没有工具页和账号功能。',
};

/** In the settings: who is signed in, and the ways in and out. */
export function AccountPanel() {
  const copy = useScreenCopy();
  const language = useRoot(languageOf);
  const { loading, session, error } = useRoot((state) => state.account);

  function content() {
    // Comes before the loading test, so a build without a site shows this notice whatever the
    // account state says. It also narrows `siteOrigin` to a string for `SignedIn`.
    if (!siteOrigin) return <p>{noSite[language]}</p>;
    if (loading) return <p>{copy.checking}</p>;
    return session ? <SignedIn site={siteOrigin} user={session.user} /> : <SignedOut />;
  }

  return (
    <SettingsSection title={copy.account}>
      {content()}
      {error && (
        <p className="account-error" role="alert">
          {copy.authError}
        </p>
      )}
    </SettingsSection>
  );
}

/**
 * An empty name falls back to the number, so uid 42 without a name is shown as #42.
 */
function SignedIn({ site, user }: { site: string; user: SignedInUser }) {
  const { root, commands } = useApp();
  const copy = useScreenCopy();
  const language = useRoot(languageOf);
  const busy = useRoot((state) => state.account.busy);
  const onOpen = (address: string) => void commands.openExternalLink(address);
  return (
    <>
      <p className="account-name">
        {copy.signedInAs}: <b>{user.name || `#${user.uid}`}</b>
        {user.wcaId && ` · ${user.wcaId}`}
      </p>
      <p>{copy.localDataNotSynced}</p>
      <div className="account-actions">
        <SiteLink text={copy.manageAccount} address={accountPageUrl(site, language)} onOpen={onOpen} />
        <SiteLink text={copy.deleteAccount} address={accountPageUrl(site, language, 'delete')} onOpen={onOpen} />
        <Button disabled={busy} onClick={() => void signOutEverywhere(root)}>
          {copy.signOut}
        </Button>
      </div>
    </>
  );
}

function SignedOut() {
  const copy = useScreenCopy();
  // `actions` is missing until the account binding has arrived, and the sign-in button stays
  // disabled until then.
  const { busy, actions } = useRoot((state) => state.account);
  return (
    <>
      <p>{copy.accountDetail}</p>
      <div className="account-actions">
        <Button tone="primary" disabled={busy || !actions} onClick={() => void actions?.login()}>
          {busy ? copy.signingIn : copy.signIn}
        </Button>
      </div>
    </>
  );
}
