/** Who is signed in, as far as the screens need to know. */
import type { AuthProvider, AuthSession, WebSessionTicket } from './sign-in/auth-records.ts';

export type { AuthSession };

/** The first two never fail: they tell by `error`. */
export interface AuthActions {
  /** Ends when the sign-in page shows; the session comes later, by a link back to the app. */
  login(provider?: AuthProvider): Promise<void>;
  logout(): Promise<void>;
  issueWebSessionTicket(): Promise<WebSessionTicket>;
}

export interface AuthState {
  readonly busy: boolean;
  readonly error?: boolean;
  /** The stored session has not been read yet. */
  readonly loading: boolean;
  readonly session?: AuthSession | undefined;
  /** Absent for the moment that their code takes to arrive. */
  readonly actions?: AuthActions;
}

export const notYetKnown: AuthState = Object.freeze({ busy: false, loading: true });
