import { act, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import type { BerichtsheftReport, ReportFillSources } from '../../bridge/berichtsheft';
import { listen } from '../kit/testing/heard';
import {
  button,
  dayOfWeek,
  failed,
  ok,
  renderReports,
  reportOf,
  someWeeks,
  sourcesFor,
  textbox,
  weekOf,
  wideWindow,
} from './testing/renderReports';

beforeEach(wideWindow);

const heading = () => screen.findByRole('heading', { level: 1, name: 'Berichtsheft' });
const openThisWeek = async () => {
  await userEvent.click(await button(/^KW 20/));
  return button('Als Entwurf speichern');
};
const firstLine = () => textbox(/: Zeile 1$/);
const write = async (text: string) => userEvent.fill(await firstLine(), text);
const dialog = () => screen.findByRole('dialog');
const answer = async (name: string) => userEvent.click(within(await dialog()).getByRole('button', { name }));
const row = (name: RegExp) => screen.findByText(name, { selector: '.row-title > span' });
const fills = (dates: readonly string[]) => (): Promise<IpcResult<ReportFillSources>> =>
  Promise.resolve(ok(sourcesFor(dates)));
const weekdays = [0, 1, 2, 3, 4].map((at) => dayOfWeek(at));

/** An answer that the test gives when it wants to. */
function later<Data>() {
  let give: (answer: IpcResult<Data>) => void = () => undefined;
  const answered = new Promise<IpcResult<Data>>((resolve) => {
    give = resolve;
  });
  return {
    answered,
    give: (answer: IpcResult<Data>) =>
      act(async () => {
        give(answer);
        await answered;
      }),
  };
}

test('the list parts what is open from what is handed in, and says what is late', async () => {
  renderReports();
  expect(await screen.findByText('5 Wochen · 3 offen')).toBeVisible();
  const [open, submitted] = await screen.findAllByRole('region', { name: /^(Offen|Abgegeben)$/ });
  const buttons = within(open as HTMLElement).getAllByRole('button');
  expect(buttons.map((each) => /KW \d+/.exec(each.textContent)?.[0])).toEqual(['KW 18', 'KW 20', 'KW 21']);
  expect(buttons[0]).toHaveTextContent(/Überfällig seit.*Abgelehnt/);
  expect(buttons[1]).toHaveTextContent(/Diese Woche.*Abgabe /);
  // The latest first.
  expect(submitted?.textContent).toMatch(/KW 19.*Eingereicht.*KW 17.*Angenommen/);
});

test('a file is saved one at a time; whoever thinks better of it hears nothing', async () => {
  const file = later<{ fileName: string; filePath: string } | null>();
  const downloadBerichtsheftReport = vi.fn<Api['downloadBerichtsheftReport']>(() => file.answered);
  const { toasts } = renderReports({ api: { downloadBerichtsheftReport } });
  await userEvent.click(await button('PDF von KW 19 herunterladen'));
  expect(await screen.findByText('PDF von KW 19 wird heruntergeladen…')).toBeVisible();
  await userEvent.click(await button('PDF von KW 17 herunterladen'));
  expect(await button('Gesamtarchiv herunterladen')).toBeDisabled();
  await file.give(ok(null));
  await waitFor(() => expect(toasts.getToasts()).toEqual([]));
  expect(downloadBerichtsheftReport.mock.calls).toEqual([['99', 1]]);
});

test('what Tovilo fills in is saved with the week, but nobody is asked about it', async () => {
  const plan = {
    entries: [
      { from: weekdays[0] ?? '', to: weekdays[3] ?? '', code: 'N', title: 'Netze und Dienste', kind: 'module' },
      { from: weekdays[4] ?? '', to: weekdays[4] ?? '', code: 'F', title: 'Feiertag', kind: 'holiday' },
    ],
  } as const;
  const days = reportOf().days.map((day) => ({ ...day, hours: '' }));
  const numberHint = { value: '020', basis: 'counted', from: { requestId: '97', number: '017' }, weeks: 3 } as const;
  const { saveBerichtsheftReport, unsaved } = renderReports({
    schedule: plan,
    report: reportOf(0, { number: '', section: '', days, numberHint }),
  });
  await openThisWeek();
  expect(await textbox('Berichtsnummer')).toHaveValue('020');
  expect(screen.getByText('Weitergezählt: KW 17 hatte 017')).toBeVisible();
  expect(await textbox('Abschnitt')).toHaveValue('Netze und Dienste');
  expect(screen.getAllByText('Automatisch ausgefüllt · noch nicht gespeichert')[0]).toBeVisible();
  expect(screen.queryByText(/^Stunden fehlen/)).toBeNull();
  expect(unsaved()).toEqual([]);
  await userEvent.click(await button(/Frei$/));
  expect(await screen.findByText('Laut Kursablaufplan: Feiertag')).toBeVisible();
  await userEvent.click(await button('Als Entwurf speichern'));
  expect(await screen.findAllByText('zUdirav hat alle 3 Änderungen übernommen.')).toHaveLength(2);
  const changes = { number: '020', section: 'Netze und Dienste', days: [{ date: weekdays[4], hours: '0' }] };
  expect(saveBerichtsheftReport.mock.calls.map(([id, sent]) => [id, sent])).toEqual([['100', changes]]);
  expect(screen.queryByText('Laut Kursablaufplan: Feiertag')).toBeNull();
});

test('Ctrl+S saves also from another area, and writing goes on meanwhile', async () => {
  const saving = later<BerichtsheftReport>();
  const { saveBerichtsheftReport, show, getBerichtsheft, unsaved, readDays } = renderReports();
  await openThisWeek();
  await userEvent.keyboard('{Control>}s{/Control}');
  expect(saveBerichtsheftReport).not.toHaveBeenCalled();
  await write('Switch eingerichtet');
  expect(unsaved()).toMatchObject([{ state: 'unsaved', label: 'KW 20', changes: 1, canSave: true }]);

  saveBerichtsheftReport.mockReturnValueOnce(saving.answered);
  await userEvent.keyboard('{Control>}s{/Control}');
  expect(unsaved()).toMatchObject([{ state: 'saving' }]);
  await userEvent.keyboard('{Control>}s{/Control} und geprüft');
  const kept = reportOf();
  const lines = ['Switch eingerichtet', 'Aus zUdirav', ''];
  const today = (await screen.findByRole('heading', { level: 2, name: /\d\d\.\d\d\.$/ })).textContent;
  const at = kept.days.findIndex(({ date }) => today.includes(`${date.slice(8)}.${date.slice(5, 7)}.`));
  await saving.give(ok({ ...kept, days: kept.days.map((day, place) => (place === at ? { ...day, lines } : day)) }));
  // What was written since is still to be saved; all else is as the platform has it.
  expect(await textbox(/: Zeile 2$/)).toHaveValue('Aus zUdirav');
  expect(await firstLine()).toHaveValue('Switch eingerichtet und geprüft');
  expect(await firstLine()).toHaveFocus();
  expect(unsaved()).toMatchObject([{ state: 'unsaved', changes: 1 }]);
  expect(saveBerichtsheftReport).toHaveBeenCalledOnce();
  expect(readDays).toHaveBeenLastCalledWith(expect.arrayContaining([expect.objectContaining({ lines })]));

  await write('Switch und Router');
  show({ active: false });
  await userEvent.keyboard('{Control>}s{/Control}');
  await waitFor(() => expect(saveBerichtsheftReport).toHaveBeenCalledTimes(2));
  show({});
  expect((await screen.findAllByText('Alles gespeichert'))[0]).toBeVisible();
  // The list knows nothing of the save yet.
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await waitFor(() => expect(getBerichtsheft).toHaveBeenCalledTimes(2));
  await waitFor(async () => expect(await heading()).toHaveFocus());
});

test('a value that the platform did not keep stays in the draft, and can be saved again', async () => {
  const { saveBerichtsheftReport, saveAll } = renderReports();
  await openThisWeek();
  await write('Wichtig');
  saveBerichtsheftReport.mockResolvedValueOnce(failed('refused', 'not-kept'));
  expect(await act(saveAll)).toEqual([false]);
  const reason = /^zUdirav hat nicht alle Änderungen übernommen/;
  expect((await screen.findAllByText(reason))[0]).toBeVisible();
  expect(await firstLine()).toHaveValue('Wichtig');
  expect(await act(saveAll)).toEqual([true]);
  expect(saveBerichtsheftReport.mock.calls[0]).toEqual(saveBerichtsheftReport.mock.calls[1]);
  expect((await screen.findAllByText('Alles gespeichert'))[0]).toBeVisible();
});

test('changes are lost only after a question, and taking them back leaves the proposals', async () => {
  renderReports({ api: { getReportFillSources: fills(weekdays) } });
  await openThisWeek();
  await userEvent.click(await button(/^Mo/));
  expect(await screen.findAllByText('Vorschlag')).toHaveLength(2);
  await userEvent.fill(await textbox('Montag: Zeile 3'), 'Eigenes');
  await userEvent.click(await button(/^KW 21/));
  expect(await dialog()).toHaveTextContent('Deine ungespeicherte Änderung an KW 20 geht verloren.');
  await answer('Abbrechen');
  expect(await textbox('Montag: Zeile 3')).toHaveValue('Eigenes');
  await userEvent.click(await button('Verwerfen'));
  await answer('Verwerfen');
  await waitFor(async () => expect(await textbox('Montag: Zeile 3')).toHaveValue(''));
  expect(await textbox('Montag: Zeile 1')).toHaveValue('Subnetze berechnet');
  await userEvent.click(await button(/^KW 21/));
  expect(await screen.findByText(/^KW 21 · /, { selector: 'strong' })).toBeVisible();
});

test('hours are marked where the platform will not take them, and zeros are one press away', async () => {
  const days = reportOf().days.map((day, at) => ({
    ...day,
    lines: at === 2 ? ['Netzplan gezeichnet', '', ''] : day.lines,
    hours: at < 2 ? '10' : '',
  }));
  renderReports({ report: reportOf(0, { days }) });
  await openThisWeek();
  await userEvent.click(await button(/^Mo/));
  const hours = await textbox('Montag: Stunden / UE');
  await userEvent.fill(hours, '7,5');
  expect(hours).toHaveValue('7.5');
  expect(screen.getByText('17,5', { selector: 'strong' }).parentElement).toHaveTextContent('17,5 von 50 UE');
  await userEvent.fill(hours, '25');
  expect(screen.getByText(/^mehr als 24/)).toBeVisible();
  await userEvent.fill(hours, 'krank');
  expect(hours).toHaveAttribute('aria-invalid', 'true');
  expect(screen.getByText(/^Stunden fehlen: Mi, Do, Fr, Sa, So. Keine Zahl: Mo./)).toBeVisible();
  // How long a day with a text was, only the trainee knows.
  await userEvent.click(await button('0 eintragen'));
  expect(screen.getByText(/^Stunden fehlen: Mi. Keine Zahl: Mo. Laut/)).toBeVisible();
  expect(screen.queryByRole('button', { name: '0 eintragen' })).toBeNull();
  expect(await button('Als Entwurf speichern')).toBeEnabled();
});

test('handing in saves what is open first; where that fails, nothing is handed in', async () => {
  const { saveBerichtsheftReport, submitBerichtsheftReport, getBerichtsheft } = renderReports();
  await openThisWeek();
  await write('Letzter Satz');
  saveBerichtsheftReport.mockResolvedValueOnce(failed('offline'));
  await userEvent.click(await button('Einreichen'));
  expect(await dialog()).toHaveTextContent('Deine ungespeicherte Änderung wird vorher gespeichert.');
  await answer('Einreichen');
  expect((await screen.findAllByText('KW 20 konnte nicht gespeichert werden.'))[0]).toBeVisible();
  expect(submitBerichtsheftReport).not.toHaveBeenCalled();

  await userEvent.click(await button('Einreichen'));
  const heard = listen();
  await answer('Einreichen');
  expect((await screen.findAllByText('KW 20 eingereicht'))[0]).toBeVisible();
  await waitFor(async () => expect(await screen.findByRole('heading', { level: 1 })).toHaveFocus());
  expect(heard).toEqual([
    expect.stringMatching(/^KW 20 wird gespeichert/),
    expect.stringMatching(/^KW 20 als Entwurf gespeichert/),
    expect.stringMatching(/^KW 20 wird eingereicht/),
    expect.stringMatching(/^KW 20 eingereicht/),
  ]);
  expect(await firstLine()).toBeDisabled();
  expect(await button('Einreichen')).toBeDisabled();
  // The platform has no form any more that could be read again.
  expect(await button('Aktualisieren')).toBeDisabled();
  await userEvent.click(await button('Zurück zu Berichtsheft'));
  expect(await screen.findByText('5 Wochen · 2 offen')).toBeVisible();
  expect([submitBerichtsheftReport.mock.calls.length, getBerichtsheft.mock.calls.length]).toEqual([1, 1]);
});

test('a week that was changed elsewhere is shown before it is handed in', async () => {
  const { getBerichtsheftReport, submitBerichtsheftReport } = renderReports();
  await openThisWeek();
  const seen = submitBerichtsheftReport.mock.calls;
  const { days, ...fields } = reportOf();
  const lines = ['', '', 'Am Handy'];
  const written = { ...fields, remarks: 'Krank', days: days.map((day, at) => (at === 3 ? { ...day, lines } : day)) };
  submitBerichtsheftReport.mockResolvedValue(failed('refused', 'report-changed'));
  getBerichtsheftReport.mockResolvedValueOnce(failed('offline'));
  await userEvent.click(await button('Einreichen'));
  await answer('Einreichen');
  expect((await screen.findAllByText(/woanders geändert. Es wurde nichts gesendet/))[0]).toBeVisible();
  getBerichtsheftReport.mockResolvedValueOnce(ok(written));
  await userEvent.click(await button('Einreichen'));
  await answer('Einreichen');
  const places = /^Der Bericht wurde inzwischen woanders geändert: Do, Bemerkungen \/ Fußzeile\./;
  expect((await screen.findAllByText(places))[0]).toBeVisible();
  expect(await textbox('Donnerstag: Zeile 3')).toHaveValue('Am Handy');
  expect(seen.map(([, , { remarks }]) => remarks)).toEqual(['', '']);
  await userEvent.click(await button('Einreichen'));
  await answer('Einreichen');
  await waitFor(() => expect(seen[2]?.[2]).toMatchObject({ remarks: 'Krank', days: { 3: { lines } } }));
});

test('whoever saves once more while being asked about handing in still hands in', async () => {
  const saving = later<BerichtsheftReport>();
  const { submitBerichtsheftReport } = renderReports({ api: { saveBerichtsheftReport: () => saving.answered } });
  await openThisWeek();
  await write('Letzter Satz');
  await userEvent.click(await button('Einreichen'));
  await dialog();
  await userEvent.keyboard('{Control>}s{/Control}');
  await answer('Einreichen');
  await saving.give(ok(reportOf()));
  await waitFor(() => expect(submitBerichtsheftReport).toHaveBeenCalledOnce());
});

test('an unconfirmed submission is looked for, not sent again', async () => {
  const { getBerichtsheft, getBerichtsheftReport, submitBerichtsheftReport } = renderReports();
  await openThisWeek();
  submitBerichtsheftReport.mockResolvedValueOnce(failed('refused', 'unconfirmed'));
  await userEvent.click(await button('Einreichen'));
  await answer('Einreichen');
  const reason = await screen.findByText(/^Vielleicht ist der Bericht schon eingereicht/);
  expect(await firstLine()).toBeDisabled();
  // There may be no form any more that could be read.
  await userEvent.click(await button('Aktualisieren'));
  expect(await screen.findByText(/^zUdirav hat nicht bestätigt, dass es geklappt hat/)).toBeVisible();
  expect(getBerichtsheftReport).toHaveBeenCalledOnce();
  expect(await button('Einreichen')).toBeDisabled();
  // It has not arrived, and the platform still takes changes.
  expect(await firstLine()).toBeEnabled();
  await userEvent.click(await button('Erneut einreichen'));
  expect(await dialog()).toHaveTextContent(/kann zu einer doppelten Abgabe führen/);
  await answer('Abbrechen');
  expect(reason).not.toBeInTheDocument();
  await write('Später');

  const arrived = weekOf(0, { status: 'submitted', statusLabel: 'Eingereicht', actions: { print: true } });
  const entries = someWeeks.map((week) => (week.requestId === '100' ? arrived : week));
  getBerichtsheft.mockResolvedValueOnce(ok({ entries, archive: true }));
  await userEvent.click(await button('Status prüfen'));
  expect(await screen.findByText(/ohne das, was du danach geändert hast/)).toBeVisible();
  expect(screen.queryByRole('button', { name: 'Status prüfen' })).toBeNull();
  expect(submitBerichtsheftReport).toHaveBeenCalledOnce();
});

test('a submission that arrived after all is not sent again, and is not called failed', async () => {
  const { getBerichtsheft, submitBerichtsheftReport } = renderReports();
  await openThisWeek();
  submitBerichtsheftReport.mockResolvedValueOnce(failed('refused', 'unconfirmed'));
  await userEvent.click(await button('Einreichen'));
  await answer('Einreichen');
  await userEvent.click(await button('Erneut einreichen'));
  const arrived = weekOf(0, { status: 'submitted', statusLabel: 'Eingereicht', actions: { print: true } });
  getBerichtsheft.mockResolvedValueOnce(ok({ entries: [arrived], archive: true }));
  await answer('Erneut einreichen');
  expect(await screen.findByText(/es wurde nicht erneut gesendet/)).toBeVisible();
  expect(submitBerichtsheftReport).toHaveBeenCalledOnce();
});

test('a day filled on request tells what became of it; one emptied does not come back by itself', async () => {
  const getReportFillSources = vi.fn<Api['getReportFillSources']>((_, days) => Promise.resolve(ok(sourcesFor(days))));
  const { declineReportLines, saveBerichtsheftReport } = renderReports({ api: { getReportFillSources } });
  await openThisWeek();
  await userEvent.click(await button(/^Di/));
  await userEvent.click(await button('Vorschlag für Dienstag entfernen'));
  expect(await textbox('Dienstag: Zeile 1')).toHaveValue('');
  expect(await textbox('Dienstag: Stunden / UE')).toHaveValue('0');
  expect(declineReportLines.mock.calls).toEqual([[[weekdays[1]], 1]]);
  await userEvent.click(await button('Als Entwurf speichern'));
  await screen.findAllByText('Alles gespeichert');
  expect(saveBerichtsheftReport.mock.lastCall?.[2]).toEqual([weekdays[1]]);

  await userEvent.click(await button('Automatisch ausfüllen'));
  const outcome = (await screen.findByRole('heading', { name: 'Vorschläge der Klasse' })).parentElement;
  expect(outcome).toHaveTextContent('Dienstag: Zeilen eingetragen · 10 UE eingetragen');
  expect(within(outcome as HTMLElement).getAllByRole('listitem')).toHaveLength(1);
  expect(getReportFillSources.mock.lastCall).toEqual(['100', [weekdays[1]], 1]);
});

test('proposals keep out of a day with hours of its own, and of the line in which somebody is about to write', async () => {
  const sources = later<ReportFillSources>();
  renderReports({ api: { getReportFillSources: () => sources.answered } });
  await openThisWeek();
  await userEvent.click(await button('Alle Tage'));
  const hours = await textbox('Montag: Stunden / UE');
  await userEvent.clear(hours);
  await userEvent.type(hours, '0');
  const line = await textbox('Dienstag: Zeile 1');
  await userEvent.click(line);
  await sources.give(ok(sourcesFor(weekdays)));
  expect(await textbox('Mittwoch: Zeile 1')).toHaveValue('Subnetze berechnet');
  expect([hours, await textbox('Montag: Zeile 1')].map((field) => (field as HTMLInputElement).value)).toEqual([
    '0',
    '',
  ]);
  await userEvent.keyboard('Krank');
  expect(line).toHaveValue('Krank');
});

test('whoever hears the screen is told of proposals, of another week, and of the hours that a save lacked', async () => {
  const days = reportOf().days.map((day) => ({ ...day, hours: '' }));
  const { saveBerichtsheftReport } = renderReports({
    report: reportOf(0, { days }),
    api: { getReportFillSources: fills(weekdays.slice(0, 2)) },
  });
  const heard = listen();
  await openThisWeek();
  await userEvent.click(await button(/^Mo /));
  const line = await textbox('Montag: Zeile 1');
  await waitFor(() => expect(line).toHaveAccessibleDescription('Vorschlag'));
  expect(heard).toEqual(['KW 20 ist geöffnet', expect.stringMatching(/^Für 2 Tage stehen Vorschläge/)]);
  await userEvent.fill(line, 'Eigenes');
  expect(line).toHaveAccessibleDescription('');

  saveBerichtsheftReport.mockResolvedValueOnce(failed('refused'));
  await userEvent.click(await button('Als Entwurf speichern'));
  const missing = /^Stunden fehlen: Mi, Do, Fr, Sa, So\. Laut Handbuch/;
  await waitFor(() => expect(heard).toContainEqual(expect.stringMatching(missing)));
  expect(await button('0 eintragen')).toHaveAccessibleDescription(missing);
  const before = heard.length;
  await userEvent.click(await button(/^Mi /));
  await userEvent.type(await textbox('Mittwoch: Stunden / UE'), '8');
  expect(heard.slice(before).filter((text) => text.startsWith('Stunden'))).toEqual([]);

  await userEvent.click(await button(/^KW 21/));
  await answer('Verwerfen');
  await waitFor(() => expect(heard).toContain('KW 21 ist geöffnet'));
});

test('proposals that come while the week is saved are known, but change nothing', async () => {
  const [sources, saving] = [later<ReportFillSources>(), later<BerichtsheftReport>()];
  renderReports({
    api: { getReportFillSources: () => sources.answered, saveBerichtsheftReport: () => saving.answered },
  });
  await openThisWeek();
  expect(await screen.findByText('Vorschläge deiner Klasse werden geprüft …')).toBeVisible();
  await write('Eigenes');
  await userEvent.keyboard('{Control>}s{/Control}');
  await sources.give(ok(sourcesFor(weekdays)));
  expect(await button('Automatisch ausfüllen')).toBeDisabled();
  await saving.give(ok(reportOf()));
  expect(await button('Automatisch ausfüllen')).toBeEnabled();
  expect(screen.queryByText('Vorschlag')).toBeNull();
});

test('proposals that come after the week was handed in do not look as if they had been, too', async () => {
  const sources = later<ReportFillSources>();
  renderReports({ api: { getReportFillSources: () => sources.answered } });
  await openThisWeek();
  await userEvent.click(await button('Einreichen'));
  await answer('Einreichen');
  await screen.findAllByText('KW 20 eingereicht');
  await sources.give(ok(sourcesFor(weekdays)));
  expect(await button('Automatisch ausfüllen')).toBeDisabled();
  expect(await firstLine()).toHaveValue('');
});

test('proposals that come while somebody is asked about handing in are not handed in unseen', async () => {
  const sources = later<ReportFillSources>();
  const { saveBerichtsheftReport } = renderReports({ api: { getReportFillSources: () => sources.answered } });
  await openThisWeek();
  await userEvent.click(await button('Einreichen'));
  await dialog();
  await sources.give(ok(sourcesFor(weekdays)));
  await answer('Einreichen');
  await screen.findAllByText('KW 20 eingereicht');
  expect(saveBerichtsheftReport).not.toHaveBeenCalled();
});

test('proposals that were cleared by hand are not there again after leaving the week', async () => {
  const day = weekdays[0] ?? '';
  const { declineReportLines } = renderReports({ api: { getReportFillSources: fills([day]) } });
  await openThisWeek();
  await userEvent.click(await button(/^Mo /));
  await waitFor(async () => expect(await firstLine()).not.toHaveValue(''));
  for (const line of await screen.findAllByRole('textbox', { name: /^Montag: Zeile/ })) await userEvent.fill(line, '');
  expect(declineReportLines).not.toHaveBeenCalled();
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await waitFor(() => expect(declineReportLines).toHaveBeenCalledExactlyOnceWith([day], 1));
});

test('without proposals one writes; where they could not be read, one asks again', async () => {
  const getReportFillSources = vi.fn<Api['getReportFillSources']>().mockResolvedValueOnce(failed('offline'));
  getReportFillSources.mockImplementation((_, days) => Promise.resolve(ok({ ...sourcesFor(days), available: false })));
  renderReports({ api: { getReportFillSources } });
  await openThisWeek();
  expect(await screen.findByText(/^Die Vorschläge der Klasse konnten nicht gelesen werden/)).toBeVisible();
  await userEvent.click(await button('Erneut versuchen'));
  expect(await screen.findByText(/^Für deine Klasse sind derzeit keine Vorschläge/)).toBeVisible();
  await userEvent.click(await button('Nächste Woche →'));
  expect(await screen.findByText(/^Keine Vorschläge verfügbar/)).toBeVisible();
});

test('where there is little room, the buttons keep to one row and to symbols: the rest is for what is written', async () => {
  await page.viewport(540, 614);
  renderReports();
  const save = await openThisWeek();
  await write('Eigenes');
  const submit = await button('Einreichen');
  expect(submit.getBoundingClientRect().top).toBe(save.getBoundingClientRect().top);
  expect(await button('Nächste Woche')).toHaveTextContent(/^$/);
});

test('in a low window with the largest letters, a day can be written without scrolling', async () => {
  await page.viewport(1000, 574);
  const report = reportOf();
  const days = report.days.map((day, at) => ({ ...day, hours: at < 5 ? '10' : '' }));
  renderReports({
    report: { ...report, days },
    api: { getReportFillSources: fills(weekdays) },
  });
  document.documentElement.style.setProperty('--font-scale', '1.16');
  await openThisWeek();
  // The weekend has fewer lines.
  await userEvent.click(await button(/^Mo /));
  await write('Eigenes');
  expect(await button('0 eintragen')).toBeVisible();
  const bar = screen.getByRole('region', { name: 'Bericht speichern oder einreichen' });
  const last = await textbox(/: Zeile 3$/);
  expect(last.closest('[data-scrolls-area]')?.scrollTop).toBe(0);
  expect(last.getBoundingClientRect().bottom).toBeLessThanOrEqual(bar.getBoundingClientRect().top);
});

test('a wanted day opens its week, with the focus on the day', async () => {
  const list = later<{ entries: typeof someWeeks; archive: boolean }>();
  const { getBerichtsheft, show } = renderReports({
    openRequest: { id: 1, date: weekdays[3] ?? '' },
    api: { getBerichtsheft: () => list.answered },
  });
  expect(getBerichtsheft).not.toHaveBeenCalled();
  await waitFor(async () => expect(await heading()).toHaveFocus());
  await list.give(ok({ entries: someWeeks, archive: false }));
  await waitFor(async () => expect(await button(/^Do /)).toHaveFocus());
  expect(await textbox('Donnerstag: Zeile 1')).toBeVisible();

  await userEvent.fill(await textbox('Donnerstag: Zeile 1'), 'Eigenes');
  show({ openRequest: { id: 2, date: dayOfWeek(2, -1) } });
  await answer('Verwerfen');
  await waitFor(async () => expect(await row(/^KW 19/)).toHaveFocus());
  expect(await screen.findByText(/ist schreibgeschützt\.$/)).toBeVisible();
  show({ openRequest: { id: 3, date: '2020-01-01' } });
  expect(await screen.findByText(/ist kein eindeutiger, bearbeitbarer Wochenbericht verfügbar/)).toBeVisible();
  show({ openRequest: { id: 4, requestId: '101' } });
  expect(await screen.findByText(/^KW 21 · /, { selector: 'strong' })).toBeVisible();
});

describe('when the day changes', () => {
  /** Noon of a day of the week from Monday, March 2nd 2026, counted from 0. */
  const noon = (day: number) => new Date(2026, 2, 2 + day, 12);
  const goOn = (day: number) => {
    vi.setSystemTime(noon(day));
    act(() => void window.dispatchEvent(new Event('focus')));
  };
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'], now: noon(2) });
    return () => void vi.useRealTimers();
  });

  test('the report book goes along, and leaves what is not saved where it was written', async () => {
    const { getBerichtsheft } = renderReports();
    await openThisWeek();
    expect(await screen.findByRole('heading', { name: 'Mittwoch, 04.03.' })).toBeVisible();
    goOn(3);
    expect(await screen.findByRole('heading', { name: 'Donnerstag, 05.03.' })).toBeVisible();
    await write('Router eingerichtet');
    goOn(4);
    expect(await textbox('Donnerstag: Zeile 1')).toHaveValue('Router eingerichtet');
    expect(screen.queryByText('Heute')).toBeNull();
    await userEvent.click(await button(/^Fr /));
    expect(await screen.findByText('Heute')).toBeVisible();
    expect(getBerichtsheft).toHaveBeenCalledTimes(3);
  });

  test('the list shows the new week, also where it could not be read before the next sign-in', async () => {
    const { getBerichtsheft, show, toasts } = renderReports({ weeks: [weekOf(0)] });
    expect(await screen.findByText('1 Woche · 1 offen')).toBeVisible();
    const entries = [weekOf(0, { actions: {} }), weekOf(1)];
    getBerichtsheft.mockResolvedValueOnce(failed('session-expired'));
    getBerichtsheft.mockResolvedValue(ok({ entries, archive: false }));
    goOn(7);
    await waitFor(() => expect(getBerichtsheft).toHaveBeenCalledTimes(2));
    expect(toasts.getToasts()).toEqual([]);
    show({}, 1);
    expect(await button(/^KW 21.*Diese Woche/)).toBeVisible();
  });
});

test('a wanted week that the list does not have yet is looked for once', async () => {
  const { getBerichtsheft, show } = renderReports({ weeks: [weekOf(0)] });
  expect(await screen.findByText('1 Woche · 1 offen')).toBeVisible();
  getBerichtsheft.mockResolvedValue(ok({ entries: [weekOf(0), weekOf(1)], archive: false }));
  show({ openRequest: { id: 1, requestId: '101' } });
  expect(await screen.findByText(/^KW 21 · /, { selector: 'strong' })).toBeVisible();
  show({ openRequest: { id: 2, date: '2020-01-01' } });
  expect(await screen.findByText(/ist kein eindeutiger, bearbeitbarer Wochenbericht verfügbar/)).toBeVisible();
  getBerichtsheft.mockResolvedValue(failed('offline'));
  show({ openRequest: { id: 3, date: '2020-01-02' } });
  expect(await screen.findByText('Das Berichtsheft konnte nicht aktualisiert werden.')).toBeVisible();
  expect(getBerichtsheft).toHaveBeenCalledTimes(4);
});

test('what Tovilo filled in and cannot save says what is missing; a fresh reading forgets the failure', async () => {
  const days = reportOf().days.map((day) => ({ ...day, hours: '' }));
  const { saveBerichtsheftReport } = renderReports({
    report: reportOf(0, { days }),
    api: { getReportFillSources: fills(weekdays) },
  });
  await openThisWeek();
  await screen.findByText('Vorschläge deiner Klasse', { exact: false });
  saveBerichtsheftReport.mockResolvedValueOnce(failed('refused'));
  await userEvent.click(await button('Als Entwurf speichern'));
  expect(await screen.findByText(/^Stunden fehlen: Sa, So./)).toBeVisible();
  await userEvent.click(await button('Aktualisieren'));
  await waitFor(() =>
    expect(screen.queryByText('KW 20 konnte nicht gespeichert werden.', { selector: 'main *' })).toBeNull(),
  );
});

test('a week that could not be opened may have been handed in elsewhere: the list is read again', async () => {
  const { getBerichtsheft, getBerichtsheftReport } = renderReports({ weeks: [weekOf(0)] });
  getBerichtsheftReport.mockResolvedValueOnce(failed('refused'));
  await userEvent.click(await button(/^KW 20/));
  expect(await screen.findByText('Der Bericht konnte nicht geladen werden.')).toBeVisible();
  getBerichtsheft.mockResolvedValueOnce(ok({ entries: [weekOf(0, { actions: { print: true } })], archive: false }));
  await userEvent.click(await button('Zurück zu Berichtsheft'));
  expect(await screen.findByText('1 Woche · alle abgegeben')).toBeVisible();
});

test('fields take no more than the platform does, nor does Tovilo put in more', async () => {
  const title = 'Netzwerke planen und einrichten';
  const plan = {
    entries: [{ from: weekdays[0] ?? '', to: weekdays[4] ?? '', code: 'N', title, kind: 'module' }],
  } as const;
  const maxLengths = { number: 6, section: title.length - 1, remarks: 200 };
  renderReports({ schedule: plan, report: reportOf(0, { section: '', maxLengths }) });
  await openThisWeek();
  expect(await textbox('Abschnitt')).toHaveValue('');
  const fields = [await textbox('Berichtsnummer'), await textbox('Abschnitt'), await textbox(/^Bemerkungen/)];
  expect(fields.map((field) => field.getAttribute('maxlength'))).toEqual(['6', '30', '200']);
});

test('a double click opens the week that it is on, not the one that lies there then', async () => {
  renderReports();
  await userEvent.dblClick(await button(/^KW 21/), { position: { x: 120, y: 20 } });
  expect(await screen.findByText(/^KW 21 · /, { selector: 'strong' })).toBeVisible();
});

test('a week asked for earlier does not take the place of the one on screen', async () => {
  const slow = later<ReturnType<typeof reportOf>>();
  const getBerichtsheftReport = vi.fn<Api['getBerichtsheftReport']>((id) =>
    id === '100' ? slow.answered : Promise.resolve(ok(reportOf(1, { section: 'Nächste' }))),
  );
  renderReports({ api: { getBerichtsheftReport } });
  await userEvent.click(await button(/^KW 20/));
  await userEvent.click(await button(/^KW 21/));
  expect(await textbox('Abschnitt')).toHaveValue('Nächste');
  await slow.give(ok(reportOf(0, { section: 'Diese' })));
  expect(await textbox('Abschnitt')).toHaveValue('Nächste');
});

test('after a new sign-in the week is read that could not be read before', async () => {
  const { getBerichtsheftReport, show } = renderReports();
  getBerichtsheftReport.mockResolvedValueOnce(failed('session-expired'));
  await userEvent.click(await button(/^KW 20/));
  await waitFor(() => expect(screen.queryByRole('group', { name: 'Bericht wird geladen' })).toBeNull());
  expect(screen.queryByRole('button', { name: 'Erneut versuchen' })).toBeNull();
  show({}, 1);
  expect(await firstLine()).toBeVisible();
});
