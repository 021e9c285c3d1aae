import type { Site } from '../sites';

/** The weather service: the newest observation near a place. */
export const weather: Site = (request, { weather: now }) => {
  const { pathname, search, searchParams } = new URL(request.url);
  if (pathname !== '/current_weather') return Response.json({ detail: 'Not Found' }, { status: 404 });
  now.asked.push({ query: search, cookie: request.headers.get('cookie') });
  const [lat, lon] = ['lat', 'lon'].map((name) => Number(searchParams.get(name)));
  const timestamp = new Date(Date.now() - now.ageMinutes * 60_000).toISOString();
  return Response.json(
    {
      weather: { source_id: 1, timestamp, ...now.values, fallback_source_ids: {} },
      sources: [{ id: 1, observation_type: 'synop', lat, lon, distance: 4012 }],
    },
    { headers: { 'Set-Cookie': 'visitor=1; Path=/; Max-Age=86400' } },
  );
};
