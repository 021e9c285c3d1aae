/*
 * Labels and notices for acting on mail: marking, moving, deleting, forwarding, composing and
 * editing a copy of a draft.
 */
import type { Texts } from './form';

/**
 * trash and delete must not be swapped: restore is the way back from a move, while delete is final
 * and comes with its own warning. Several notes describe limits of the actions, for example that
 * forwarding and draft copies leave attachments out and that saving a copy adds a new draft. Such
 * a note turns false when its action changes, so both have to change together.
 */
export const mailManage = {
  username: ['zUdirav-Nutzername', 'zUdirav username'],
  unread: ['Als ungelesen markieren', 'Mark as unread'],
  trash: ['In den Papierkorb', 'Move to trash'],
  restore: ['Wiederherstellen', 'Restore'],
  delete: ['Endgültig löschen', 'Delete permanently'],
  deleteWarning: [
    'Diese Nachricht wird unwiderruflich gelöscht. Sie kann anschließend nicht wiederhergestellt werden.',
    'This message will be deleted permanently and cannot be restored.',
  ],
  attachments: ['Anhänge speichern', 'Save attachments'],
  editCopy: ['Kopie bearbeiten', 'Edit a copy'],
  draftCopy: [
    'Du bearbeitest eine Kopie. Speichern legt einen neuen Entwurf an; der ursprüngliche Entwurf bleibt erhalten. Bitte Empfänger als zUdirav-Nutzernamen prüfen.',
    'You are editing a copy. Saving creates a new draft; the original stays unchanged. Check recipients as zUdirav usernames.',
  ],
  draftFiles: ['Die Anhänge des Entwurfs werden nicht übernommen.', 'The draft’s attachments are not included.'],
  forward: ['Weiterleiten', 'Forward'],
  forwardNote: [
    'Weiterleitung als Klartext. Anhänge werden nicht übernommen.',
    'Plain text forwarding. Attachments are not included.',
  ],
  composeNote: [
    'zUdirav versendet Klartext an Nutzernamen. Anhänge hinzufügen wird von diesem Client noch nicht unterstützt.',
    'zUdirav sends plain text to usernames. Adding attachments is not yet supported by this client.',
  ],
  saving: ['Mail-Aktion wird ausgeführt …', 'Updating mail …'],
  moved: ['Nachricht verschoben', 'Message moved'],
  undo: ['Rückgängig', 'Undo'],
  back: ['Zur Nachrichtenliste', 'Back to message list'],
} as const satisfies Texts;
