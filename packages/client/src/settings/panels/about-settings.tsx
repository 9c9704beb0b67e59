/*
 * Shows the link to the web site, the privacy and support links and the app's version. The site's
 * address comes from the build and is extended by the language; without it, the site section and
 * the privacy link are left out. Site links hand their address to `onOpenLink`, while the support
 * link is a plain mailto.
 */
import { ArrowUpRight } from 'lucide-react';
import { publicSiteOrigin, supportMail } from '../../base/build-addresses.ts';
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import { screenCopy } from '../../ui/screen-words.ts';
import { SettingsSection } from '../settings-rows.tsx';
import './about-settings.css';

export interface AboutSettingsProps {
  language: Language;
  version: string;
  onOpenLink: (address: string) => void;
}

export const openFullSite = (host: string): LocalizedText => ({ en: `Open ${host}`, zh: `打开 ${host}` });

/** A link that leaves the app. */
export function SiteLink({ text, address, onOpen }: { text: string; address: string; onOpen(address: string): void }) {
  return (
    <a
      href={address}
      onClick={(event) => {
        // Without this the web view would also follow the `href` itself and leave the app.
        event.preventDefault();
        onOpen(address);
      }}
    >
      {text}
      <ArrowUpRight className="icon" aria-hidden="true" />
    </a>
  );
}

/** The way to the web site, if the build names one, and what to name when asking for help. */
export function AboutSettings({ language, version, onOpenLink }: AboutSettingsProps) {
  const copy = screenCopy[language];
  const home = publicSiteOrigin && `${publicSiteOrigin}${language === 'zh' ? '/zh' : ''}`;
  const link = (text: string, address: string) => <SiteLink text={text} address={address} onOpen={onOpenLink} />;
  return (
    <>
      {home && (
        <SettingsSection title={copy.fullSite}>
          <p>{copy.fullSiteDetail}</p>
          {link(openFullSite(new URL(home).host)[language], language === 'zh' ? home : `${home}/`)}
        </SettingsSection>
      )}
      <SettingsSection>
        <div className="settings-meta">
          {home && link(copy.privacy, `${home}/privacy`)}
          {supportMail && <a href={`mailto:${supportMail}`}>{copy.support}</a>}
          <span>
            {copy.version} {version}
          </span>
        </div>
      </SettingsSection>
    </>
  );
}
