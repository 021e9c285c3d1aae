/*
 * Shows a person's mail settings as a form and takes the changed ones back. Both directions work
 * on the object that settingsOf returns: the form reads it, and saving writes into it. A save then
 * leaves a word for the sign-in and redirects to the form, which is built anew from what was
 * stored. Switches on the writing state can refuse the whole page, lock the choice for incoming
 * mail, or make one field keep its old value.
 */
import { fieldOf, Html, html, redirect } from '../../html';
import type { MailSettings } from '../../life/mailWriting';
import { asStored } from '../../life/storedText';
import type { Visit } from '../visit';
import { signInOf } from './addresses';
import { mailPage } from './frame';

/**
 * The strings "50" to "80", 31 in all. They are strings because the form compares them strictly
 * with the stored linebreak; a number would never be marked as selected.
 */
const lengths = Array.from({ length: 31 }, (_, at) => String(50 + at));

/**
 * The result has no leading slash, so save puts one in front for its redirect.
 */
const address = ({ world: { controls } }: Visit, more: Readonly<Record<string, string>>): string =>
  controls.address(['ilMailGUI', 'ilMailOptionsGUI'], more);

function form(visit: Visit): Html {
  const { signIns, mailboxes } = visit.world;
  const { incoming, linebreak, signature, notification } = mailboxes.writing.settingsOf(visit.person);
  const rtoken = signIns.tokenOf(visit.person);
  // A locked choice is disabled in all three buttons. Browsers do not send disabled inputs, so
  // such a post has no incoming_type, which save has to allow for.
  const choice = (value: string, title: string, info?: string): Html => {
    const state = `${value === incoming ? 'checked="checked"' : ''} ${mailboxes.writing.incomingLocked ? 'disabled="disabled"' : ''}`;
    return html`<div class="radio">
      <label class="radio-inline">${radio(value, state)}${title}</label>
      ${info !== undefined && html`<div class="help-block">${info}</div>`}
    </div>`;
  };
  const own = `${visit.person.login}@example.org`;
  return html`<form
    id="form_"
    class="form-horizontal preventDoubleSubmission"
    action="${address(visit, { cmd: 'post', fallbackCmd: 'saveOptions', rtoken })}"
    method="post"
  >
    <h2 class="ilHeader">Mail-Einstellungen</h2>
    <input class="btn btn-default btn-sm" type="SUBMIT" name="cmd[saveOptions]" value="Speichern" />
    <div id="il_prop_cont_incoming_type" class="form-group">
      <label class="col-sm-3 control-label">Maileingang</label>
      <div id="incoming_type">
        ${choice('0', 'Lokal empfangen')} ${choice('1', 'An eingetragene E-Mail-Adresse weiterleiten', own)}
        ${choice('2', 'Lokal und Weiterleitung an E-Mail', own)}
      </div>
    </div>
    <select id="linebreak" class="form-control" name="linebreak">
      ${lengths.map((length) =>
        length === linebreak
          ? html`<option value="${length}" selected="selected">${length}</option>`
          : html`<option value="${length}">${length}</option>`,
      )}
    </select>
    <textarea id="signature" class="form-control noRTEditor" name="signature">${signature}</textarea>
    ${
      notification
        ? html`<input type="checkbox" name="cronjob_notification" value="1" checked="checked" />`
        : html`<input type="checkbox" name="cronjob_notification" value="1" />`
    }
    <input class="btn btn-default btn-sm" type="submit" name="cmd[saveOptions]" value="Speichern" />
  </form>`;
}

/**
 * Built as raw Html because state holds whole attributes, not the value of one. It may stand below
 * form, since form runs only once the module has been loaded.
 */
const radio = (value: string, state: string): Html =>
  new Html(`<input id="incoming_type_${value}" type="radio" name="incoming_type" value="${value}" ${state} />`);

async function save(visit: Visit): Promise<Response> {
  const { writing } = visit.world.mailboxes;
  const posted = await visit.request.formData();
  const settings = writing.settingsOf(visit.person);
  const incoming = fieldOf(posted, 'incoming_type');
  // A missing or unknown incoming_type counts as '0', local delivery. A browser sends a checkbox
  // only when it is ticked, so the mere presence of cronjob_notification means yes.
  const saved: MailSettings = {
    incoming: incoming === '1' || incoming === '2' ? incoming : '0',
    linebreak: fieldOf(posted, 'linebreak'),
    signature: asStored(fieldOf(posted, 'signature')),
    notification: posted.has('cronjob_notification'),
  };
  // Without this, a post from the locked form would set the choice to '0', because its disabled
  // buttons send nothing.
  if (writing.incomingLocked) saved.incoming = settings.incoming;
  // Later sources win, so the field named by loses gets its old value back over the posted one.
  // That value is read while the arguments are built, before assign changes settings. With no such
  // field the last argument adds nothing.
  Object.assign(settings, saved, writing.loses && { [writing.loses]: settings[writing.loses] });
  writing.say(signInOf(visit), { kind: 'success', text: 'Die Einstellungen wurden gespeichert' });
  return redirect(`/${address(visit, { cmd: 'showOptions' })}`);
}

/** Where somebody's mails go, and how they look. */
export function settingsPages(visit: Visit): Response | Promise<Response> {
  // Stands before the check for a post, so that neither showing nor saving works where there are
  // no settings.
  if (visit.world.mailboxes.writing.withoutSettings) return redirect('/error.php');
  if (visit.command === 'post') return save(visit);
  return mailPage(visit, { tab: 'options', center: form(visit) });
}
