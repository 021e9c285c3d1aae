/*
 * Turns the resolved appearance into a Fluent theme for everything rendered inside, and keeps the
 * same theme object until that appearance changes.
 */
import { FluentProvider } from '@fluentui/react-components';
import { useMemo, type ReactNode } from 'react';
import { themeFor } from './theme';
import { useAppearance } from './useAppearance';

/** Gives the control library the window's theme. */
export function DesignSystemProvider({ children }: { readonly children: ReactNode }) {
  const { resolved } = useAppearance();
  const theme = useMemo(() => themeFor(resolved), [resolved]);
  return <FluentProvider theme={theme}>{children}</FluentProvider>;
}
