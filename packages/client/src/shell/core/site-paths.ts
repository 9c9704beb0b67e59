/** Pages of the web site that only work inside the app, and so are never handed to the system's browser. */
import { siteHost } from '../../base/site-host.ts';

const ownHosts = [siteHost, `www.${siteHost}`, `dev.${siteHost}`, 'localhost', '127.0.0.1'];
const inAppPaths = ['/music', '/alg/sq1/pbl', '/alg/sq1/pbl-finder', '/alg/sq1/karnaukh-notation'];

export function isInAppSitePath(href: string): boolean {
  try {
    const url = new URL(href, `https://${siteHost}`);
    if (!ownHosts.includes(url.hostname)) return false;
    const path = decodeURIComponent(url.pathname).replace(/^\/zh(?=\/|$)/, '');
    if (path.startsWith('/pets')) return url.searchParams.get('pet') === 'clawd';
    return inAppPaths.some((page) => path === page || path.startsWith(`${page}/`));
  } catch {
    return true; // what can't be read is not opened
  }
}
