import type { FileFilter, WebContents } from 'electron';
import {
  reportActions,
  reportWeekForDay,
  type BerichtsheftEntry,
  type ReportDayPreview,
  type SavedReportFile,
} from '../../bridge/berichtsheft';
import type { BerichtsheftRequests } from '../../bridge/requests/berichtsheft';
import {
  berichtsheftNumbersRead,
  fetchBerichtsheftArchive,
  fetchBerichtsheftReportFile,
  getBerichtsheft,
  getBerichtsheftReport,
  lastBerichtsheftListing,
  lookAtBerichtsheft,
  offersBerichtsheftArchive,
  previousBerichtsheftNumber,
  saveBerichtsheftReport,
  submitBerichtsheftReport,
} from '../ecampus/berichtsheft/berichtsheft';
import type { BerichtsheftRow } from '../ecampus/berichtsheft/listPage';
import type { IliasClient } from '../ecampus/client';
import { asUnconfirmed } from '../errors';
import { reportFillDays, type ReportLinesDay } from '../services/berichtsheft/fillDays';
import { reportFile, type ReportFile } from '../services/berichtsheft/reportFile';
import type { RunningDownloads } from '../services/downloads/runningDownloads';
import { saveThroughDialog } from '../services/downloads/saveThroughDialog';
import {
  declinedReportLines,
  declineReportLines,
  reportNumberHint,
  withBerichtsheft,
  type BerichtsheftReads,
} from '../services/workspace/byFeature/berichtsheft';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { clientOf, type SessionLease, type SessionManager } from '../session';
import type { MainTexts } from '../texts';
import { assertRequestId, reportDates } from './guards';
import { reportChanges, seenReport } from './reportChanges';
import { assertGeneration, type AnswersOf, type RequestWrappers } from './wrappers';

/** What the classes of the content feed have done. Both answer nothing for a class that is offered none. */
export interface ClassReportLines {
  /** May ask the server for a newer copy first. */
  lines(lease: SessionLease): Promise<readonly ReportLinesDay[] | undefined>;
  /** Only what is on this computer. */
  cachedLines(lease: SessionLease): Promise<readonly ReportLinesDay[] | undefined>;
}

interface Options {
  readonly sessions: Pick<SessionManager, 'lease'>;
  readonly workspace: WorkspaceData;
  readonly reportLines: ClassReportLines;
  readonly texts: Pick<MainTexts, 't'>;
  readonly runningDownloads: RunningDownloads;
  /** The app's folder among the person's downloads; made when it is missing. */
  readonly downloadFolder: () => string;
  readonly askWhereToSave: (
    asking: WebContents,
    question: { readonly title: string; readonly suggested: string; readonly filters: FileFilter[] },
  ) => Promise<string | undefined>;
}

const mostBytes = { report: 25 * 1024 * 1024, archive: 100 * 1024 * 1024 };
/** A list that is younger answers Today without another one. */
const freshMs = 60_000;
const previewLines = 2;

/** A week as the window gets it: what it offers, without the addresses. */
function listEntryOf({ actions, ...entry }: BerichtsheftRow): BerichtsheftEntry {
  const offered = reportActions.filter((action) => actions[action] !== undefined);
  return { ...entry, actions: Object.fromEntries(offered.map((action) => [action, true] as const)) };
}

const readsOf = (client: IliasClient): BerichtsheftReads => ({
  lastBerichtsheftListing: () => lastBerichtsheftListing(client),
  berichtsheftNumbersRead: () => berichtsheftNumbersRead(client),
});

const isBlank = (text: string): boolean => text.trim() === '';

export function berichtsheftAnswers(
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  { sessions, workspace, reportLines, texts, runningDownloads, downloadFolder, askWhereToSave }: Options,
): AnswersOf<BerichtsheftRequests> {
  /** Works with the platform; what that shows of the report book is remembered. */
  const remembering = <Result>(
    lease: SessionLease,
    work: (client: IliasClient) => Promise<Result>,
  ): Promise<Result> => {
    const client = clientOf(lease);
    return withBerichtsheft(workspace, lease, readsOf(client), () => work(client));
  };

  const previewOf = (lease: SessionLease, day: string): Promise<ReportDayPreview> =>
    remembering(lease, async (client) => {
      const known = lastBerichtsheftListing(client);
      const isFresh = known !== undefined && Date.now() - known.readAt < freshMs;
      const weeks = isFresh ? known.entries : await lookAtBerichtsheft(client);
      lease.assertCurrent();
      const week = reportWeekForDay(weeks, day);
      if (week?.requestId !== undefined && week.actions.edit !== undefined) {
        const report = await getBerichtsheftReport(client, week.requestId);
        const lines = report.days.find(({ date }) => date === day)?.lines;
        if (lines) {
          const written = lines.filter((line) => !isBlank(line)).map((line) => line.trim());
          return { kind: 'report', lines: written.slice(0, previewLines) };
        }
      }
      const proposed = (await reportLines.cachedLines(lease))?.find(({ date }) => date === day)?.lines ?? [];
      if (proposed.length > 0) return { kind: 'suggestion', lines: proposed.slice(0, previewLines) };
      return { kind: week ? 'locked' : 'missing' };
    });

  const saveReportFile = (
    lease: SessionLease,
    asking: WebContents,
    { name, kind, data }: ReportFile,
  ): Promise<SavedReportFile | null> => {
    const type = kind === 'pdf' ? texts.t('system.reportSavePdf') : texts.t('system.reportSaveArchive');
    const question = {
      title: texts.t('system.reportSaveDialogTitle'),
      filters: [{ name: type, extensions: [kind] }],
    };
    return saveThroughDialog(
      { name, data, source: clientOf(lease).baseUrl },
      {
        lease,
        folder: downloadFolder(),
        ask: (suggested) => askWhereToSave(asking, { ...question, suggested }),
        runningDownloads,
      },
    );
  };

  return {
    getBerichtsheft: handleSession((lease) =>
      remembering(lease, async (client) => {
        const rows = await getBerichtsheft(client);
        return { entries: rows.map(listEntryOf), archive: offersBerichtsheftArchive(client) };
      }),
    ),
    getBerichtsheftDayPreview: handleSession((lease, _event, day, generation) => {
      assertGeneration(lease, generation);
      const [date = ''] = reportDates([day]);
      return previewOf(lease, date);
    }),
    getBerichtsheftReport: handleSession((lease, _event, requestId) => {
      assertRequestId(requestId);
      return remembering(lease, async (client) => {
        const report = await getBerichtsheftReport(client, requestId);
        const hint = isBlank(report.number)
          ? reportNumberHint(workspace, lease, readsOf(client), requestId)
          : undefined;
        return { ...report, numberHint: hint ?? null };
      });
    }),
    saveBerichtsheftReport: handleSession(async (lease, _event, requestId, changes, emptiedDays, expected, seen) => {
      assertRequestId(requestId);
      const isNone = emptiedDays === undefined || (Array.isArray(emptiedDays) && emptiedDays.length === 0);
      const emptied = isNone ? [] : reportDates(emptiedDays);
      const checked = reportChanges(changes);
      const known = Array.isArray(expected) ? expected.map(reportChanges) : [];
      const before = seen === undefined ? undefined : seenReport(seen);
      const report = await remembering(lease, (client) =>
        saveBerichtsheftReport(client, requestId, checked, known, before),
      );
      const isEmpty = new Set(report.days.filter(({ lines }) => lines.every(isBlank)).map(({ date }) => date));
      const declined = emptied.filter((date) => isEmpty.has(date));
      if (declined.length > 0) await declineReportLines(workspace, lease, declined);
      return report;
    }),
    submitBerichtsheftReport: handleSession(async (lease, _event, requestId, changes, seen) => {
      assertRequestId(requestId);
      const [checked, shown] = [reportChanges(changes), seenReport(seen)];
      const row = await remembering(lease, (client) => submitBerichtsheftReport(client, requestId, checked, shown));
      try {
        lease.assertCurrent();
      } catch (end) {
        throw asUnconfirmed(end);
      }
      return listEntryOf(row);
    }),
    getReportFillSources: handleSession(async (lease, _event, requestId, days, generation) => {
      assertGeneration(lease, generation);
      assertRequestId(requestId);
      const dates = reportDates(days);
      const client = clientOf(lease);
      const lines = await reportLines.lines(lease);
      const declined = await declinedReportLines(workspace, lease);
      lease.assertCurrent();
      return {
        available: lines !== undefined,
        days: reportFillDays(lines ?? [], dates, declined),
        previousNumber: previousBerichtsheftNumber(client, requestId) ?? null,
      };
    }),
    declineReportLines: handle(async (_event, days, generation) => {
      const lease = sessions.lease();
      assertGeneration(lease, generation);
      await declineReportLines(workspace, lease, reportDates(days));
      return null;
    }),
    downloadBerichtsheftArchive: handleSession(async (lease, { sender }, generation) => {
      assertGeneration(lease, generation);
      const options = { maxBytes: mostBytes.archive, signal: lease.signal };
      const download = await fetchBerichtsheftArchive(clientOf(lease), options);
      lease.assertCurrent();
      const expected = { kinds: ['zip', 'pdf'], fallbackName: 'Berichtsheft_Gesamtarchiv' } as const;
      return saveReportFile(lease, sender, reportFile(download, expected));
    }),
    downloadBerichtsheftReport: handleSession(async (lease, { sender }, requestId, generation) => {
      assertGeneration(lease, generation);
      assertRequestId(requestId);
      const client = clientOf(lease);
      const options = { maxBytes: mostBytes.report, signal: lease.signal };
      const download = await fetchBerichtsheftReportFile(client, requestId, options);
      lease.assertCurrent();
      const { periodStart } =
        lastBerichtsheftListing(client)?.entries.find((entry) => entry.requestId === requestId) ?? {};
      const fallbackName = periodStart === undefined ? 'Bericht' : `Bericht_${periodStart}`;
      return saveReportFile(lease, sender, reportFile(download, { kinds: ['pdf'], fallbackName }));
    }),
  };
}
