/** The registration of this app at Microsoft, and whose accounts may sign in with it. */
export interface OutlookConfig {
  readonly clientId: string;
  readonly tenant: string;
}

const guid = /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** From the environment; nothing where there is no registration, and then no Outlook mailbox either. */
export function outlookConfig(environment: Readonly<Record<string, string | undefined>>): OutlookConfig | undefined {
  const { TOVILO_OUTLOOK_CLIENT_ID: clientId = '', TOVILO_OUTLOOK_TENANT_ID: tenant = 'organizations' } = environment;
  return guid.test(clientId) && (tenant === 'organizations' || guid.test(tenant)) ? { clientId, tenant } : undefined;
}
