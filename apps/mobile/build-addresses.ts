/** Writes the addresses of `.env.example` into the app; one that is no origin stops the build, not the first request. */
import { fileURLToPath } from 'node:url';
import { loadEnv, type Plugin } from 'vite';

const projectRoot = fileURLToPath(new URL('../..', import.meta.url));
const origins = ['TAVRINEL_API_BASE', 'TAVRINEL_STATIC_BASE', 'TAVRINEL_SITE_BASE', 'TAVRINEL_WCA_BASE'];

function originOf(name: string, address = ''): string {
  if (!address) return '';
  const url = URL.canParse(address) ? new URL(address) : undefined;
  if (url && /^https?:$/.test(url.protocol) && url.href === `${url.origin}/`) return url.origin;
  throw new Error(`${name} must be an origin, such as https://example.org`);
}

export const buildAddresses: Plugin = {
  name: 'build-addresses',
  config(_config, { mode }) {
    const given = loadEnv(mode, projectRoot, 'TAVRINEL_');
    const constants = [
      ...origins.map((name) => [name, originOf(name, given[name])]),
      ['TAVRINEL_PUSH_ENVIRONMENT', given.TAVRINEL_PUSH_ENVIRONMENT ?? ''],
      ['TAVRINEL_SUPPORT_MAIL', given.TAVRINEL_SUPPORT_MAIL ?? ''],
    ];
    // Vite puts a `define` value into the source as an expression, so each string has to be quoted
    // by `JSON.stringify` first.
    return {
      define: Object.fromEntries(constants.map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)])),
    };
  },
};
