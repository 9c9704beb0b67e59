import type { ComponentType } from 'react';
import type { LocalizedText } from '../../base/localized-text.ts';
import type { OverlayId } from '../../catalogue/overlay-ids.ts';
import { saveExportFile } from '../../transfer/export-files.ts';
import { ToolModalHost, type ToolProps } from '../../ui/dialogs/tool-modal-host.tsx';
import { useApp, useRoot } from './app-context.ts';
import { closeLayer } from './layers.ts';
import { languageOf } from './root-selectors.ts';
import { useLazyScreen } from './use-lazy-screen.ts';

export interface ToolDialogProps {
  id: OverlayId;
  title: LocalizedText;
  /** The same function at every drawing. */
  load: () => Promise<ComponentType<ToolProps>>;
}

/** A tool of the More menu: a dialog that answers Back and Escape, and says "Loading…" until its code is there. */
export function ToolDialog({ id, title, load }: ToolDialogProps) {
  const { root, host, handles } = useApp();
  const close = () => closeLayer(root, id);
  return (
    <ToolModalHost
      title={title}
      Tool={useLazyScreen(load, close)}
      language={useRoot(languageOf)}
      onClose={close}
      onDismissChange={(dismiss) => {
        handles.dismissals[id] = dismiss;
      }}
      transport={{
        copy: async (text) => void (await host.writeClipboardText(text)),
        download: async (text, filename) => void (await saveExportFile(host, text, { filename, mime: 'text/plain' })),
      }}
    />
  );
}
