import { html } from '../html';
import { notice } from './exams';
import { framed } from './frame';
import { signInOf } from './mail/addresses';
import type { Pages } from './visit';

/** Where every exception ends, a closed object's as well: one text for all, beside what the platform still had to say. */
export const errorPage: Pages = (visit) => {
  if (visit.url.pathname !== '/error.php') return undefined;
  const text = html`Entschuldigung, es ist ein Fehler aufgetreten. Eine Logdatei wurde erzeugt, die über den Error Code
  '4f2a_1183' identifiziert werden kann.`;
  const words = visit.world.mailboxes.writing.takeWords(signInOf(visit));
  return framed(visit, {
    title: '',
    above: html`${notice('danger', text)} ${words && notice(words.kind, html`${words.text}`)}`,
    center: html`<p><a class="btn btn-default" href="ilias.php?baseClass=ilRepositoryGUI">Zurück zum Magazin</a></p>`,
  });
};
