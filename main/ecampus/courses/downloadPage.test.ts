/*
 * Checks parseFolderListing on one page that mixes listed objects, links in running text and a
 * table left unclosed. The expected result fixes the order too: listed objects come first, then
 * the links found elsewhere.
 */
import { expect, test } from 'vitest';
import { readPage } from '../page';
import { parseFolderListing, type FolderListing } from './downloadPage';

const origin = 'https://zudirav.test';
const read = async (html: string): Promise<FolderListing> => parseFolderListing(await readPage(html), origin);

/**
 * The list id and the id in the title's link are set separately, so that a case can make them
 * disagree.
 */
const item = (icon: string, listId: string, content: string): string =>
  `<div class="il-item" data-list-item-id="lg_div_${listId}_pref_1"><img class="icon" src="icon_${icon}.svg" alt="">${content}</div>`;
const title = (href: string, text: string): string => `<div class="il-item-title"><a href="${href}">${text}</a></div>`;

test('finds the files and the folders of a folder, each once', async () => {
  // Folder 6 is dropped because its link says 7, folder 8 because its title is no link, and test
  // 11 because it holds no file. The second link to file 9 adds nothing.
  const listing = await read(`
    <h1 class="ilHeader"><a id="il_mhead_t_focus">Woche 1</a></h1>
    ${item('fold', '5', title('?ref_id=5&cmd=view', 'Übungen'))}
    ${item('fold', '6', title('?ref_id=7', 'Zwei Ids'))}
    ${item('fold', '8', '<div class="il-item-title">Noch gesperrt</div>')}
    ${item('file', '9', title('goto.php?target=file_9_download', 'Skript.pdf'))}
    ${item('file', '10', title('x.html', 'Plan'))}
    ${item('tst', '11', title('?ref_id=11', 'Test'))}
    <p>Siehe <a href="goto.php?target=file_9_download">Skript</a></p>
    <table><tr><td><h4>Formelblatt</h4><td><a href="goto.php/file/12">Herunterladen</a></table>
    <a href="?cmd=sendfile">Download</a>`);
  // Plan's own link x.html gives no file, so its address is built from list id 10. Link 12 says
  // just "Herunterladen" and takes its title from the table row.
  expect(listing).toEqual({
    title: 'Woche 1',
    subfolders: [
      {
        url: `${origin}/ilias.php?baseClass=ilRepositoryGUI&ref_id=5&cmd=view`,
        title: 'Übungen',
        refId: '5',
        type: 'fold',
      },
    ],
    files: [
      { url: `${origin}/goto.php?target=file_9_download`, title: 'Skript.pdf', refId: '9', filename: 'Skript.pdf' },
      { url: `${origin}/ilias.php?baseClass=ilRepositoryGUI&cmd=sendfile&ref_id=10`, title: 'Plan', refId: '10' },
      {
        url: `${origin}/ilias.php?baseClass=ilRepositoryGUI&cmd=sendfile&ref_id=12`,
        title: 'Formelblatt',
        refId: '12',
      },
      { url: `${origin}/?cmd=sendfile`, title: 'Download' },
    ],
  });
});
