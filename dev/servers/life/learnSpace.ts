/** How the virtual classroom's gateway leads people in. */
export interface LearnSpaceGateway {
  /** How its last page hands over to the program. */
  handsOver: 'header' | 'meta' | 'script' | 'quoted';
  /** How many pages lie before that one. */
  detours: number;
  /** Where the way ends in place of the program. */
  endsAt: 'program' | 'http' | 'signIn' | 'nowhere';
  /** Whether the program gets in without another sign-in. */
  credential: boolean;
}

export const learnSpaceGateway = (): LearnSpaceGateway => ({
  handsOver: 'quoted',
  detours: 1,
  endsAt: 'program',
  credential: true,
});
