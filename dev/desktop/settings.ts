/** What a start can choose; the app itself knows none of it. */
export const settings = {
  /** Real windows, for a person or for pictures of them; needs a display. */
  windows: process.env['TOVILO_WINDOWS'] === '1',
  /** What `app.isPackaged` says. */
  packaged: process.env['TOVILO_PACKAGED'] === '1',
  /** Whether the system can keep secrets. */
  secrets: process.env['TOVILO_SECRETS'] !== '0',
};
