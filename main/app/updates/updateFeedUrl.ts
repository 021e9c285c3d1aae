/** The address that updates come from, with its last slash, as the build's own file names it. */
export function updateFeedUrl(yaml: string): string {
  const url = /^url: *'?([^\s']+)'? *\r?$/m.exec(yaml)?.[1];
  if (!url || !/^https?:\/\//.test(url)) throw new Error('app-update.yml names no feed url.');
  return url.endsWith('/') ? url : `${url}/`;
}
