import type { MailSettings, MailSettingsChanges } from '../../../bridge/mail';

export const longestSignature = 4000;

/** The platform counts every line break as two characters. */
export const signatureLength = (signature: string): number => Array.from(signature.replace(/\r\n?|\n/g, '\r\n')).length;

export const isTooLong = (signature: string): boolean => signatureLength(signature) > longestSignature;

/** Of what somebody has touched, that which is no longer as it was. */
export function changesOf(settings: MailSettings, edits: MailSettingsChanges): MailSettingsChanges {
  const { incomingType, linebreak, signature } = edits;
  return {
    ...(incomingType !== undefined && incomingType !== settings.incomingType && { incomingType }),
    ...(linebreak !== undefined && linebreak !== settings.linebreak && { linebreak }),
    ...(signature !== undefined && signature !== settings.signature && { signature }),
  };
}
