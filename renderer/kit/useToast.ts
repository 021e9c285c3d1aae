import { createContext, useContext } from 'react';
import { ToastStore } from './toastStore';

/** One store for the whole page; a test may give its own. */
export const ToastContext = createContext(new ToastStore());

/** Shows, changes and dismisses the window's toasts. */
export const useToast = (): ToastStore => useContext(ToastContext);
