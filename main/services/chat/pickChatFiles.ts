/*
 * Turns the chat's accepted extensions and its choice of one or several files into options for the
 * system's dialog, and hands back the chosen paths.
 */
import type { WebContents } from 'electron';
import type { ZuzChatAttachments } from '../../../bridge/chat';
import type { MainTexts } from '../../texts';
import { chooseFiles } from '../chooseFiles';

/** Lets the person choose files that the chat takes; nothing when they choose none. */
export async function pickChatFiles(
  page: WebContents,
  { acceptedExtensions, multiple }: ZuzChatAttachments,
  t: MainTexts['t'],
): Promise<readonly string[] | undefined> {
  const chosen = await chooseFiles(page, {
    title: t('system.chatFilesDialogTitle'),
    filters: [{ name: t('system.chatFilesDialogFilter'), extensions: [...acceptedExtensions] }],
    properties: ['openFile', 'dontAddToRecent', ...(multiple ? (['multiSelections'] as const) : [])],
  });
  // A closed dialog arrives here as an empty array, so callers test for undefined and not for
  // length.
  return chosen.length === 0 ? undefined : chosen;
}
