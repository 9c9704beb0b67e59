import { act, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, vi } from 'vitest';
import { userEvent } from 'vitest/browser';

/** An empty page for each test of a file, on which everything that React has to do is done before the test goes on. */
export function screenForTests() {
  let root: Root;
  beforeEach(() => {
    vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
    root = createRoot(document.body.appendChild(document.createElement('main')));
  });
  afterEach(() => {
    act(() => root.unmount());
    document.body.replaceChildren();
  });
  return {
    show: (screen: ReactNode) => act(async () => root.render(screen)),
    press: (keys: string) => act(() => userEvent.keyboard(keys)),
  };
}
