import type { DevToolsSession } from '../chromium/devtools';

/** Where the files of a list lie that the page has left under a name; only the browser knows. */
export async function filePaths(page: DevToolsSession, name: string, contextId: number): Promise<string[]> {
  const expression = `globalThis[${JSON.stringify(name)}]`;
  const { result: list } = await page.send('Runtime.evaluate', { expression, contextId });
  const { result: files } = await page.send('Runtime.getProperties', {
    objectId: list.objectId ?? '',
    ownProperties: true,
  });
  const ids = files.filter((file) => /^\d+$/.test(file.name)).map((file) => file.value?.objectId ?? '');
  return Promise.all(ids.map(async (objectId) => (await page.send('DOM.getFileInfo', { objectId })).path));
}
