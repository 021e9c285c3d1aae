/*
 * Answers the requests about the class's learning plans, loading the handlers and the veil
 * together in the late callback. The content feature tells whether the feed is offered and
 * supplies the plan links, while the views, the current join and the sessions are handed through
 * as they are. Progress takes the opposite way, over `send` to the window.
 */
import { classPlansChannels } from '../../bridge/requests/classPlans';
import { logAs } from '../log';
import type { CurrentJoin } from '../services/classPlans/currentJoin';
import type { MainWindow } from '../app/window/mainWindow';
import type { EmbeddedViews } from '../app/sites/embeddedViews';
import type { contentFeature } from './content';
import type { Ground } from './ground';

interface Needs {
  readonly mainWindow: Pick<MainWindow, 'window' | 'page'>;
  readonly views: EmbeddedViews;
  readonly joining: CurrentJoin;
  readonly content: Pick<ReturnType<typeof contentFeature>, 'feedOffered' | 'planLinks'>;
}

/** The learning plans of the class, which the app adds to the trainee's library in simpleclub. */
export const classPlansFeature = ({ leavingPages, send, sessions, texts, wrappers }: Ground, needs: Needs) => ({
  answers: wrappers.late(classPlansChannels, async () => {
    const [{ classPlansAnswers }, { PlanVeil }] = await Promise.all([
      import('../requests/classPlans'),
      import('../app/sites/planVeil'),
    ]);
    const { content, joining, mainWindow, views } = needs;
    return classPlansAnswers(wrappers, {
      ...content,
      sessions,
      views,
      leavingPages,
      joining,
      texts,
      veil: new PlanVeil({ mainWindow, views, texts, log: logAs('[PlanVeil]') }),
      // Binds the channel's name, so the handlers report progress without knowing the window.
      tell: (progress) => send('planJoinProgress', progress),
    });
  }),
});
