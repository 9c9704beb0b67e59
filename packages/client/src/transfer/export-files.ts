/** How a file is named and handed to the person. */
import type { SessionExportKind } from './file-work.ts';

export type ExportKind = 'tavrinel' | SessionExportKind;

const fileTypes = {
  tavrinel: { stem: 'timer', extension: 'json', mime: 'application/json' },
  quarnel: { stem: 'quarnel', extension: 'json', mime: 'application/json' },
  csv: { stem: 'csv', extension: 'csv', mime: 'text/csv;charset=utf-8' },
  speedstacks: { stem: 'speedstacks', extension: 'txt', mime: 'text/plain;charset=utf-8' },
} satisfies Record<ExportKind, unknown>;

/** Named by today's date in UTC. */
export function exportFileOf(kind: ExportKind): { filename: string; mime: string } {
  const { stem, extension, mime } = fileTypes[kind];
  return { filename: `tavrinel-${stem}-${new Date().toISOString().slice(0, 10)}.${extension}`, mime };
}

interface FileHost {
  exportFile(data: string | Blob, filename: string, mime: string): Promise<unknown>;
}

/** Whether the file was handed over: closing the share sheet is no failure. */
export async function saveExportFile(
  host: FileHost,
  content: string | Blob,
  { filename, mime } = exportFileOf('tavrinel'),
): Promise<boolean> {
  try {
    await host.exportFile(content, filename, mime);
    return true;
  } catch (error) {
    if (error instanceof Error && error.name === 'AbortError') return false;
    throw error;
  }
}
