/** The method that was chosen last. */
import { STEP_METHODS } from '../../puzzles/steps/step-methods.ts';

const KEY = 'timer.solverHints.method';
const FIRST_METHOD = 'cfop';

export function readStoredMethod(): string {
  try {
    const stored = localStorage.getItem(KEY);
    return STEP_METHODS.find(({ id }) => id === stored)?.id ?? FIRST_METHOD;
  } catch {
    // A web view may refuse its storage.
    return FIRST_METHOD;
  }
}

export function storeMethod(id: string): void {
  try {
    localStorage.setItem(KEY, id);
  } catch {
    // The choice still holds while the panel is shown.
  }
}
