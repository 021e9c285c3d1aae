import { expect, test } from 'vitest';
import { pdfDownloadLink, repositoryLink } from './repositoryLink';

const origin = 'https://platform.test';

test.each([
  ['/goto.php?target=fold_12&client_id=zuz50', 'folder'],
  ['/goto.php?target=crs_12&lang=de', 'folder'],
  ['/goto.php?target=file_12_download&client_id=zuz50', 'file'],
  ['/ilias.php?baseClass=ilRepositoryGUI&ref_id=12&cmd=view', 'folder'],
  ['/ilias.php?ref_id=12&cmd=Render&cmdClass=ilrepositorygui&cmdNode=x', 'folder'],
  ['/ilias.php?ref_id=12&cmd=sendfile&cmdClass=ilobjfilegui', 'file'],
  ['/goto.php?target=file_12', 'neither'],
  ['/goto.php?target=fold_123', 'neither'],
  ['/goto.php?target=fold_12&cmd=delete', 'neither'],
  ['/goto.php?target=fold_13&target=fold_12', 'neither'],
  ['/ilias.php?ref_id=12&cmd=edit', 'neither'],
  ['/ilias.php?ref_id=12&cmd=sendfile&next=1', 'neither'],
  ['/ilias.php?ref_id=12&cmd=view&cmdClass=ilobjfoldergui', 'neither'],
  ['/ilias.php?ref_id=12&cmd=view#top', 'neither'],
  ['/download.php?ref_id=12&cmd=sendfile', 'neither'],
])('%s leads to a %s', (path, expected) => {
  const kindOf = (link: string) => {
    if (repositoryLink(link, origin, '12')) return 'folder';
    return pdfDownloadLink(link, origin, '12') ? 'file' : 'neither';
  };
  expect(kindOf(origin + path)).toBe(expected);
  for (const foreign of ['http://platform.test', 'https://me:secret@platform.test', 'https://other.test', 'platform']) {
    expect(kindOf(foreign + path)).toBe('neither');
  }
});
