import type { AppInfo } from '../../bridge';
import { translate } from '../kit/texts/texts';
import type { ToastStore } from '../kit/toastStore';
import type { OutlookStore } from '../workspace/outlookStore';
import { answerUnsavedWorkChecks, reportUnsavedWork } from './followUnsavedWork';
import { markVersionSeen, startNotice } from './releases/startNotice';
import { ShellSession } from './ShellSession';
import { UnsavedWorkGate } from '../unsaved/UnsavedWorkGate';
import { UnsavedWorkPrompt } from '../unsaved/UnsavedWorkPrompt';
import { UnsavedWorkRegistry } from '../unsaved/UnsavedWorkRegistry';
import { Watched } from '../kit/watched';

/** What the shell keeps for as long as the page lives, outside of what it draws. */
export function makeShellParts(toast: ToastStore, outlook: OutlookStore) {
  const info = new Watched<AppInfo | null>(null);
  /** What is told at the start, or when someone asks for it. */
  const notice = new Watched<ReturnType<typeof startNotice>>(null);
  const registry = new UnsavedWorkRegistry();
  const prompt = new UnsavedWorkPrompt();
  const session = new ShellSession({
    onOtherWorkspace: () => toast.dismissAll(),
    onChange: (stayed) => outlook.followOutlookSession(stayed),
    onBack: () =>
      toast.success(
        translate('session.back'),
        info.get()?.backgroundChecks === false ? {} : { detail: translate('session.backDetail') },
      ),
  });
  const gate = new UnsavedWorkGate(registry, {
    session: () => session.view.get().session.status,
    prompt,
    signIn: () => void session.signInAgain(),
  });

  const readInfo = async () => {
    const answer = await window.api.getAppInfo();
    if (!answer.ok) return;
    info.set(answer.data);
    outlook.initializeOutlook(answer.data.outlook);
    const { version } = answer.data;
    notice.set(startNotice(version));
    // A start that ends with the welcome still open greets again.
    if (notice.get() !== 'welcome') markVersionSeen(version);
  };

  return {
    info,
    notice,
    registry,
    prompt,
    session,
    gate,
    /** Answers the function that ends it all. */
    start: (): (() => void) => {
      const ends = [session.follow(), reportUnsavedWork(registry, gate), answerUnsavedWorkChecks(gate)];
      void readInfo();
      return () => {
        for (const end of ends) end();
      };
    },
  };
}
