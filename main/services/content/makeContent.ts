/*
 * Builds the two readers of class content around one shared ContentClient. Both get the same
 * offered classes and a log with a tag of their own, but only the report lines get a store on
 * disk.
 */
import type { Session } from 'electron';
import { offeredClasses } from '../../addresses';
import { logAs } from '../../log';
import type { PersonalFiles } from '../../storage/personalFiles';
import { ContentClient } from './contentClient';
import { contentTransport } from './contentTransport';
import { PlanLinksReader } from './planLinksReader';
import { ReportLinesLibrary } from './reportLinesLibrary';
import { FileReportLinesStore } from './reportLinesStore';

interface Options {
  readonly files: Pick<PersonalFiles, 'path' | 'remove'>;
  /** The browser session that asks the content server. */
  readonly browser: () => Session;
}

/** What the content server has for the trainee's class. */
export function makeContent({ files, browser }: Options) {
  // The session is passed on as a function and not asked for at this point.
  const source = new ContentClient({ transport: contentTransport(browser) });
  return {
    reportLines: new ReportLinesLibrary({
      source,
      store: new FileReportLinesStore(files.path('report-lines'), () => files.remove('report-lines')),
      classes: offeredClasses,
      log: logAs('[ReportLines]'),
    }),
    planLinks: new PlanLinksReader({ source, classes: offeredClasses, log: logAs('[PlanLinks]') }),
  };
}
