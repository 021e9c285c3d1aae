import { pngOf } from '../../files/png';
import type { World } from '../world';
import { personOf } from './signIn';

const place = '/data/zuz50/mobs/';

/** Some cables: what the drawing shows does not matter. */
const isLine = (x: number, y: number): boolean => (x % 48 < 3 && y > 40) || (y > 36 && y < 44);
const drawing = pngOf(240, 120, (x, y) => (isLine(x, y) ? 0x2c5c92 : 0xffffff));
const stopSign = pngOf(64, 64, (x, y) => (Math.hypot(x - 32, y - 32) < 30 ? 0x999999 : 0xffffff));

/**
 * The pictures in the tests' questions. Who is not signed in, or asks for one of a test that is offline, gets another
 * picture, and nothing but its name tells.
 */
export function examPicture(world: World, request: Request): Response | undefined {
  const { pathname } = new URL(request.url);
  if (!pathname.startsWith(place)) return undefined;
  const name = pathname.slice(place.length).replace(/^thumb\./, '');
  const isOpen = personOf(world, request) !== undefined && world.exams.shows(name);
  return new Response(new Uint8Array(isOpen ? drawing : stopSign), {
    headers: {
      'Content-Type': 'image/png',
      'Content-Disposition': `inline; filename="${isOpen ? name : 'access_denied.png'}"`,
    },
  });
}
