/*
 * Gets a PDF from this computer: one function turns a file dialog into a path, the other turns a
 * path into a cleaned name and the bytes. The reader limits the size and reports its failures as
 * an `AppError`.
 */
import { readFile, stat } from 'node:fs/promises';
import path from 'node:path';
import type { WebContents } from 'electron';
import { AppError } from '../../errors';
import type { MainTexts } from '../../texts';
import { chooseFiles } from '../chooseFiles';
import { largestPdf, tooLarge } from './schedulePdf';

/** Lets the person choose a PDF of this computer; undefined when they chose none. */
export async function pickSchedulePdf(
  asking: WebContents,
  { folder, texts }: { readonly folder: string; readonly texts: Pick<MainTexts, 't'> },
): Promise<string | undefined> {
  const chosen = await chooseFiles(asking, {
    title: texts.t('system.scheduleDialogTitle'),
    defaultPath: folder,
    filters: [{ name: texts.t('system.scheduleDialogFilter'), extensions: ['pdf'] }],
    properties: ['openFile', 'dontAddToRecent'],
  });
  // Anything but exactly one path counts as no choice.
  return chosen.length === 1 ? chosen[0] : undefined;
}

export interface LocalPdf {
  readonly name: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

export async function readLocalPdf(place: string): Promise<LocalPdf> {
  try {
    // Asks for the size first, so a huge file is not loaded into memory; exactly `largestPdf`
    // bytes still pass.
    if ((await stat(place)).size > largestPdf) throw tooLarge();
    // Without control characters and with at most 240 characters, the name meets `isFileName` in
    // readPlan.ts.
    const name = path
      .basename(place)
      .replace(/\p{Cc}/gu, '')
      .slice(0, 240);
    return { name, bytes: await readFile(place) };
  } catch (failure) {
    if (failure instanceof AppError) throw failure;
    // The system's own words name the person's folders.
    throw new AppError('invalid-input', 'The selected PDF could not be read.', { cause: failure });
  }
}
