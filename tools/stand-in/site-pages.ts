/** The pages of the web site that the app embeds. */
import { Hono } from 'hono';

const pages = [
  ['/', 'en', 'Tools of the stand-in site'],
  ['/account', 'en', 'Account of the stand-in site'],
  ['/zh', 'zh', '替代网站的工具页'],
  ['/zh/account', 'zh', '替代网站的账号页'],
] as const;

const pageOf = (language: string, title: string) => `<!doctype html>
<html lang="${language}">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="color-scheme" content="light dark">
<title>${title}</title>
<h1>${title}</h1>
</html>`;

export function sitePages(): Hono {
  const site = new Hono();
  for (const [path, language, title] of pages) site.get(path, (context) => context.html(pageOf(language, title)));
  return site;
}
