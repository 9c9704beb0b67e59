/** Fails the build when the first load has grown too heavy. Bytes are the same on every machine, unlike times. */
import { gzipSync } from 'node:zlib';
import type { Plugin, Rolldown } from 'vite';

/** Kilobytes of compressed script. */
export const limits = { page: 148, withFirstScramble: 220 };

/** What is fetched late on the way to the first 3x3x3 scramble, by the start of its file's name. */
const firstScramble = ['search-client', 'search-worker-entry', 'solve-pattern'];

type Bundle = Rolldown.OutputBundle;

/** The workers are bundled apart and arrive here as plain files, so imports are read from the text. */
function textOf(bundle: Bundle, file: string): string {
  const output = bundle[file];
  if (!output) throw new Error(`The build has no file "${file}"`);
  return output.type === 'chunk' ? output.code : Buffer.from(output.source).toString();
}

function withImports(bundle: Bundle, files: readonly string[]): Set<string> {
  const all = new Set(files);
  for (const file of all) {
    for (const [, path] of textOf(bundle, file).matchAll(/(?:from|import) ?["'`](\.\.?\/[^"'`]+\.js)["'`]/g)) {
      all.add(new URL(path!, `file:///${file}`).pathname.slice(1));
    }
  }
  return all;
}

function filesNamed(bundle: Bundle, names: readonly string[]): string[] {
  return names.flatMap((name) => {
    const files = Object.keys(bundle).filter((file) => new RegExp(`/${name}(-[\\w-]{8})?\\.js$`).test(file));
    if (files.length === 0) throw new Error(`The build has no script "${name}"`);
    // Where a worker has a copy of one of the page's scripts, the page's is meant.
    return [files.find((file) => bundle[file]?.type === 'chunk') ?? files[0]!];
  });
}

export const guardFirstLoad: Plugin = {
  name: 'guard-first-load',
  apply: 'build',
  writeBundle(_options, bundle) {
    const page = filesNamed(bundle, ['index', 'app', 'document-keeper.worker']);
    const loads = { page, withFirstScramble: [...page, ...filesNamed(bundle, firstScramble)] };
    for (const load of ['page', 'withFirstScramble'] as const) {
      const sizes = [...withImports(bundle, loads[load])].map((file) => ({
        file,
        kilobytes: gzipSync(textOf(bundle, file)).length / 1024,
      }));
      const total = sizes.reduce((sum, { kilobytes }) => sum + kilobytes, 0);
      const report = `first load, ${load}: ${total.toFixed(1)} KB of at most ${limits[load]}`;
      if (total <= limits[load]) this.info(report);
      else this.error([report, ...sizes.map(({ file, kilobytes }) => `${kilobytes.toFixed(1)} ${file}`)].join('\n'));
    }
  },
};
