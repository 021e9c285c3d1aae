import { FluentProvider } from '@fluentui/react-components';
import { useCallback, useMemo, useState, type ReactNode } from 'react';
import { DialogHostContext } from '../page/dialogHost';
import { themeFor } from './theme';
import { useAppearance } from './useAppearance';

/** Gives the control library the window's theme, and dialogs their place in it. */
export function DesignSystemProvider({ children }: { readonly children: ReactNode }) {
  const { resolved } = useAppearance();
  const theme = useMemo(() => themeFor(resolved), [resolved]);
  const [dialogs] = useState(() => document.createElement('div'));
  const hold = useCallback((place: HTMLElement | null) => place?.append(dialogs), [dialogs]);
  return (
    <FluentProvider theme={theme}>
      {/* Before the children: a dialog that opens at once must be in the page already. */}
      <div ref={hold} />
      <DialogHostContext value={dialogs}>{children}</DialogHostContext>
    </FluentProvider>
  );
}
