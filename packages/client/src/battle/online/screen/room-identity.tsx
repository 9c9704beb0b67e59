/** Who the player is to the others: the signed-in person, a cuber they picked, or a nickname. */
import { useEffect, useState } from 'react';
import { CuberSearch } from '../../../account/persons/cuber-search.tsx';
import { lookupWcaPerson, type WcaPerson } from '../../../account/persons/wca-persons.ts';
import type { Language } from '../../../base/localized-text.ts';
import { CountryFlag } from '../../../server/countries/country-flag.tsx';
import { formatRoomPlayerName } from '../../../server/person-names.ts';
import { screenCopy } from '../../../ui/screen-words.ts';
import type { PlayerIdentity } from '../room/battle-api.ts';
import { roomWords } from './room-words.ts';

/**
 * May hold a nickname and a person at once; identityOf then lets the person win.
 */
export interface IdentityChoice {
  readonly nickname: string;
  readonly person?: WcaPerson | undefined;
}

/**
 * Turns an identity back into form state, so that it can be edited. Without a wcaId there is no
 * person and the name counts as a nickname.
 */
export const choiceOf = ({ name, wcaId, iso2 = '' }: PlayerIdentity): IdentityChoice => ({
  nickname: name,
  person: wcaId ? { id: wcaId, name, country_iso2: iso2 } : undefined,
});

/**
 * A nickname typed as " cuber " goes out as "cuber", and one of spaces alone becomes the
 * placeholder name in the user's language.
 */
export const identityOf = ({ nickname, person }: IdentityChoice, language: Language): PlayerIdentity =>
  person
    ? { name: person.name, wcaId: person.id, iso2: person.country_iso2 }
    : { name: nickname.trim() || screenCopy[language].battleNamePlaceholder };

/** With the name and the country that the WCA knows, once it has answered. */
export function useAccountIdentity(account: PlayerIdentity | undefined): PlayerIdentity | undefined {
  const wcaId = account?.wcaId;
  // The id is kept beside the answer because the lookup may have been asked for an account that
  // has since changed.
  const [found, setFound] = useState<{ wcaId: string; person: WcaPerson | undefined }>();
  useEffect(() => {
    if (wcaId) void lookupWcaPerson(wcaId).then((person) => setFound({ wcaId, person }));
  }, [wcaId]);
  // An answer for another id counts as none, so a switch of account does not show the earlier
  // person's name.
  const person = found?.wcaId === wcaId ? found?.person : undefined;
  // The account's own name stands in until the lookup gives one. The country comes from the lookup
  // alone, so an iso2 on the account is not used.
  return account && { ...account, name: person?.name || account.name, iso2: person?.country_iso2 };
}

export function PlayerName({ player, language }: { player: PlayerIdentity; language: Language }) {
  return (
    <>
      {player.iso2 && <CountryFlag iso2={player.iso2} className="room-flag" />}
      {formatRoomPlayerName(player, language)}
    </>
  );
}

export interface RoomIdentityProps {
  language: Language;
  account?: PlayerIdentity | undefined;
  choice: IdentityChoice;
  disabled: boolean;
  /**
   * Passes an updater rather than a value, which lets the owner apply it to its latest choice
   * instead of the one last rendered here.
   */
  onChange: (change: (choice: IdentityChoice) => IdentityChoice) => void;
}

export function RoomIdentity({ language, account, choice, disabled, onChange }: RoomIdentityProps) {
  // With an account there is nothing to choose, so choice and onChange go unused.
  if (account) {
    return (
      <p className="room-identity">
        <PlayerName player={account} language={language} />
      </p>
    );
  }
  // Typing replaces the nickname and keeps the rest of the choice, while a change of person
  // empties the nickname.
  return (
    <CuberSearch
      className="room-identity"
      value={choice.person}
      defaultQuery={choice.nickname}
      placeholder={roomWords.identity[language]}
      isZh={language === 'zh'}
      disabled={disabled}
      allowFreeText
      onQueryChange={(nickname) => onChange((before) => ({ ...before, nickname }))}
      onChange={(person) => onChange(() => ({ nickname: '', person }))}
    />
  );
}
