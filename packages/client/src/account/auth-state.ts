/** Who is signed in, as far as the screens need to know. */
export interface AuthSession {
  readonly token: string;
  readonly user: { readonly uid: string; readonly wcaId?: string };
}

export interface AuthState {
  readonly busy: boolean;
  readonly loading: boolean;
  readonly session?: AuthSession;
}

/** For hosts without accounts. */
export const signedOut: AuthState = Object.freeze({ busy: false, loading: false });
