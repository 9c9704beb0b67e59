/** The words of the screens that come after the first. */
import { screenCopy } from '../../ui/screen-words.ts';
import { useRoot } from './app-context.ts';
import { languageOf } from './root-selectors.ts';
import type { RootStore } from './root-store.ts';

export const screenCopyOf = (root: RootStore) => screenCopy[languageOf(root.getState())];
export const useScreenCopy = () => screenCopy[useRoot(languageOf)];
