export interface Person {
  /** The platform's numeric id of the account. */
  readonly id: string;
  readonly login: string;
  readonly firstName: string;
  readonly lastName: string;
  /** There is a picture of them on the platform. */
  readonly hasPicture?: boolean;
  /** Others see the login only, when the person wants it so. */
  readonly hidesName?: boolean;
  readonly role: 'trainee' | 'trainer' | 'office';
  /** People without one cannot sign in. */
  password?: string;
}

export const fullName = ({ firstName, lastName }: Person): string => `${firstName} ${lastName}`.trim();

const trainee = (
  id: string,
  login: string,
  firstName: string,
  lastName: string,
  more: Partial<Person> = {},
): Person => ({
  id,
  login,
  firstName,
  lastName,
  role: 'trainee',
  ...more,
});

/** The class "FISI 25-A": system integration, in its second year. */
const fisi: readonly Person[] = [
  trainee('48213', 'azeidler', 'Amira', 'Zeidler', { password: 'Netzplan-25' }),
  trainee('48214', 'tbergmann', 'Tobias', 'Bergmann'),
  trainee('48217', 'mcelik', 'Merve', 'Çelik', { hasPicture: true }),
  trainee('48220', 'ldubois', 'Léon', 'Dubois'),
  trainee('48221', 'fgrosse', 'Friederike', 'Große'),
  trainee('48225', 'ahartwig', 'Anton', 'Hartwig', { hidesName: true }),
  trainee('48226', 'ikowalski', 'Igor', 'Kowalski'),
  trainee('48230', 'smueller', 'Sophie', 'Müller'),
  trainee('48231', 'pnguyen', 'Phuong', 'Nguyen'),
  trainee('48238', 'drichter', 'Daniel', 'Richter'),
  trainee('48240', 'yschaefer', 'Yannick', 'Schäfer'),
  trainee('48244', 'evogt', 'Elif', 'Vogt'),
];

/** The class "FIAE 25-B": application development. */
const fiae: readonly Person[] = [
  trainee('49102', 'joezdemir', 'Jonas', 'Özdemir', { password: 'Klassendiagramm-25' }),
  trainee('49103', 'cbauer', 'Carla', 'Bauer'),
  trainee('49107', 'hfischer', 'Hannes', 'Fischer'),
  trainee('49110', 'rjansen', 'Rieke', 'Jansen'),
  trainee('49114', 'omeyer', 'Oskar', 'Meyer-Lüdenscheidt'),
  trainee('49115', 'lwolff', 'Lina', 'Wolff'),
];

const staff: readonly Person[] = [
  { id: '1204', login: 'kbrandt', firstName: 'Katrin', lastName: 'Brandt', role: 'trainer' },
  { id: '1217', login: 'dneumann', firstName: 'Dirk', lastName: 'Neumann', role: 'trainer' },
  { id: '1230', login: 'shoffmann', firstName: 'Svenja', lastName: 'Hoffmann', role: 'trainer' },
  { id: '902', login: 'kursbetreuung', firstName: 'Kursbetreuung', lastName: '', role: 'office' },
  { id: '903', login: 'pruefungsbuero', firstName: 'Prüfungsbüro', lastName: '', role: 'office' },
  { id: '904', login: 'technikhilfe', firstName: 'Technik-Hilfe', lastName: '', role: 'office' },
];

export class People {
  readonly classes = { fisi: fisi.map((one) => ({ ...one })), fiae: fiae.map((one) => ({ ...one })) };
  readonly all: readonly Person[] = [...this.classes.fisi, ...this.classes.fiae, ...staff.map((one) => ({ ...one }))];

  /** Those who can sign in; the first one is the account that tests and pictures use unless they say otherwise. */
  get accounts(): readonly Person[] {
    return this.all.filter(({ password }) => password !== undefined);
  }

  /** Whose login and password these are; the mail address of the ZUZ account does as well. */
  signingIn(login: string, password: string): Person | undefined {
    const name = login
      .trim()
      .toLowerCase()
      .replace(/@zuz\.test$/, '');
    return this.accounts.find((one) => one.login === name && one.password === password);
  }

  named(login: string): Person {
    const found = this.all.find((one) => one.login === login);
    if (!found) throw new Error(`Nobody is called ${login}.`);
    return found;
  }
}
