/*
 * Connects the ranking settings to the stored scopes and country and to the account, and renders
 * nothing in a build without a server.
 */
import { RankingSettings } from '../../account/ranks/ranking-settings.tsx';
import { hasServer, siteOrigin } from '../../base/build-addresses.ts';
import type { SettingsPanelProps } from '../../settings/settings-rows.tsx';
import { useRoot } from '../core/app-context.ts';
import { useAccountCountry } from './use-account-country.ts';

export function RankingPanel({ settings, language, onChange }: SettingsPanelProps) {
  const { session, loading, actions } = useRoot((state) => state.account);
  const accountCountry = useAccountCountry();
  if (!hasServer) return null;
  // Signing in is offered when there is a site, the account actions are loaded and no session
  // exists or is on its way. Otherwise onSignIn is undefined.
  const canSignIn = siteOrigin && actions && !session && !loading;
  return (
    <RankingSettings
      {...{ language, accountCountry }}
      scopes={settings.rankScopes}
      region={settings.rankCountry}
      onScopesChange={(rankScopes) => onChange({ rankScopes })}
      onRegionChange={(rankCountry) => onChange({ rankCountry })}
      onSignIn={canSignIn ? () => void actions.login() : undefined}
    />
  );
}
