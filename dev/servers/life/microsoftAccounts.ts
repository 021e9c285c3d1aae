import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { fullName, type Person } from './people';

export interface MicrosoftAccount {
  readonly id: string;
  readonly name: string;
  readonly address: string;
  /** Guests, and whoever has no licence, can sign in all the same. */
  readonly hasMailbox: boolean;
}

/** What somebody was shown, and has to show when the code becomes tokens. */
interface Code {
  readonly account: MicrosoftAccount;
  readonly redirect: string;
  readonly challenge: string;
}

/** What a renewal gets in place of new tokens. */
type Refusal = 'consent_required' | 'bad_token' | 'expired';

export const applicationId = '0b7c3c7e-5b1a-4f0e-9d2e-7a4b1c9f2e61';
export const directoryId = '3f6c2a10-8d54-4b9e-a0c7-52e1d9b87f34';

const anHourMs = 3_600_000;
/** Clocks differ: a token is still taken for a while after its time. */
const stillTakenMs = 300_000;

/** Who has an account at Microsoft, and the tokens that apps were given. */
export class MicrosoftAccounts {
  readonly all: MicrosoftAccount[] = [];
  /** What becomes of a wish for access: an administrator's approval that is missing looks as a refusal does. */
  consent: 'given' | 'refused' = 'given';
  renewals: 'given' | Refusal = 'given';
  /** Tokens that are about to end are renewed before the next request. */
  tokensLastMs = anHourMs;
  readonly #codes = new Map<string, Code>();
  readonly #tokens = new Map<string, { readonly account: MicrosoftAccount; readonly until: number }>();
  readonly #renewing = new Map<string, MicrosoftAccount>();

  open(person: Person, address: string, hasMailbox = true): MicrosoftAccount {
    const account = { id: randomUUID(), name: fullName(person), address, hasMailbox };
    this.all.push(account);
    return account;
  }

  at(address: string): MicrosoftAccount {
    const found = this.all.find((account) => account.address === address);
    if (!found) throw new Error(`Nobody has the Microsoft account ${address}.`);
    return found;
  }

  giveCode(code: Code): string {
    const name = randomBytes(24).toString('base64url');
    this.#codes.set(name, code);
    return name;
  }

  /** A code counts once, for whoever asked for it. */
  useCode(name: string, redirect: string, verifier: string): MicrosoftAccount | undefined {
    const code = this.#codes.get(name);
    this.#codes.delete(name);
    const challenge = createHash('sha256').update(verifier).digest('base64url');
    return code?.redirect === redirect && code.challenge === challenge ? code.account : undefined;
  }

  /** Each renewal brings the next token for renewing. */
  useRenewal(token: string): MicrosoftAccount | undefined {
    return this.#renewing.get(token);
  }

  giveTokens(account: MicrosoftAccount): { readonly access: string; readonly renewal: string } {
    const [access, renewal] = [randomBytes(30).toString('base64url'), randomBytes(30).toString('base64url')];
    this.#tokens.set(access, { account, until: Date.now() + this.tokensLastMs + stillTakenMs });
    this.#renewing.set(renewal, account);
    return { access, renewal };
  }

  accountOf(token: string | undefined): MicrosoftAccount | undefined {
    const known = this.#tokens.get(token ?? '');
    return known && known.until > Date.now() ? known.account : undefined;
  }

  /** Mail is refused to every token that was given so far, as after a change of the school's rules. */
  endTokens(): void {
    this.#tokens.clear();
  }
}
