/** Whether mail can be written to a login. */
export const isMailLogin = (login: string): boolean => /^[A-Za-z0-9_.+*@!$%~-]+$/.test(login);
