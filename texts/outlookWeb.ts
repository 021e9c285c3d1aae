/*
 * Supplies the bilingual wording for the Outlook website shown inside the app, covering opening,
 * sign-in, loading problems and clearing the session. The texts keep this web session apart from
 * the Graph connection and from zUdirav, because clearing it leaves those two unchanged. Where
 * embedding does not work, they point to the system browser, whose session is separate again.
 */
import type { Texts } from './form';

/**
 * page states that the sign-in status is not checked, so it must not be reworded into a claim that
 * the user is signed in. policy quotes a button label as plain text in each language; renaming
 * that button does not update the quote. clearWarning announces a new Microsoft sign-in the next
 * time, which makes it a text to show before clearing, whereas clearFailed belongs after an
 * attempt that did not complete.
 */
export const outlookWeb = {
  name: ['Outlook Web', 'Outlook Web'],
  actionFailed: [
    'Die Aktion konnte nicht abgeschlossen werden. Bitte versuche es erneut.',
    'The action could not be completed. Please try again.',
  ],
  clearFailed: [
    'Das Löschen der Web-Sitzung wurde nicht abgeschlossen. Bitte versuche es erneut.',
    'Web session cleanup did not complete. Please try again.',
  ],
  lead: ['Das offizielle Microsoft-Postfach, direkt in Tovilo.', 'The official Microsoft mailbox, directly in Tovilo.'],
  access: ['Outlook-Zugriff', 'Outlook access'],
  graph: ['Outlook Graph (optional)', 'Outlook Graph (optional)'],
  start: [
    'Outlook Web öffnen. Die Anmeldung erfolgt direkt bei Microsoft.',
    'Open Outlook Web. Sign in directly with Microsoft.',
  ],
  loading: ['Outlook Web wird geladen …', 'Loading Outlook Web …'],
  authentication: [
    'Microsoft-Anmeldung – melde dich auf der offiziellen Seite an.',
    'Microsoft sign-in – sign in on the official page.',
  ],
  page: [
    'Offizielle Outlook-Webseite. Der Anmeldestatus wird von Tovilo nicht geprüft.',
    'Official Outlook website. Tovilo does not check your sign-in status.',
  ],
  offline: [
    'Du bist offline. Outlook Web benötigt eine Internetverbindung.',
    'You are offline. Outlook Web requires an internet connection.',
  ],
  unavailable: ['Outlook Web konnte nicht geladen werden.', 'Outlook Web could not be loaded.'],
  unsupported: [
    'Diese Anmeldung oder Navigation kann hier nicht eingebettet werden.',
    'This sign-in or navigation cannot be embedded here.',
  ],
  policy: [
    'Anmeldung nicht möglich? Microsoft- oder ZUZ-Richtlinien können die Einbettung einschränken. Nutze dann „Im Browser öffnen“.',
    'Unable to sign in? Microsoft or ZUZ policies may restrict embedding. Use “Open in browser”.',
  ],
  fallback: [
    'Öffne Outlook im Systembrowser und melde dich dort an. Die Browsersitzung ist unabhängig von Tovilo.',
    'Open Outlook in your system browser and sign in there. The browser session is independent of Tovilo.',
  ],
  retry: ['Outlook Web erneut öffnen', 'Open Outlook Web again'],
  clear: ['Web-Sitzung löschen', 'Clear web session'],
  clearWarning: [
    'Die separate Outlook-Web-Sitzung auf diesem Gerät wird geschlossen und gelöscht. Beim nächsten Öffnen musst du dich erneut bei Microsoft anmelden. zUdirav und Outlook Graph bleiben unverändert.',
    'The separate Outlook Web session on this device will be closed and cleared. You will need to sign in with Microsoft again. zUdirav and Outlook Graph remain unchanged.',
  ],
} as const satisfies Texts;
