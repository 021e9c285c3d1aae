import { app, Notification } from 'electron';
import type { Source } from '../../bridge/workspace';
import { checkTimes } from '../addresses';
import { logAs } from '../log';
import { DesktopNotifications } from '../services/news/desktopNotifications';
import { demoPoll, demoTimes } from '../services/news/demo';
import { NewsDesk } from '../services/news/newsDesk';
import { SessionPollers, type Check } from '../services/news/sessionPollers';
import { examsPoll, inboxPoll, materialsPoll } from '../services/news/sources';
import { keepStock, keptStock, materialsCapability, reporter } from '../services/workspace/backgroundChecks';
import type { Launch } from '../services/workspace/navigation';
import type { examsFeature } from './exams';
import type { Ground } from './ground';
import type { planFeature } from './plan';

interface Needs {
  readonly plan: Pick<ReturnType<typeof planFeature>, 'setup'>;
  readonly exams: Pick<ReturnType<typeof examsFeature>, 'memory'>;
  /** The portable app leaves nothing running behind the person's back. */
  readonly portable: boolean;
  readonly open: (launch: Launch) => void;
}

/** Looks for news of the platform in the background, and tells them. */
export function newsFeature({ send, texts, workspace }: Ground, { exams, open, plan, portable }: Needs) {
  const notifications = new DesktopNotifications({
    supported: () => Notification.isSupported(),
    create: (options) => new Notification(options),
    carriesLaunch: process.platform === 'win32',
    open,
    log: logAs('[Notifications]'),
  });
  const desk = new NewsDesk({
    workspace,
    texts,
    tellWindow: (items) => send('notify', items),
    show: (news) => notifications.show(news),
    wanted: async (account) => {
      const { state } = await plan.setup.info(account, false);
      return state.status !== 'completed' || state.notifications;
    },
  });

  const demo = !app.isPackaged && process.env['TOVILO_DEMO_NOTIFICATIONS'] === '1';
  // Tests ask for each check themselves: one that began by itself would take part in whatever they look at.
  const onlyWhenAsked = !app.isPackaged && process.env['TOVILO_CHECKS'] === 'when-asked';
  const check = (source: Source, tag: string, poll: Check['poll']): Check => ({
    source,
    log: logAs(`[Poller] ${tag}:`),
    times: demo ? demoTimes : onlyWhenAsked ? undefined : checkTimes[source],
    poll: demo ? () => demoPoll(source) : poll,
  });
  const checks = [
    check('inbox', 'Posteingang', (lease) => inboxPoll(lease, reporter(workspace, lease, 'inbox'))),
    check('exams', 'Prüfungen', (lease) =>
      examsPoll(lease, reporter(workspace, lease, 'exams'), {
        keeper: exams.memory,
        recentMs: checkTimes.exams.shortestGapMs,
      }),
    ),
    check('materials', 'Unterrichtsmaterial', (lease) =>
      materialsPoll(lease, reporter(workspace, lease, 'materials'), materialsCapability(workspace, lease)),
    ),
  ];
  const pollers = new SessionPollers({
    checks: portable ? [] : checks,
    keeper: demo
      ? undefined
      : (lease, source) => ({
          kept: () => keptStock(workspace, lease, source),
          keep: (ids) => keepStock(workspace, lease, source, ids),
        }),
    onNews: (lease, news, catchUp) => desk.announce(lease, news, catchUp),
  });

  return {
    pollers,
    notifications,
    /** Windows hands on clicks on notifications itself, also on those of an earlier run. */
    followActivations: (): void => {
      if (portable || process.platform !== 'win32') return;
      // Asking is what registers the app with Windows, which else has nobody to hand an earlier run's click to.
      Notification.isSupported();
      Notification.handleActivation(({ arguments: carried }) => notifications.activated(carried));
    },
  };
}
