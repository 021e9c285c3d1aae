import type { MailDetail, MailSummary } from '../../../bridge/mail';

/** Mails that name nobody come from the platform itself. */
export const senderName = ({ sender }: Pick<MailSummary | MailDetail, 'sender'>): string => sender || 'zUdirav';
