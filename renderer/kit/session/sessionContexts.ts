import { createContext } from 'react';

/** The generation of the sign-in; the shell gives it to the signed-in workspace. */
export const SessionGenerationContext = createContext<number | null>(null);

/** Counts how often the workspace went on after a new sign-in. */
export const ResumesContext = createContext(0);
