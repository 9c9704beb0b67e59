/** From a path to its full address, on each of the servers that the app talks to. */
import { apiBase, staticBase, wcaBase } from '../base/build-addresses.ts';

const buildEnvironment = import.meta.env.DEV ? 'development' : 'production';

const rooted = (path: string): string => (path.startsWith('/') ? path : `/${path}`);

export const mobileApiUrl = (path: string): string => apiBase + rooted(path);
export const statsUrl = (path: string): string => staticBase + rooted(path);
export const wcaApiUrl = (path: string): string => `${wcaBase}/api/v0${rooted(path)}`;

/** While the app is being developed, such a file comes from where the page came from. */
export const staticAssetUrl = (path: string): string =>
  buildEnvironment === 'development' ? rooted(path) : statsUrl(path);
