/*
 * Puts one course holding all of filesToRead into the served world and steers the running app to
 * the preview of one of them. Each exported place pairs a name with a function that does this for
 * one file. The full preview is reached through the small one, and both finish only once nothing
 * in the visible area is marked busy.
 */
import { filesToRead } from '../files/toRead';
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const course = 'Zum Lesen';

/** Chooses a file in a course that holds every kind, and waits for its small preview. */
const small =
  (name: string): GoTo =>
  async (running) => {
    const { page, servers } = running;
    const { people, repository } = servers.world;
    repository.add({
      kind: 'crs',
      title: course,
      members: [people.named('azeidler')],
      inside: filesToRead.map((file) => ({ kind: 'file', title: file.name, file })),
    });
    await chooseArea(running, 'courses');
    // Both the course and the file are options, and the file can be picked only after its course,
    // so the order of this array matters.
    for (const title of [course, name]) await page.getByRole('option', { name: title }).click();
    await page.getByRole('button', { name: /^(Vorschau laden|Load preview)$/ }).click();
    await drawn(running);
  };

const full =
  (name: string): GoTo =>
  async (running) => {
    await small(name)(running);
    await running.page.locator(`[data-preview-for]`).click();
    await running.page.getByRole('heading', { level: 1, name }).waitFor();
    // The wait inside small ended before this view was opened, so it has to be repeated here.
    await drawn(running);
  };

/** Nothing in the area is still being prepared. */
const drawn = ({ page }: RunningApp): Promise<unknown> =>
  page.waitForFunction(() => !document.querySelector('.view:not([hidden]) main [aria-busy="true"]'));

export const places: Places = {
  'preview-paper': small('Netzwerktechnik.pdf'),
  'preview-paper-word': small('Laborbericht.docx'),
  'preview-paper-refused': small('Foto.jpg'),
  'preview-pdf': full('Netzwerktechnik.pdf'),
  'preview-locked': full('Klausur.pdf'),
  'preview-word': full('Laborbericht.docx'),
  'preview-text': full('Öffnungszeiten.txt'),
  'preview-markdown': full('Anleitung.md'),
  'preview-picture': full('Netzplan.png'),
};
