/** What the page tells about the system around it, and what the settings tell the page. */

import type { Language } from '../../base/localized-text.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import { wideScreenQuery } from '../../ui/use-media.ts';

export const systemLanguage = (): Language => (navigator.language.toLowerCase().startsWith('zh') ? 'zh' : 'en');

export function applyLanguageAndTheme({ language, theme }: Pick<TimerSettings, 'language' | 'theme'>): void {
  const page = document.documentElement;
  page.lang = language === 'zh' ? 'zh-Hans' : 'en';
  if (theme === (page.dataset.theme ?? 'system')) return;
  if (theme === 'system') delete page.dataset.theme;
  else page.dataset.theme = theme;
  try {
    // For the page's first script: the settings come too late for its paint.
    localStorage.setItem('tavrinel.theme', theme);
  } catch {
    // The next start then begins in the system's theme.
  }
}

/** What is visible of the page: less than the window while a keyboard is up. */
export function readViewportHeight(): number {
  const visible = window.visualViewport?.height ?? 0;
  return Math.max(1, Math.round(Number.isFinite(visible) && visible > 0 ? visible : window.innerHeight));
}

export function subscribeViewportHeight(onChange: (height: number) => void): void {
  const tell = () => onChange(readViewportHeight());
  window.addEventListener('resize', tell);
  window.visualViewport?.addEventListener('resize', tell);
}

export function subscribeWideScreen(onChange: (wide: boolean) => void): void {
  const list = window.matchMedia(wideScreenQuery);
  const tell = () => onChange(list.matches);
  tell();
  list.addEventListener('change', tell);
}

/** Browsers let a page sound only after a press: whoever wants to sound warms up at each one. */
export function subscribePresses(onPress: () => void): () => void {
  const kinds = ['pointerdown', 'keydown'];
  for (const kind of kinds) window.addEventListener(kind, onPress, true);
  return () => {
    for (const kind of kinds) window.removeEventListener(kind, onPress, true);
  };
}
