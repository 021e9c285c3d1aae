import { setTimeout as wait } from 'node:timers/promises';
import type { Rectangle } from 'electron';
import type { DevToolsSession, Protocol } from '../chromium/devtools';
import { NativeImage } from '../system/nativeImage';

const mostTries = 10;
const pause = 50;

/** The browser takes no picture while the page is changing its size. */
async function take(page: DevToolsSession, options: Protocol.Page.captureScreenshotParameters): Promise<Buffer> {
  for (let tries = 1; ; tries++) {
    try {
      return Buffer.from((await page.send('Page.captureScreenshot', options)).data, 'base64');
    } catch (error) {
      if (tries === mostTries) throw error;
      await wait(pause);
    }
  }
}

/** A picture of the page in both formats, since the app asks for either later, without waiting. */
export async function capturePage(page: DevToolsSession, rect: Rectangle | undefined): Promise<NativeImage> {
  const clip = rect ? { clip: { ...rect, scale: 1 } } : {};
  const png = await take(page, { format: 'png', ...clip });
  const jpeg = await take(page, { format: 'jpeg', quality: 90, ...clip });
  return new NativeImage(png, jpeg);
}
