import { hasRasterSignature, rasterTypes } from '../../../bridge/images';
import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import { hostOf } from '../urls';

const maxBytes = 5 * 1024 * 1024;

/** A picture of an exam's texts as a data address. Only pictures from the platform itself are asked for. */
export async function fetchExamImage(client: IliasClient, address: string): Promise<string> {
  client.assertAuthenticated();
  if (!URL.canParse(address, `${client.baseUrl}/`)) {
    throw new AppError('forbidden', 'Refusing to fetch an image from an address that is none.');
  }
  const url = new URL(address, `${client.baseUrl}/`).href;
  if (!client.isEcampusUrl(url)) {
    throw new AppError('forbidden', `Refusing to fetch image outside zUdirav (${hostOf(url)}).`);
  }
  // A redirect counts as an answer here, so that the client notices when it leads to the sign-in.
  const { status, headers, body } = await client.requestBytes({
    url,
    headers: { Accept: 'image/*' },
    maxRedirects: 0,
    maxBytes,
  });
  if (status >= 300) throw new AppError('ecampus-unavailable', `zUdirav answered with HTTP ${status}.`);

  // In place of a picture that is not for this person, the platform sends another one with status 200.
  if (headers['content-disposition']?.includes('access_denied')) {
    throw new AppError('forbidden', 'zUdirav does not show this image any more.');
  }
  const type = (headers['content-type'] ?? '').split(';', 1)[0]?.trim().toLowerCase() ?? '';
  if (!(rasterTypes as readonly string[]).includes(type)) {
    const received = type || 'an unknown type';
    throw new AppError('unknown', `Expected a PNG, JPEG, GIF or WebP image but received ${received}.`);
  }
  if (body.byteLength > maxBytes || !hasRasterSignature(body, type)) {
    throw new AppError('unknown', 'The image response has invalid raster data.');
  }
  return `data:${type};base64,${Buffer.from(body).toString('base64')}`;
}
