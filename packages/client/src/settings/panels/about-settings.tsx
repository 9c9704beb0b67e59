import { ArrowUpRight } from 'lucide-react';
import type { Language } from '../../base/localized-text.ts';
import { siteHost } from '../../base/site-host.ts';
import { appCopy } from '../../ui/app-words.ts';
import { SettingsSection } from '../settings-rows.tsx';
import './about-settings.css';

export interface AboutSettingsProps {
  language: Language;
  version: string;
  onOpenLink: (address: string) => void;
}

/** The way to the web site, and what to name when asking for help. */
export function AboutSettings({ language, version, onOpenLink }: AboutSettingsProps) {
  const copy = appCopy[language];
  const home = `https://${siteHost}${language === 'zh' ? '/zh' : ''}`;
  const link = (text: string, address: string) => (
    <a
      href={address}
      onClick={(event) => {
        event.preventDefault();
        onOpenLink(address);
      }}
    >
      {text}
      <ArrowUpRight className="icon" aria-hidden="true" />
    </a>
  );
  return (
    <>
      <SettingsSection title={copy.fullSite}>
        <p>{copy.fullSiteDetail}</p>
        {link(copy.openFullSite, language === 'zh' ? home : `${home}/`)}
      </SettingsSection>
      <SettingsSection>
        <div className="settings-meta">
          {link(copy.privacy, `${home}/privacy`)}
          <a href={`mailto:support@${siteHost}`}>{copy.support}</a>
          <span>
            {copy.version} {version}
          </span>
        </div>
      </SettingsSection>
    </>
  );
}
