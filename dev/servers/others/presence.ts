import type { Site } from '../sites';

/** The maker's presence service: it counts the sessions that it hears from. */
export const presence: Site = async (request, { presence: counted }) => {
  if (request.method !== 'POST' || new URL(request.url).pathname !== '/heartbeat') {
    return new Response('Nothing is here.', { status: 404 });
  }
  const { session } = (await request.json()) as { readonly session: string };
  counted.sessions.add(session);
  return Response.json({ online: counted.others + counted.sessions.size });
};
