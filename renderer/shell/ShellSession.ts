import type { SessionState } from '../../bridge';
import { isNewerSession, isResumption } from '../kit/session/sessionRules';
import { signInProblem } from './signInProblem';
import { Watched } from '../kit/watched';

interface SessionView {
  readonly session: SessionState;
  /** Counts how often the workspace went on after a new sign-in. */
  readonly resumes: number;
  /** A sign-in that the expired workspace asked for is under way. */
  readonly signingIn: boolean;
  /** Why the last such sign-in failed. */
  readonly problem: string | null;
}

interface Options {
  /** The workspace on screen belongs to another sign-in now. */
  readonly onOtherWorkspace: () => void;
  /** Another sign-in, or the end of one; whether the workspace on screen goes on. */
  readonly onChange: (workspaceStayed: boolean) => void;
  /** The person signed in again, and the workspace goes on. */
  readonly onBack: () => void;
}

const signedOut: SessionState = { status: 'signed-out', generation: 0, workspace: 0 };

/** Follows the sign-in, and renews it when it has expired. */
export class ShellSession {
  readonly view = new Watched<SessionView>({ session: signedOut, resumes: 0, signingIn: false, problem: null });
  readonly #options: Options;
  #known: SessionState | null = null;

  constructor(options: Options) {
    this.#options = options;
  }

  /** Answers the function that ends it. */
  follow(): () => void {
    const unsubscribe = window.api.onSessionChanged((state) => this.#take(state));
    void this.read();
    return unsubscribe;
  }

  readonly read = async (): Promise<void> => {
    const answer = await window.api.getSession();
    if (answer.ok) this.#take(answer.data);
  };

  readonly signInAgain = async (): Promise<void> => {
    if (this.view.get().signingIn) return;
    const { workspace } = this.view.get().session;
    this.#change({ signingIn: true, problem: null });
    const answer = await window.api.login();
    this.#change({ signingIn: false, problem: answer.ok ? null : signInProblem(answer) });
    if (!answer.ok) return;
    await this.read();
    const { session } = this.view.get();
    if (session.status === 'signed-in' && session.workspace === workspace) this.#options.onBack();
  };

  #take(next: SessionState): void {
    const known = this.#known;
    if (!isNewerSession(known, next)) return;
    this.#known = next;
    if (known && next.generation > known.generation) this.#options.onChange(known.workspace === next.workspace);
    if (known && known.workspace !== next.workspace) this.#options.onOtherWorkspace();
    const { resumes } = this.view.get();
    this.#change({
      session: next,
      resumes: isResumption(known, next) ? resumes + 1 : resumes,
      ...(next.status !== 'expired' && { signingIn: false, problem: null }),
    });
  }

  #change(changes: Partial<SessionView>): void {
    this.view.set({ ...this.view.get(), ...changes });
  }
}
