/*
 * Renders up to two switches for scrambles, and nothing in a build without a server. The scramble
 * source and the account come from the root store, the event and the stored values from the
 * settings passed in, and a change goes back through onChange as a patch of one field.
 */
import { hasServer } from '../../base/build-addresses.ts';
import { toWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { currentSeedTicket } from '../../records/settings/sync-seed.ts';
import { hasOptimalWcaVariant } from '../../scramble/official/official-difficulty.ts';
import { settingFields } from '../../settings/setting-contracts.ts';
import { BooleanSettingRow, type SettingsPanelProps } from '../../settings/settings-rows.tsx';
import { useRoot } from '../core/app-context.ts';
import { signedInSession } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';

/**
 * The fields come back in the order of the ids, so both lists have to be kept in step.
 */
const [optimalField, autoMarkField] = settingFields(['settings.scramble.optimal', 'settings.scramble.auto-mark-wca']);

/** The settings that need the server: shortest scrambles, and marking the official ones that were solved. */
export function OfficialSwitches({ settings, onChange, localize }: SettingsPanelProps) {
  const copy = useScreenCopy();
  const source = useRoot((state) => state.scrambleSource);
  const isSignedIn = useRoot((state) => signedInSession(state) !== undefined);
  // Not the opposite of isSignedIn: while the account is loading or busy both can be false, and
  // the hint to sign in is held back until that is settled.
  const isSignedOut = useRoot(({ account }) => !account.session && !account.loading && !account.busy);
  if (!hasServer) return null;
  const { event } = settings;
  const isRandom333 = source === 'random' && event === '333';
  // With the WCA source the event alone decides. Otherwise it takes a random 333 scramble, a
  // session and no current seed ticket: random 444 is unavailable even when signed in.
  const isAvailable =
    source === 'wca'
      ? hasOptimalWcaVariant(toWcaEventId(event))
      : isRandom333 && isSignedIn && !currentSeedTicket(settings);
  // An unavailable switch is shown as off and disabled, while the stored wcaUseOptimal is left
  // untouched and shows again once it applies. For 222 the row is left out entirely.
  return (
    <>
      {event !== '222' && (
        <BooleanSettingRow
          field={optimalField}
          label={copy.optimalScramble}
          hint={isRandom333 && isSignedOut ? copy.optimalSignInHint : undefined}
          value={isAvailable && settings.wcaUseOptimal}
          onChange={(wcaUseOptimal) => onChange({ wcaUseOptimal })}
          disabled={!isAvailable}
        />
      )}
      {source === 'wca' && (
        <BooleanSettingRow
          field={autoMarkField}
          label={localize(autoMarkField.copy)}
          hint={copy.autoMarkWcaHint}
          value={settings.autoMarkWcaScramble}
          onChange={(autoMarkWcaScramble) => onChange({ autoMarkWcaScramble })}
        />
      )}
    </>
  );
}
