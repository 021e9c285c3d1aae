import type { ReactNode } from 'react';

/** What the window offers to do on simpleclub's page for the trainee's class. */
interface ClassPlans {
  readonly button: ReactNode;
  /** What runs now, in a few words. */
  readonly status: string | null;
  readonly dialog: ReactNode;
}

const nothingOffered: ClassPlans = { button: null, status: null, dialog: null };

/** This version adds no plans of the class yet. */
export const useClassPlans: (offered: boolean, active: boolean) => ClassPlans = () => nothingOffered;
