/*
 * Draws the settings for which ranks are shown and which region they refer to. The component keeps
 * no state: scopes and region come in as props, and a press or choice goes out through a callback
 * as the whole new value, which the parent has to pass back in. Whether the region can be chosen
 * depends on both the scopes and the account.
 */
import type { ReactNode } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import { rankScopeIds } from '../../records/settings/settings-normalizers.ts';
import type { RankScope } from '../../records/settings/timer-settings.ts';
import { CountryInput } from '../../server/countries/country-input.tsx';
import { settingFields } from '../../settings/setting-contracts.ts';
import { SettingsRow, SettingsSection } from '../../settings/settings-rows.tsx';
import { Button } from '../../ui/controls/buttons.tsx';
import { screenCopy } from '../../ui/screen-words.ts';
import './ranking-settings.css';

/**
 * Taken apart by position, so the two names must stay in the order of the ids.
 */
const [scopesField, regionField] = settingFields([
  'settings.appearance.rank-scopes',
  'settings.appearance.ranking-region',
]);
const signInHint = { en: 'Sign in with WCA to auto-fill your country', zh: '登录 WCA 自动带入账号国家' };

export interface RankingSettingsProps {
  language: Language;
  scopes: readonly RankScope[];
  /** In capitals, as it is stored. */
  region: string;
  /** Where there is one, it takes the region's place. */
  accountCountry: string;
  onScopesChange: (scopes: RankScope[]) => void;
  onRegionChange: (region: string) => void;
  /**
   * Replaces the built-in country field; a sign-in button, if there is one, stays beside it.
   */
  regionControl?: ReactNode;
  onSignIn?: (() => void) | undefined;
}

export function RankingSettings(props: RankingSettingsProps) {
  const { language, scopes, region, onSignIn } = props;
  const localize = localizer(language);
  // Only national and continental ranks need a country. With PR and WR alone, or with a country
  // from the account, the region row is left out.
  const needsRegion = !props.accountCountry && (scopes.includes('NR') || scopes.includes('CR'));
  // A scope that is switched on goes to the end of a new list, so its order may differ from that
  // of the buttons.
  const toggle = (scope: RankScope) =>
    props.onScopesChange(scopes.includes(scope) ? scopes.filter((other) => other !== scope) : [...scopes, scope]);

  return (
    <SettingsSection className="settings-section ranking-settings">
      <SettingsRow field={scopesField} label={localize(scopesField.copy)}>
        <div className="toggle-set">
          {rankScopeIds.map((scope) => (
            <button key={scope} type="button" aria-pressed={scopes.includes(scope)} onClick={() => toggle(scope)}>
              {scope}
            </button>
          ))}
        </div>
      </SettingsRow>
      {needsRegion && (
        <SettingsRow field={regionField} label={localize(regionField.copy)}>
          {props.regionControl ?? (
            <CountryInput
              host={{ language }}
              ariaLabel={localize(regionField.copy)}
              placeholder=""
              value={region.toLowerCase()}
              onChange={(iso2) => props.onRegionChange(iso2.toUpperCase())}
            />
          )}
          {onSignIn && (
            <Button title={localize(signInHint)} onClick={onSignIn}>
              {screenCopy[language].signIn}
            </Button>
          )}
        </SettingsRow>
      )}
    </SettingsSection>
  );
}
