/** Build steps that let everything the first screen needs arrive side by side, and only once. */
import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite';

function chunkNamed(bundle: Rolldown.OutputBundle, name: string): Rolldown.OutputChunk {
  const chunk = Object.values(bundle).find((file) => file.type === 'chunk' && file.name === name);
  if (chunk?.type !== 'chunk') throw new Error(`The build has no chunk "${name}"`);
  return chunk;
}

const link = (rel: string, file: string): HtmlTagDescriptor => ({
  tag: 'link',
  attrs: { rel, crossorigin: true, href: `/${file}` },
  injectTo: 'head',
});

/** Leaves the worker where `startDocumentKeeper` looks for it, unless it fails before that. */
const startKeeper = (file: string) => `if (self.Worker) {
  const name = 'document-keeper ' + Math.random();
  self.earlyKeeperWorker = new Worker('/${file}', { type: 'module', name });
  self.earlyKeeperWorker.lifeLock = name;
  self.earlyKeeperWorker.onerror = () => { delete self.earlyKeeperWorker; };
}`;

/** The page itself starts the store's worker and fetches the root screen; the entry module could only after React. */
export const startSideBySide: Plugin = {
  name: 'start-side-by-side',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      const screen = chunkNamed(bundle, 'app');
      return [
        // First of all: the page's own script reads from storage, which can take long, and the styles keep scripts waiting.
        {
          tag: 'script',
          children: startKeeper(chunkNamed(bundle, 'document-keeper.worker').fileName),
          injectTo: 'head-prepend',
        },
        ...[screen.fileName, ...screen.imports]
          .filter((file) => !html.includes(file))
          .map((file) => link('modulepreload', file)),
        ...[...(screen.viteMetadata?.importedCss ?? [])].map((file) => link('stylesheet', file)),
      ];
    },
  },
};

/** Has Chromium compile the root screen in the background as it arrives, not function by function in the first render. */
export const compileAhead: Plugin = {
  name: 'compile-ahead',
  generateBundle: {
    order: 'post', // the hint counts only before all code, and Vite puts some in front of a banner
    handler(_options, bundle) {
      const screen = chunkNamed(bundle, 'app');
      screen.code = `//# allFunctionsCalledOnLoad\n${screen.code}`;
    },
  },
};

const keeperAddress = "new URL('./document-keeper.worker.ts', import.meta.url)";

/**
 * A worker is bundled apart, with its own copy of all it imports. The store's worker runs almost only code that the
 * page has as well, so it is built with the page and shares that chunk. This suits no worker that imports lazily: the
 * page's helper for that needs a document.
 */
export const shareKeeperCode: Plugin = {
  name: 'share-keeper-code',
  apply: 'build',
  enforce: 'pre',
  transform: {
    filter: { id: /document-keeper-client\.ts$/ },
    handler(code, client) {
      if (!code.includes(keeperAddress)) this.error(`Expected ${keeperAddress}`);
      const chunk = this.emitFile({ type: 'chunk', id: client.replace(/-client\.ts$/, '.worker.ts') });
      return { code: code.replace(keeperAddress, `import.meta.ROLLUP_FILE_URL_${chunk}`), map: null };
    },
  },
};
