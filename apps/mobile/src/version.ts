/**
 * Gives the version text that `phone.ts` reports to the app core.
 */
export const APP_VERSION = '0.1.0';
