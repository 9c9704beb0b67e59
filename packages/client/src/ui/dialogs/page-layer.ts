import type { ReactNode } from 'react';
import { createPortal, flushSync } from 'react-dom';

/** Draws above the page, whatever clips or scrolls around the caller. */
export const inPageLayer = (content: ReactNode, host: Element = document.body) => createPortal(content, host);

/** Shows a change before the next line runs. */
export const atOnce = (change: () => void): void => flushSync(change);
