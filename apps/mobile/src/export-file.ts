/** Hands a file to the phone's share sheet; a browser downloads it. */
import { Capacitor } from '@capacitor/core';
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem';
import { Share } from '@capacitor/share';

/** What goes to the phone's side is copied several times, so a backup of years goes piece by piece. */
const PIECE_BYTES = 1_048_576;

async function writeToCache(content: Blob, path: string): Promise<string> {
  const file = { path, directory: Directory.Cache, encoding: Encoding.UTF8 };
  const { uri } = await Filesystem.writeFile({ ...file, data: '' });
  const decoder = new TextDecoder('utf-8', { ignoreBOM: true });
  for (let start = 0; start < content.size; start += PIECE_BYTES) {
    const piece = await content.slice(start, start + PIECE_BYTES).arrayBuffer();
    await Filesystem.appendFile({ ...file, data: decoder.decode(piece, { stream: true }) });
  }
  return uri;
}

async function share(content: Blob, filename: string): Promise<void> {
  const uri = await writeToCache(content, filename);
  try {
    await Share.share({ title: filename, files: [uri] });
  } catch (error) {
    // The plugin tells of a closed sheet by these words alone.
    const isClosed = error instanceof Error && error.message === 'Share canceled';
    throw isClosed ? new DOMException(error.message, 'AbortError') : error;
  }
}

export async function exportFile(data: string | Blob, filename: string, mime: string): Promise<void> {
  const content = new Blob([data], { type: mime });
  if (Capacitor.isNativePlatform()) return share(content, filename);
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = filename;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000); // the browser reads it after the click
}
