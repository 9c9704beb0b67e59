/** Writes the settings of `.env.example` into the app; a value of the wrong form stops the build, not the first use. */
import { fileURLToPath } from 'node:url';
import { loadEnv, type Plugin } from 'vite';

const projectRoot = fileURLToPath(new URL('../..', import.meta.url));

function origin(name: string, address: string): string {
  if (!address) return '';
  const url = URL.canParse(address) ? new URL(address) : undefined;
  if (url && /^https?:$/.test(url.protocol) && url.href === `${url.origin}/`) return url.origin;
  throw new Error(`${name} must be an origin, such as https://example.org`);
}

const text = (_name: string, given: string): string => given;

/**
 * Whitespace is dropped before the check, so digits may be written in groups. `bytes(16)` takes
 * exactly 32 digits, in either case, and returns them joined; an empty value passes as '' and does
 * not stop the build.
 */
const bytes = (count: number) => (name: string, given: string) => {
  const digits = given.replace(/\s/g, '');
  if (!digits || (/^[\da-f]+$/i.test(digits) && digits.length === 2 * count)) return digits;
  throw new Error(`${name} must be ${2 * count} hexadecimal digits`);
};

/**
 * The keys decide which constants exist, the functions which values they may take. A variable
 * missing here never reaches the app through this plugin, even with the right prefix.
 */
const forms: Readonly<Record<string, (name: string, given: string) => string>> = {
  TAVRINEL_API_BASE: origin,
  TAVRINEL_STATIC_BASE: origin,
  TAVRINEL_SITE_BASE: origin,
  TAVRINEL_WCA_BASE: origin,
  TAVRINEL_PUSH_ENVIRONMENT: text,
  TAVRINEL_SUPPORT_MAIL: text,
  TAVRINEL_GAN_KEY: bytes(16),
  TAVRINEL_GAN_IV: bytes(16),
  TAVRINEL_AICUBE_KEY: bytes(16),
  TAVRINEL_AICUBE_IV: bytes(16),
  TAVRINEL_MOYU32_KEY: bytes(16),
  TAVRINEL_MOYU32_IV: bytes(16),
  TAVRINEL_QIYI_CUBE_KEY: bytes(16),
  TAVRINEL_GIIKER_MASK: bytes(36),
  TAVRINEL_QIYI_TIMER_BYTE: bytes(1),
};

export const buildConstants: Plugin = {
  name: 'build-constants',
  config(_config, { mode }) {
    const given = loadEnv(mode, projectRoot, 'TAVRINEL_');
    // An unset variable is read as '', which the three forms let through, so its constant is still
    // defined, as an empty string. The name is handed on for the message of the error that stops
    // the build.
    const constants = Object.entries(forms).map(([name, read]) => [
      `import.meta.env.${name}`,
      JSON.stringify(read(name, given[name] ?? '')),
    ]);
    return { define: Object.fromEntries(constants) };
  },
};
