import { rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { BrowserWindow, type Session } from 'electron';
import { logAs } from '../../log';
import { ContentClient } from '../../services/content/contentClient';
import { contentTransport } from '../../services/content/contentTransport';
import { FileContentCache } from '../../services/content/lessons/contentCache';
import { ContentLibrary } from '../../services/content/lessons/contentLibrary';
import { LessonFiles } from '../../services/content/lessons/lessonFiles';
import { FileOriginalViewCache } from '../../services/content/lessons/originalViewCache';
import { OriginalViewLibrary } from '../../services/content/lessons/originalViews';
import type { PersonalFiles } from '../../storage/personalFiles';
import { forgetStoragePath, viewScheme } from '../pages/viewScheme';

interface Options {
  readonly files: Pick<PersonalFiles, 'path' | 'remove'>;
  /** The browser session that asks the content server. */
  readonly browser: () => Session;
  /** The hosts that get the page which forgets, only while it is needed. */
  readonly forgetting: Set<string>;
}

/** Removes the lessons that earlier versions stored, and what their pages wrote in the browser. */
export async function clearLessons({ files, browser, forgetting }: Options): Promise<void> {
  const source = new LessonFiles(new ContentClient({ transport: contentTransport(browser) }));
  const content = 'learning-content';
  const views = 'learning-content/original-views';
  const originalViews = new OriginalViewLibrary({
    source,
    cache: new FileOriginalViewCache(files.path(views), () => files.remove(views)),
    log: logAs('[OriginalView]'),
  });
  const library = new ContentLibrary({
    source,
    cache: new FileContentCache(files.path(content), () => files.remove(content)),
    log: logAs('[Content]'),
  });
  await forgetOriginalViewStorage(originalViews, forgetting);
  await library.clear();
  await originalViews.clear();
}

/**
 * Clears the local storage of each origin, in a frame of a local page: so the lessons were shown, and the browser keeps a
 * frame's storage apart from that of the same address opened by itself.
 */
export async function forgetOriginalViewStorage(
  views: Pick<OriginalViewLibrary, 'storageHosts'>,
  forgetting: Set<string>,
): Promise<void> {
  const hosts = await views.storageHosts();
  if (hosts.length === 0) return;
  const file = path.join(tmpdir(), `tovilo-forget-${process.pid}-${Date.now()}.html`);
  const frames = hosts.map(
    (host) =>
      `<iframe sandbox="allow-scripts allow-same-origin" src="${viewScheme}://${host}${forgetStoragePath}"></iframe>`,
  );
  let window: BrowserWindow | undefined;
  try {
    await writeFile(file, `<!doctype html><meta charset="utf-8">${frames.join('')}`);
    for (const host of hosts) forgetting.add(host);
    window = new BrowserWindow({
      show: false,
      webPreferences: { sandbox: true, contextIsolation: true, nodeIntegration: false },
    });
    await window.loadFile(file);
  } finally {
    window?.destroy();
    forgetting.clear();
    await rm(file, { force: true });
  }
}
