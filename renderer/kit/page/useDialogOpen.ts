import { useSyncExternalStore } from 'react';
import { isDialogOpen, onDialogsChanged } from './dialogs';

/** Whether a modal dialog is open: what opens by itself waits until none is. */
export const useDialogOpen = (): boolean => useSyncExternalStore(onDialogsChanged, isDialogOpen);
