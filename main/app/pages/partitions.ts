/** The browser sessions beside the window's own; those that begin with "persist:" survive a restart. */
export const partitions = {
  ecampus: 'persist:ecampus-login',
  outlookWeb: 'persist:outlook-web',
  techChat: 'tovilo-techchat',
  planVeil: 'plan-veil',
  presence: 'presence',
  content: 'learning-content',
  weather: 'daily-weather',
  outlookMail: 'outlook-mail',
  outlookChanges: 'outlook-changes',
} as const;

/** Platform pages and the platform client name the same browser. */
export const browserUserAgent = (chromeVersion: string): string =>
  `Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/${chromeVersion} Safari/537.36`;
