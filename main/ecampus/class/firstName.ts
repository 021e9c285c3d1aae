import { AppError } from '../../errors';
import { isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import type { Page } from '../page';

const field = 'form#form_pd input#firstname[name="firstname"], form input#usr_firstname[name="usr_firstname"]';

/** The first name in the person's own profile; null when there is none that one could greet them by. */
export function parseOwnFirstName(page: Page): string | null {
  const [input, ...others] = page.all(field);
  if (!input || others.length > 0) return null;
  const name = (input.attribs['value'] ?? '').normalize('NFC').trim().replace(/\s+/g, ' ');
  return /^[\p{L}\p{M} .’'-]{1,80}$/u.test(name) && /\p{L}/u.test(name) ? name : null;
}

export async function getOwnFirstName(client: IliasClient): Promise<string | null> {
  client.assertAuthenticated();
  const profile = `${client.baseUrl}/ilias.php?baseClass=ilDashboardGUI&cmd=jumpToProfile`;
  const page = await client.fetchIliasPage(profile);
  // It names nobody, which says nothing of the profile.
  if (isErrorPage(page)) {
    throw new AppError('ecampus-unavailable', 'zUdirav sent its error page instead of the profile.');
  }
  return parseOwnFirstName(page);
}
