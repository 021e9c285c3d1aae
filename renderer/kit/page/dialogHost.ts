import { createContext } from 'react';

/**
 * Where dialogs are drawn: outside of everything that can be hidden, since a modal dialog that nobody sees still holds
 * the whole window. Null inside a dialog, whose own dialogs stay in it.
 */
export const DialogHostContext = createContext<HTMLElement | null>(null);
