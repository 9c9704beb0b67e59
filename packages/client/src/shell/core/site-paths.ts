/** Pages of the web site that only work inside the app, and so are never handed to the system's browser. */
import { siteOrigin } from '../../base/build-addresses.ts';

const inAppPaths = ['/music', '/alg/sq1/pbl', '/alg/sq1/pbl-finder', '/alg/sq1/karnaukh-notation'];

function ownHosts(site: string): string[] {
  const domain = new URL(site).hostname.replace(/^(www|dev)\./, '');
  return [domain, `www.${domain}`, `dev.${domain}`, 'localhost', '127.0.0.1'];
}

export function isInAppSitePath(href: string, site = siteOrigin ?? 'http://localhost'): boolean {
  try {
    const url = new URL(href, site);
    if (!ownHosts(site).includes(url.hostname)) return false;
    const path = decodeURIComponent(url.pathname).replace(/^\/zh(?=\/|$)/, '');
    if (path.startsWith('/pets')) return url.searchParams.get('pet') === 'clawd';
    return inAppPaths.some((page) => path === page || path.startsWith(`${page}/`));
  } catch {
    return true; // what can't be read is not opened
  }
}
