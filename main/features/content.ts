/*
 * Decides whether the signed-in class is offered the content feed, and hands out report lines and
 * plan links from a content object built on first need. Both line readers pass through
 * `feedOffered` before they touch that object. `followContent` keeps its library in step with the
 * session, and `stop` ends that without building anything.
 */
import { session } from 'electron';
import type { SessionState } from '../../bridge';
import { partitions } from '../app/pages/partitions';
import type { ClassReportLines } from '../requests/berichtsheft';
import type { makeContent } from '../services/content/makeContent';
import { feedAudienceFor } from '../services/workspace/byFeature/classPage';
import type { SessionLease } from '../session';
import type { classFeature } from './class';
import type { Ground } from './ground';

type Content = ReturnType<typeof makeContent>;

/** What the maker's content server has for some classes. Nothing of it loads until one of them is signed in. */
export function contentFeature(
  { files, sessions, workspace }: Ground,
  ownClass: Pick<ReturnType<typeof classFeature>, 'settled'>,
) {
  const browser = () => session.fromPartition(partitions.content);
  /** Hosts of stored lessons whose pages are to forget what they wrote. */
  const forgetting = new Set<string>();
  // The promise is kept, not its result: calls that come while the import still runs share one
  // Content instead of building two.
  let made: Promise<Content> | undefined;
  const make = async (): Promise<Content> => {
    const { makeContent } = await import('../services/content/makeContent');
    return makeContent({ files, browser });
  };
  const content = (): Promise<Content> => (made ??= make());

  // An unknown audience is looked up a second time once the class's page has been read. If it is
  // still unknown then, the feed counts as not offered.
  const feedOffered = async (lease: SessionLease): Promise<boolean> => {
    if ((await feedAudienceFor(workspace, lease)) === 'unknown') await ownClass.settled();
    return (await feedAudienceFor(workspace, lease)) === 'offered';
  };
  // To the library, an audience other than 'offered' looks like a sign-out: a session signed in to
  // workspace 3 with an unknown audience becomes 'signed-out' with workspace 0.
  const followed = (): Pick<SessionState, 'status' | 'workspace'> =>
    workspace.feedAudience === 'offered' ? sessions.state : { status: 'signed-out', workspace: 0 };

  const reportLines: ClassReportLines = {
    lines: async (lease) => {
      // Checked before `content()`, so that this call loads nothing for a class without the feed.
      if (!(await feedOffered(lease))) return undefined;
      return (await (await content()).reportLines.lines())?.days;
    },
    cachedLines: async (lease) => {
      if (!(await feedOffered(lease))) return undefined;
      return (await (await content()).reportLines.cachedLines())?.days;
    },
  };

  return {
    feedOffered,
    forgetting: forgetting as ReadonlySet<string>,
    planLinks: async () => (await content()).planLinks,
    reportLines,
    /** The sign-in, or the class that it is known to belong to, has changed. */
    followContent(): void {
      // With workspace 0 and nothing made there is nobody to tell. Once made, the library must
      // hear of workspace 0 too. The state is read again after the wait, because it may have
      // changed while the content loaded.
      if (made || followed().workspace !== 0)
        void content().then(({ reportLines: library }) => library.follow(followed()));
    },
    clearReportLines: async (): Promise<void> => (await content()).reportLines.clear(),
    async clearLessons(): Promise<void> {
      const { clearLessons } = await import('../app/leaving/clearLessons');
      await clearLessons({ files, browser, forgetting });
    },
    stop: (): void => void made?.then(({ reportLines: library }) => library.stop()),
  };
}
