/** What the web build and the native projects must agree on. */
import config from './capacitor.config.json' with { type: 'json' };

/** The oldest web views that run the app: Android's for CSS subgrid, Apple's for `DecompressionStream`. */
export const oldestWebView = { android: config.android.minWebViewVersion, ios: '16.4' };
