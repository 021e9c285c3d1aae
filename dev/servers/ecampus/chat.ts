import type { Pages } from './visit';

/** The platform's chat assistant, whose capability is still to come. */
export const chatPages: Pages = ({ url }) =>
  url.pathname.startsWith('/_chatgpt/') ? new Response('Nothing is here yet.', { status: 404 }) : undefined;
