/** The platform client of one sign-in. */
export class IliasClient {
  constructor(readonly baseUrl: string) {}
}
