/** Writes the devices' cipher material of `.env.example` into the app; a value of the wrong form stops the build. */
import { fileURLToPath } from 'node:url';
import { loadEnv, type Plugin } from 'vite';

const projectRoot = fileURLToPath(new URL('../..', import.meta.url));

/**
 * Counts are in bytes, the values in hexadecimal digits, two for each byte: 36 here asks for 72
 * digits.
 */
const byteCounts = {
  TAVRINEL_GAN_KEY: 16,
  TAVRINEL_GAN_IV: 16,
  TAVRINEL_AICUBE_KEY: 16,
  TAVRINEL_AICUBE_IV: 16,
  TAVRINEL_MOYU32_KEY: 16,
  TAVRINEL_MOYU32_IV: 16,
  TAVRINEL_QIYI_CUBE_KEY: 16,
  TAVRINEL_GIIKER_MASK: 36,
  TAVRINEL_QIYI_TIMER_BYTE: 1,
};

/**
 * The default makes an unset variable the same as an empty one: both give ''. Otherwise whitespace
 * is removed, and what remains must be hexadecimal and of exactly the right length, since a key
 * one digit short would otherwise be noticed only in the running app.
 */
function digitsOf(name: string, byteCount: number, text = ''): string {
  const digits = text.replace(/\s/g, '');
  if (!digits || (/^[\da-f]+$/i.test(digits) && digits.length === 2 * byteCount)) return digits;
  throw new Error(`${name} must be ${2 * byteCount} hexadecimal digits`);
}

export const buildDeviceKeys: Plugin = {
  name: 'build-device-keys',
  config(_config, { mode }) {
    const given = loadEnv(mode, projectRoot, 'TAVRINEL_');
    const constants = Object.entries(byteCounts).map(([name, byteCount]) => [
      `import.meta.env.${name}`,
      JSON.stringify(digitsOf(name, byteCount, given[name])),
    ]);
    return { define: Object.fromEntries(constants) };
  },
};
