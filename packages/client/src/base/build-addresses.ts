/**
 * Where the product's servers are: constants of the build, described in `.env.example`.
 *
 * An address that the build leaves out is that of the stand-in server, which answers where the page came from. Its web
 * site has a port of its own, which it writes into the page as it serves it.
 */

const pageOrigin = globalThis.location?.origin ?? 'http://localhost';
const standInSitePort = globalThis.document?.querySelector<HTMLMetaElement>('meta[name="site-port"]')?.content;

/** False in a build that is left with the stand-in: its competitions and accounts are made up. */
export const namesRealServer = Boolean(import.meta.env.TAVRINEL_API_BASE);

/** False where nobody would answer: a build without addresses, installed or on a plain file host. */
export const hasServer = namesRealServer || standInSitePort !== undefined;

export const apiBase: string = import.meta.env.TAVRINEL_API_BASE || pageOrigin;
export const staticBase: string = import.meta.env.TAVRINEL_STATIC_BASE || pageOrigin;
export const wcaBase: string = import.meta.env.TAVRINEL_WCA_BASE || apiBase;

/** The web site that a person can be sent to; the stand-in's has nothing to read. */
export const publicSiteOrigin: string | undefined = import.meta.env.TAVRINEL_SITE_BASE || undefined;

/** The web site that signs in and fills the embedded pages. */
export const siteOrigin: string | undefined =
  publicSiteOrigin ?? (standInSitePort && `${location.protocol}//${location.hostname}:${standInSitePort}`);

export const supportMail: string | undefined = import.meta.env.TAVRINEL_SUPPORT_MAIL || undefined;
