interface DevelopmentKey {
  readonly id: string;
  /** The raw Ed25519 public key in Base64, as the app carries it. */
  readonly publicKey: string;
  /** PKCS #8 in Base64. It signs for the local servers alone: no build for people trusts these keys. */
  readonly privateKey: string;
}

export const developmentKeys: readonly [DevelopmentKey, DevelopmentKey] = [
  {
    id: 'primary-2026-10',
    publicKey: 'EIw2Vw7Y27N/fCJ7sSFowBZIx88eCol99X+kAKv5sG4=',
    privateKey: 'MC4CAQAwBQYDK2VwBCIEIALOw0CUQODsNpyzdZTrjaGXteMWc3i2+9n5SOwd4s94',
  },
  {
    id: 'backup-2026-10',
    publicKey: 'Th1TlzFn1iZ/D6ynhF4MY3WJ4RfJkmEU7q1YpO64Pgc=',
    privateKey: 'MC4CAQAwBQYDK2VwBCIEIN7JJNDA2wSIRD8OT/5aVQwsV4cdgdmBU7EWUcW0QblM',
  },
];
