/*
 * Shows the form for writing a mail and takes it back, either to send it or to keep it as a draft.
 * Both forms are read into the same structure, so everything after readForm is independent of
 * which one was used. A post resolves its recipients first; wrong names or missing fields bring
 * the form back with the typed content, and otherwise send or saveDraft does the work and returns
 * the address to go to. Opening a draft notes its id for the sign-in, and saveDraft asks for that
 * id later to replace the right mail. Entries in nextAnswers can change what a post answers.
 */
import { fieldOf, Html, html, redirect } from '../../html';
import type { Mail, MailFolder } from '../../life/mailboxes';
import type { Person } from '../../life/people';
import { asStored } from '../../life/storedText';
import type { Visit } from '../visit';
import { folderAddress, signInOf, writingAddress } from './addresses';
import { mailPage, type Said } from './frame';
import { withoutSubject } from './reading';

/** What stands in the form. */
interface Written {
  /**
   * Recipients as text, separated by commas; recipientsOf turns them into people.
   */
  readonly to: string;
  readonly cc: string;
  readonly bcc: string;
  readonly subject: string;
  /**
   * When read from a post, its lines end in a bare newline, whatever the browser sent.
   */
  readonly message: string;
  /** The names of the files that go along. */
  readonly files: readonly string[];
}

/**
 * The empty form, over which begun spreads what it knows.
 */
const nothing: Written = { to: '', cc: '', bcc: '', subject: '', message: '', files: [] };

/**
 * The fallbackCmd matters beyond the address: post reads it to tell saving a draft from sending,
 * since the newer form's buttons have no names.
 */
const postAddress = (visit: Visit, folder: MailFolder, fallbackCmd: string): string =>
  writingAddress(visit, folder, { cmd: 'post', fallbackCmd, rtoken: visit.world.signIns.tokenOf(visit.person) });

/**
 * Returned as Html because it is a whole attribute that is put into an input's tag. No limit gives
 * an empty piece; a limit of 200 gives a maxlength of 200.
 */
const longest = ({ world }: Visit): Html => {
  const limit = world.mailboxes.writing.subjectLimit;
  return new Html(limit === undefined ? '' : `maxlength="${limit}"`);
};

/**
 * The name serves as id, as target of the label and as name of the posted field, so it has to be
 * the one readForm asks for.
 */
const line = (name: string, title: string, value: string, more?: Html): Html =>
  html`<div id="il_prop_cont_${name}" class="form-group">
    <label class="col-sm-3 control-label" for="${name}">${title}</label>
    <div class="col-sm-9">
      <input id="${name}" class="form-control" type="text" name="${name}" value="${value}" ${more ?? ''} />
    </div>
  </div>`;

const buttons = html`<div class="ilFormCmds">
  <input class="btn btn-default btn-sm" type="SUBMIT" name="cmd[sendMessage]" value="Mail versenden" />
  <input class="btn btn-default btn-sm" type="SUBMIT" name="cmd[saveDraft]" value="Als Entwurf speichern" />
</div>`;

const formAsTable = (visit: Visit, folder: MailFolder, written: Written): Html =>
  html`<form
    id="form_mail_compose_form"
    name="mail_compose_form"
    class="form-horizontal preventDoubleSubmission"
    action="${postAddress(visit, folder, 'sendMessage')}"
    method="post"
  >
    ${buttons} ${line('rcp_to', 'An', written.to)} ${line('rcp_cc', 'CC', written.cc)}
    ${line('rcp_bcc', 'BCC', written.bcc)} ${line('m_subject', 'Betreff', written.subject, longest(visit))}
    <input class="btn btn-default" type="submit" name="cmd[editAttachments]" value="Hinzufügen" />
    <textarea id="m_message" class="form-control noRTEditor" name="m_message">${written.message}</textarea>
    <input id="myCounter" type="text" readonly="readonly" name="myCounter" value="" />
    <input id="use_placeholders" type="checkbox" name="use_placeholders" value="1" />
    ${written.files.map((name) => html`<input type="hidden" name="attachments[]" value="${name}" />`)} ${buttons}
  </form>`;

/** The newer form: its fields have numbers in place of names. */
const names = { to: 'form/input_0/input_1', cc: 'form/input_0/input_2', bcc: 'form/input_0/input_3' } as const;
/**
 * The form and readForm both take the names from these constants, so a changed number stays the
 * same on both sides.
 */
const [subjectName, messageName] = ['form/input_0/input_4', 'form/input_0/input_6'];

const field = (kind: string, name: string, input: Html): Html =>
  html`<fieldset class="c-input" data-il-ui-component="${kind}-field-input" data-il-ui-input-name="${name}">
    <div class="c-input__field">${input}</div>
  </fieldset>`;

/**
 * The first button posts to the form's own address, the second to another through formaction. The
 * two addresses differ only in fallbackCmd.
 */
const formAsData = (visit: Visit, folder: MailFolder, written: Written): Html =>
  html`<form class="c-form" action="${postAddress(visit, folder, 'sendMessage')}" method="post">
    <fieldset class="c-input" data-il-ui-component="section-field-input">
      <div class="c-input__field">
        ${(['to', 'cc', 'bcc'] as const).map((kind) => field('tag', names[kind], html`<input type="text" name="${names[kind]}" value="${written[kind]}" />`))}
        ${field('text', subjectName, html`<input type="text" name="${subjectName}" value="${written.subject}" ${longest(visit)} />`)}
        ${field('markdown', messageName, html`<textarea name="${messageName}">${written.message}</textarea>`)}
        ${written.files.map((name) => html`<span><input type="hidden" name="attachments[]" value="${name}" /></span>`)}
        <input type="hidden" name="form/input_0/input_7" value="1" />
      </div>
    </fieldset>
    <div class="c-form__actions">
      <button class="btn btn-default">Mail versenden</button>
      <button class="btn btn-default" formaction="${postAddress(visit, folder, 'saveDraft')}">
        Als Entwurf speichern
      </button>
    </div>
  </form>`;

/**
 * Serves both the first showing and the return after an error. As it draws whatever it is given,
 * handing back the posted content keeps what was typed.
 */
const formPage = (visit: Visit, folder: MailFolder, written: Written, said?: Said): Response =>
  mailPage(visit, {
    said,
    tab: 'compose',
    center: (visit.world.mailboxes.form === 'table' ? formAsTable : formAsData)(visit, folder, written),
  });

/**
 * Picks the field names by the form in use. Attachments go by the same name in both, and only
 * their names are posted, not their content.
 */
function readForm(visit: Visit, form: FormData): Written {
  const files = form.getAll('attachments[]').map(String);
  if (visit.world.mailboxes.form === 'table') {
    const text = (name: string): string => fieldOf(form, name);
    const [to, cc, bcc] = [text('rcp_to'), text('rcp_cc'), text('rcp_bcc')];
    // Browsers send the lines of a textarea with a carriage return and a newline; a single newline
    // is kept of these, which is what the print view and the mail's page split on.
    return { to, cc, bcc, subject: text('m_subject'), message: text('m_message').replaceAll('\r\n', '\n'), files };
  }
  // The tags arrive in one field, joined by commas and each percent-encoded. They are decoded one
  // by one after the split, so "anna,%23member" becomes "anna, #member".
  const people = (kind: keyof typeof names): string =>
    fieldOf(form, names[kind]).split(',').map(decodeURIComponent).join(', ');
  const message = fieldOf(form, messageName).replaceAll('\r\n', '\n');
  return {
    to: people('to'),
    cc: people('cc'),
    bcc: people('bcc'),
    subject: fieldOf(form, subjectName),
    message,
    files,
  };
}

/** Whom a recipient stands for; nothing when there is nobody of that name. */
function peopleBehind({ world, person }: Visit, recipient: string): readonly Person[] | undefined {
  // Matches a role address in angle brackets at the end of the recipient and takes the title
  // between the square brackets: #member@[Statistik] gives Statistik.
  const title = /<#\w+@\[([^\]]*)\]>$/.exec(recipient)?.[1];
  // Such a title stands for all members of the membership that bears it, searched among those of
  // the writer. An unknown title gives undefined and does not fall through to the logins.
  if (title !== undefined) return world.repository.membershipsOf(person).find((one) => one.title === title)?.members;
  // Anything else has to be a complete login, in upper or lower case.
  const found = world.people.all.find(({ login }) => login.toLowerCase() === recipient.toLowerCase());
  return found && [found];
}

const wrongRecipients = (wrong: readonly string[]): Said => ({
  kind: 'danger',
  text: html`Die folgenden Empfänger sind nicht gültig:
    <ul>
      ${wrong.map((name) => html`<li>${name} (es konnte kein gültiger Empfänger gefunden werden)</li>`)}
    </ul>`,
});

/**
 * The people found for each field. One person may stand in several of them; send takes care of
 * that when it delivers.
 */
interface Recipients {
  readonly to: readonly Person[];
  readonly cc: readonly Person[];
  readonly bcc: readonly Person[];
}

/**
 * Gives either the people or the message about the wrong names; post tells them apart by the
 * property kind, so Recipients must not get a field of that name. "anna, , nobody" drops the empty
 * piece and, if nobody has no account, reports just that name.
 */
function recipientsOf(visit: Visit, written: Written): Recipients | Said {
  const wrong: string[] = [];
  const read = (typed: string): readonly Person[] =>
    typed
      .split(',')
      .map((name) => name.trim())
      .filter((name) => name !== '')
      .flatMap((name) => {
        const people = peopleBehind(visit, name);
        // Only undefined counts as wrong. A membership without members gives an empty list, which
        // is valid and adds nobody.
        if (!people) wrong.push(name);
        return people ?? [];
      });
  const people = { to: read(written.to), cc: read(written.cc), bcc: read(written.bcc) };
  // Has to come after all three fields are read, because reading them is what fills the list; so
  // one message names the wrong recipients of every field.
  return wrong.length > 0 ? wrongRecipients(wrong) : people;
}

/**
 * Blind copies are delivered but are not part of the mail object, so neither the recipients'
 * copies nor the sent one name them.
 */
function send(visit: Visit, { subject, message }: Written, { to, cc, bcc }: Recipients): string {
  const { mailboxes } = visit.world;
  // The cc key is left out when there is nobody in it. An empty list would count as present on the
  // mail's own page and bring up a CC row.
  const mail = {
    from: visit.person,
    to,
    ...(cc.length > 0 && { cc }),
    subject,
    text: asStored(message),
    at: new Date(),
  };
  // The set delivers once to a person who stands in several fields: with A and B in To and A in CC
  // there are two deliveries. It compares the person objects themselves.
  for (const person of new Set([...to, ...cc, ...bcc])) mailboxes.deliver(person, mail);
  mailboxes.put(mailboxes.folderOf(visit.person, 'sent'), { ...mail, read: true });
  // The type message_sent makes mailPages leave the success message and go on to the inbox, so
  // send says nothing itself.
  return visit.world.controls.address(['ilMailGUI', 'ilMailGUI'], { type: 'message_sent' });
}

/**
 * Knows three cases: with no opened draft a new one is made, an opened one that still exists is
 * replaced under its id, and for one that is gone nothing is put. The message and the address of
 * the inbox are the same in each.
 */
function saveDraft(visit: Visit, written: Written, { to }: Recipients): string {
  const { mailboxes } = visit.world;
  const opened = mailboxes.writing.takeOpenDraft(signInOf(visit));
  const old = mailboxes.mails.find(({ id }) => id === opened);
  mailboxes.writing.say(signInOf(visit), { kind: 'info', text: 'Ihre Mail wurde gespeichert' });
  // In place of a draft that is gone for good, nothing is saved.
  if (opened === undefined || old) {
    const { cc, bcc, subject, message, files } = written;
    // The typed text is kept beside the resolved people, because a role address could not be
    // regained from its members; begun puts it back into the form. Attachments come from the old
    // draft, cut down to those the form still names, so a new draft has none.
    const draft = {
      from: visit.person,
      to,
      typed: { to: written.to, cc, bcc },
      subject,
      text: asStored(message),
      at: new Date(),
      read: true,
      attachments: old?.attachments.filter(({ name }) => files.includes(name)) ?? [],
    };
    mailboxes.put(mailboxes.folderOf(visit.person, 'drafts'), draft, old?.id);
  }
  return folderAddress(visit, mailboxes.folderOf(visit.person, 'inbox'));
}

async function post(visit: Visit, folder: MailFolder): Promise<Response> {
  const { writing } = visit.world.mailboxes;
  const form = await visit.request.formData();
  const written = readForm(visit, form);
  // Each post uses up one entry, also when the form comes back for another reason. An empty queue
  // gives undefined and the ordinary course.
  const special = writing.nextAnswers.shift();
  // This answer and the next come before anything is sent or saved; the other special ones come
  // after.
  if (special === 'form') return formPage(visit, folder, written);
  if (special === 'unresolved-role') return formPage(visit, folder, written, wrongRecipients(['#member']));
  const recipients = recipientsOf(visit, written);
  // Applies to drafts as well: a wrong recipient keeps a draft from being saved.
  if ('kind' in recipients) return formPage(visit, folder, written, recipients);

  // The older form names its draft button, while the newer one is known by the address it posts
  // to.
  const isDraft = form.has('cmd[saveDraft]') || visit.url.searchParams.get('fallbackCmd') === 'saveDraft';
  // Looks at the typed text and reports one thing at a time, the recipient before the subject.
  // Drafts may lack both.
  const missing = !written.to
    ? 'Bitte geben Sie einen Empfänger ein'
    : !written.subject && 'Bitte geben Sie einen Betreff ein';
  if (!isDraft && missing) return formPage(visit, folder, written, { kind: 'danger', text: missing });
  // The mail is sent or saved here, so the special answers below change only what the browser is
  // told. Both functions return an address without a leading slash.
  const target = `/${(isDraft ? saveDraft : send)(visit, written, recipients)}`;
  // Takes the words waiting for the sign-in before going back to the folder.
  if (special === 'no-word') {
    writing.takeWords(signInOf(visit));
    return redirect(`/${folderAddress(visit, folder)}`);
  }
  if (special === 'elsewhere') return redirect('/ilias.php?baseClass=ilDashboardGUI&cmd=show');
  // This promise never settles, so the request gets no answer although the work is done.
  if (special === 'silence') return new Promise(() => undefined);
  return redirect(target);
}

/** What the form begins with, for an answer, a mail handed on, or a draft. */
function begun(visit: Visit, mail: Mail | undefined): Written {
  const { signature } = visit.world.mailboxes.writing.settingsOf(visit.person);
  // Only a fresh mail begins with the signature; in all other cases the mail's own text stands
  // alone.
  if (!mail) return { ...nothing, message: signature };
  const files = mail.attachments.map(({ name }) => name);
  const subject = mail.subject === withoutSubject ? '' : mail.subject;
  const to = mail.to.map(({ login }) => login).join(', ');
  // The order of the spreads matters: typed comes after to, so a draft shows its fields as they
  // were entered instead of the logins. Mails without typed text keep the logins, with CC and BCC
  // empty.
  return { ...nothing, to, ...mail.typed, subject, message: mail.text, files };
}

/** Writing a mail, in either of the platform's two forms. */
export function writingPages(visit: Visit): Response | Promise<Response> {
  const { mailboxes } = visit.world;
  const query = visit.url.searchParams;
  const asked = mailboxes.foldersOf(visit.person).find(({ id }) => id === query.get('mobj_id'));
  // The newer form of the mailbox fails where nobody names a folder.
  if (!asked && mailboxes.form === 'data') return new Response('<h1>500</h1>', { status: 500 });
  // Only the older form gets this far without a known folder, and it then uses the inbox.
  const folder = asked ?? mailboxes.folderOf(visit.person, 'inbox');
  if (visit.command === 'post') return post(visit, folder);
  const mail = mailboxes.mails.find(({ id }) => id === query.get('mail_id'));
  // Outside of drafts a missing mail is no error: begun turns it into an empty form with the
  // signature.
  if (query.get('type') !== 'draft') return formPage(visit, folder, begun(visit, mail));
  // Notes the id for the sign-in, which saveDraft needs to find the mail it replaces. This happens
  // before the check that the mail exists, and a missing mail_id is noted as an empty string.
  mailboxes.writing.openDraft(signInOf(visit), query.get('mail_id') ?? '');
  return mail ? formPage(visit, folder, begun(visit, mail)) : redirect('/error.php');
}
