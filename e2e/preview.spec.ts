import { deleted, inserted, paragraph, table, text, wordOf } from '../dev/files/word';
import { zipOf } from '../dev/files/zip';
import { expect, test } from './app';

const word = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

test('the built app reads Word files in a thread of its own, and outlives those that are none', async ({
  signedIn,
}) => {
  const { page, servers } = signedIn;
  const { repository } = servers.world;
  const folder = repository.titled('VLAN und Routing').refId;
  const put = (title: string, data: Uint8Array): string =>
    repository.add({ kind: 'file', title, file: { name: title, mediaType: word, data } }, folder).refId;
  const ids = [
    put('Bombe.docx', zipOf([{ name: 'word/document.xml', data: new Uint8Array(17 * 1024 * 1024) }])),
    put('Archiv.docx', zipOf([{ name: 'Bild.png', data: 'x' }])),
    put('Bericht.docx', wordOf(paragraph(deleted('alt') + inserted(text('neu'))) + table([['Zeile']]))),
  ];

  const previews = await page.evaluate(
    async ([container, files]) => {
      await window.api.getContents(container);
      const session = await window.api.getSession();
      const generation = session.ok ? session.data.generation : -1;
      return Promise.all(files.map((id) => window.api.previewMaterial(id, `operation-${id}`, generation)));
    },
    [folder, ids] as const,
  );
  expect(previews).toMatchObject([
    { ok: true, data: { kind: 'unsupported', reason: 'too-large' } },
    { ok: true, data: { kind: 'unsupported', reason: 'malformed' } },
    { ok: true, data: { kind: 'docx', html: '<p>neu</p><table><tr><td><p>Zeile</p></td></tr></table>' } },
  ]);
});
