import { html, type Html } from '../html';

interface Form {
  readonly title: string;
  readonly heading: string;
  /** Where the way goes on after signing in. */
  readonly back: string;
  /** The account that signed in here last. */
  readonly account?: string | undefined;
  readonly message?: string | undefined;
}

/** A site's own page to sign in with the ZUZ account. */
export const accountForm = ({ title, heading, back, account = '', message }: Form): Html =>
  html`<!DOCTYPE html>
    <html lang="de">
      <head>
        <meta charset="utf-8" />
        <title>${title}</title>
      </head>
      <body style="max-width: 28rem; margin: 3rem auto; background: #fff; color: #222; font: 16px system-ui">
        <h1>${heading}</h1>
        ${message !== undefined && html`<p role="alert">${message}</p>`}
        <form method="post">
          <input type="hidden" name="back" value="${back}" />
          <p>
            <label>Konto <input name="account" value="${account}" autofocus /></label>
          </p>
          <p>
            <label>Passwort <input name="password" type="password" /></label>
          </p>
          <button>Anmelden</button>
        </form>
      </body>
    </html>`;
