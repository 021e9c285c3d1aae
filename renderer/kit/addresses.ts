declare const __ADDRESSES__: { readonly update: string; readonly website: string };

const { update, website } = __ADDRESSES__;

/** Where people get new versions. */
export const downloadPage = `${update}/tovilo/`;

/** The maker's web site. */
export const makerSite = website;

/** The same as people write it. */
export const makerSiteName = new URL(website).host;

export const openInBrowser = (url: string): void => void window.api.openExternal(url);
