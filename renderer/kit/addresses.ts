declare const __ADDRESSES__: {
  readonly update: string;
  readonly website: string;
  readonly outlook: { readonly account: string };
};

const { update, website, outlook } = __ADDRESSES__;

/** Where somebody sees their Microsoft account. */
export const microsoftAccountPage = outlook.account;

/** Where people get new versions. */
export const downloadPage = `${update}/tovilo/`;

/** The maker's web site. */
export const makerSite = website;

/** The same as people write it. */
export const makerSiteName = new URL(website).host;

export const openInBrowser = (url: string): void => void window.api.openExternal(url);
