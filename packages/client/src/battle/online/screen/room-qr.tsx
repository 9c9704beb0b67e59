/*
 * Shows an invite to a room as a QR picture, the room code and a copy button. The picture is drawn
 * from the url, while copying is left to the parent's function, whose outcome takes the place of
 * the url on the button for 1.2 seconds.
 */
import { useMemo } from 'react';
import { renderSVG } from 'uqr';
import type { Language } from '../../../base/localized-text.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { usePassing } from './use-passing.ts';

export interface RoomQrProps {
  code: string;
  url: string;
  language: Language;
  copyInvite: () => Promise<unknown>;
}

export function RoomQr({ code, url, language, copyInvite }: RoomQrProps) {
  const copy = screenCopy[language];
  const [outcome, setOutcome] = usePassing<string>(1200);
  const picture = useMemo(() => {
    const drawing = renderSVG(url, { ecc: 'M', border: 2, blackColor: '#111', whiteColor: '#fff' });
    // The drawing has to be escaped: a bare "#" from its colours would end the data URL and begin
    // a fragment.
    return `data:image/svg+xml,${encodeURIComponent(drawing)}`;
  }, [url]);
  const copyLink = () =>
    copyInvite().then(
      () => setOutcome(`✓ ${copy.copied}`),
      () => setOutcome(copy.actionFailed),
    );
  return (
    <div className="room-qr">
      <img src={picture} alt={copy.battleScanToJoin} />
      <b>{code}</b>
      <Button title={copy.battleCopyInvite} onClick={copyLink}>
        <span>{outcome ?? url}</span>
      </Button>
    </div>
  );
}
