import { redirect } from '../html';
import type { Pages } from './visit';

const signsIn = '/Customizing/global/lernzeitkonto/anmelden.php';

/** The link to the Lernzeitkonto: the platform signs people in there, with a pass in the address. */
export const lernzeitkontoLink: Pages = ({ url, base, person, world }) => {
  if (url.pathname === signsIn) return redirect(`https://lernzeitkonto.test/?ticket=${world.passes.give(person)}`);
  const isLink = base === 'illinkresourcehandlergui' && url.searchParams.get('ref_id') === '8575627';
  return isLink ? redirect(signsIn) : undefined;
};
