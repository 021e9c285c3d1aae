/*
 * Answers the requests that read a single mail: its own page, its print view and the download of
 * its files. The caller looks the mail up and may pass undefined, which each function answers
 * differently: printView leads to the error page, ownPage shows placeholders, and attachments goes
 * back to the folder. Of the three, ownPage alone changes a mail, by marking it as read. Both
 * pages put the text through the same line conversion.
 */
import { zipOf } from '../../../files/zip';
import { Html, html, pageResponse, redirect } from '../../html';
import type { Mail, MailFolder } from '../../life/mailboxes';
import { platformDate } from '../dates';
import type { Visit } from '../visit';
import { folderAddress, postAddress, writingAddress } from './addresses';
import { mailPage } from './frame';
import { recipientLogins, recipientNames, senderName } from './names';

/** How a draft without a subject is called. */
export const withoutSubject = 'Kein Betreff vorhanden';

/**
 * Each line goes through the html tag as a value of its own before the breaks are joined in. The
 * result is wrapped as Html so that these breaks stay markup; text without a newline comes back as
 * one line.
 */
const written = (text: string): Html =>
  new Html(
    text
      .split('\n')
      .map((line) => html`${line}`.text)
      .join('<br />\n'),
  );

/** The mail as it is printed; one without a text leads to the page for errors. */
export function printView(mail: Mail | undefined): Response {
  // Covers both a missing mail and an empty text.
  if (!mail?.text) return redirect('/error.php');
  const { typed } = mail;
  // What was typed wins over the resolved people, even when it is empty: a draft with an empty CC
  // field gets no CC row. Other mails list the logins of their cc, or nothing.
  const cc = typed?.cc ?? recipientLogins(mail.cc ?? []);
  // Rows appear in this order. CC and BCC are left out when empty, and BCC can only come from
  // typed text, since no resolved list is read for it.
  const fields = [
    ['from', 'Von:', senderName(mail)],
    // What was typed stands there as it was, addresses in angle brackets among it.
    ['to', 'An:', typed ? new Html(typed.to) : recipientLogins(mail.to)],
    ...(cc ? [['cc', 'CC:', new Html(cc)] as const] : []),
    ...(typed?.bcc ? [['bcc', 'BCC:', new Html(typed.bcc)] as const] : []),
    ['subject', 'Betreff:', mail.subject || withoutSubject],
    ['date', 'Datum:', platformDate(mail.at)],
  ] as const;
  return pageResponse(
    html`<html>
      <head>
        <title></title>
      </head>
      <body onload="window.print()">
        <table class="fullwidth">
          <tbody>
            ${fields.map(
              ([name, title, value]) =>
                html`<tr>
                  <td id="header-${name}"><strong>${title}</strong></td>
                  <td>${value}</td>
                </tr>`,
            )}
          </tbody>
        </table>
        <table class="fullwidth">
          <tbody>
            <tr colspan="2">
              <td id="header-message"><strong>Nachricht:</strong></td>
            </tr>
            <tr>
              <td colspan="2">${written(mail.text)}</td>
            </tr>
          </tbody>
        </table>
      </body>
    </html>`,
  );
}

const field = (title: string, value: Html | string): Html =>
  html`<div class="form-group" id="il_prop_cont_">
    <label class="col-sm-3 control-label">${title}</label>
    <div class="col-sm-9">${value}</div>
  </div>`;

/** The page's own white space around the text. */
const indented = ({ text }: Html): Html => new Html(`\n\t\t\t\t\n\t\t\t\t\n\t\t\t\t\t${text}\n\t\t\t\t`);

/** The mail's own page, which marks it as read. There is one for mails that are gone, too. */
export function ownPage(visit: Visit, folder: MailFolder, mail: Mail | undefined): Response {
  // Sets the flag on the mail object itself, before the page is built. Printing and downloading
  // leave it as it is.
  if (mail) mail.read = true;
  const files = mail?.attachments ?? [];
  // A mail that is gone gets the id 0, so that the links and form addresses of its page still
  // carry a mail_id.
  const about = { mail_id: mail?.id ?? '0' };
  // Mails from the system get no reply link. The files are offered by the hex form of their names'
  // UTF-8 bytes, so a.txt has the value 612e747874, while the label shows the name itself.
  return mailPage(visit, {
    center: html`<form id="ilToolbar" method="post" action="${postAddress(visit, folder, about)}">
        ${mail && !mail.fromSystem && html`<a class="btn btn-primary" href="${writingAddress(visit, folder, { ...about, type: 'reply' })}">Antworten</a>`}
        <a class="btn" href="${folderAddress(visit, folder, { ...about, cmd: 'printMail' })}">Drucken</a>
        <input type="submit" name="cmd[deleteMails]" value="Löschen" />
      </form>
      <form id="form_" class="form-horizontal" method="post" action="${postAddress(visit, folder, about)}">
        <h2 class="ilHeader">Mail</h2>
        ${field('Von:', mail ? senderName(mail) : '(Benutzer gelöscht)')}
        ${field('An:', recipientNames(mail?.to ?? []))} ${mail?.cc && field('CC:', recipientNames(mail.cc))}
        ${field('Betreff:', mail?.subject ?? '')} ${field('Datum:', mail ? platformDate(mail.at) : 'Kein Datum')}
        ${field('Nachricht:', indented(written(mail?.text ?? '')))}
        ${
          files.length > 0 &&
          field(
            'Anhänge:',
            html`<div id="filename">
              ${files.map(
                ({ name }) =>
                  html`<div class="radio">
                    <label
                      ><input type="radio" name="filename" value="${Buffer.from(name).toString('hex')}" />${name}</label
                    >
                  </div>`,
              )}
            </div>`,
          )
        }
      </form>`,
  });
}

const spelled: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue', Ä: 'Ae', Ö: 'Oe', Ü: 'Ue', ß: 'ss' };
/**
 * Spells out umlauts and ß, then turns the listed punctuation into underscores: "Übung: 1.pdf"
 * becomes "Uebung_ 1.pdf". The double quote has to be among them, because download puts the name
 * between quotes in a header.
 */
const inAscii = (name: string): string =>
  name.replace(/[äöüÄÖÜß]/g, (letter) => spelled[letter] ?? letter).replace(/[:/\\?*"<>|]/g, '_');

const mediaTypes: Readonly<Record<string, string>> = {
  pdf: 'application/pdf',
  html: 'text/html;charset=UTF-8',
  txt: 'text/plain',
  zip: 'application/zip',
};

function download(name: string, data: Uint8Array): Response {
  // The part after the last dot decides, in exactly this spelling: a.tar.zip counts as zip, while
  // PDF in capitals gets the general type. A name without a dot is looked up whole.
  const type = mediaTypes[name.split('.').at(-1) ?? ''] ?? 'application/octet-stream';
  const headers = { 'Content-Type': type, 'Content-Disposition': `attachment; filename="${inAscii(name)}"` };
  return new Response(Buffer.from(data), { headers });
}

/** All files of a mail: one as it is, several as an archive with the mail's subject for its name. */
export function attachments(visit: Visit, folder: MailFolder, mail: Mail | undefined): Response {
  // In the drafts folder files are handed out only when the address says type=draft; without it
  // the answer leads back to the folder.
  const asksForDraft = visit.url.searchParams.get('type') === 'draft';
  // With no mail or no files, first is undefined, so the check below covers both.
  const [first, ...others] = mail?.attachments ?? [];
  if (!mail || !first || (folder.kind === 'drafts' && !asksForDraft))
    return redirect(`/${folderAddress(visit, folder)}`);
  if (others.length === 0) return download(first.name, first.data);
  // The subject passes through inAscii within download, so "Übung 1" arrives as "Uebung 1.zip".
  return download(`${mail.subject}.zip`, zipOf([first, ...others].map(({ name, data }) => ({ name, data }))));
}
