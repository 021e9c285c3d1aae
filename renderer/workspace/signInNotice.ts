import { createContext } from 'react';

/** What the expired workspace offers. */
export interface SignInNotice {
  /** A new sign-in is under way. */
  readonly pending: boolean;
  readonly problem: string | null;
  /** False in the portable app. */
  readonly backgroundChecks: boolean;
  readonly signIn: () => void;
}

/** Null while the sign-in holds. */
export const SignInNoticeContext = createContext<SignInNotice | null>(null);
