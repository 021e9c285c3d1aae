import type { Cookies } from 'electron';

/** No server answers here: the address only gives the notes a place among the cookies. */
const place = 'https://notes.tovilo.invalid/';
/** No browser keeps a cookie for longer. */
const keptSeconds = 400 * 24 * 60 * 60;

export type NoteName = 'owner' | 'outlook-web-owner' | 'lernzeitkonto-hosts';

type Store = Pick<Cookies, 'get' | 'set' | 'remove' | 'flushStore'>;

/** Small notes about a sign-in, kept as cookies beside it: whatever wipes the sign-in takes them along. */
export class NoteCookies {
  constructor(private readonly cookies: () => Store) {}

  async readNote(name: NoteName): Promise<string | null> {
    const [note] = await this.cookies().get({ url: place, name });
    return note?.value || null;
  }

  async writeNote(name: NoteName, value: string): Promise<void> {
    const expirationDate = Math.floor(Date.now() / 1000) + keptSeconds;
    const limits = { secure: true, httpOnly: true, sameSite: 'strict', expirationDate } as const;
    await this.cookies().set({ url: place, name, value, ...limits });
    await this.cookies().flushStore();
  }

  async removeNote(name: NoteName): Promise<void> {
    await this.cookies().remove(place, name);
    await this.cookies().flushStore();
  }
}
