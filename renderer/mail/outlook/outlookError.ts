import type { IpcFailure } from '../../../bridge';
import { errorText } from '../../kit/texts/errorText';

const ofThisWindow: readonly IpcFailure['code'][] = ['session-expired', 'session-changed', 'unknown'];

/** What went wrong in the Outlook mailbox, which says it itself; the platform's sign-in has the window's words. */
export const outlookError = ({ code, error }: IpcFailure): string =>
  ofThisWindow.includes(code) ? errorText({ code }) : error;
