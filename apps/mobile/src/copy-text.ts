import { Clipboard } from '@capacitor/clipboard';
import { Capacitor } from '@capacitor/core';

/** Browsers keep their clipboard from pages served without encryption. The old command asks the page what to copy. */
function copyByCommand(text: string): void {
  const listening = new AbortController();
  const { signal } = listening;
  // Without a selection WebKit copies only when this is taken care of.
  document.addEventListener('beforecopy', (event) => event.preventDefault(), { signal });
  const give = (event: ClipboardEvent) => {
    event.clipboardData?.setData('text/plain', text);
    event.preventDefault();
  };
  document.addEventListener('copy', give, { signal });
  const hasCopied = document.execCommand('copy');
  listening.abort();
  if (!hasCopied) throw new Error('copying refused');
}

export async function copyText(text: string): Promise<void> {
  if (Capacitor.isNativePlatform() || isSecureContext) await Clipboard.write({ string: text });
  else copyByCommand(text);
}
