import type { PageTarget } from '../../account/pages/page-link.tsx';
import { sitePageUrl } from '../../account/pages/site-addresses.ts';
import { siteOrigin } from '../../base/build-addresses.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';

/** From a path of the web site to what a link needs; nothing in a build without a site. */
export function useToolsTarget(): (path: string) => PageTarget | undefined {
  const { commands } = useApp();
  const language = useRoot(languageOf);
  return (path) =>
    siteOrigin
      ? { href: sitePageUrl(siteOrigin, language, path), onNavigate: () => commands.openToolsPath(path) }
      : undefined;
}
