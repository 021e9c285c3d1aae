import { app, type DownloadItem } from 'electron';

/**
 * Follows what people download in sites and in windows of the platform: no request of the window waits for it, and the
 * end of the app would cut it short. Answers how to ask whether something is on its way.
 */
export function followBrowserDownloads(): () => boolean {
  const running = new Set<DownloadItem>();
  app.on('session-created', (browser) => {
    browser.on('will-download', (event, item) => {
      running.add(item);
      item.on('updated', (_event, state) => {
        // Nobody resumes it, so it must not hold anything up for good.
        if (state === 'interrupted') running.delete(item);
        else running.add(item);
      });
      item.once('done', () => running.delete(item));
      setImmediate(() => {
        if (event.defaultPrevented) running.delete(item);
      });
    });
  });
  return () => running.size > 0;
}
