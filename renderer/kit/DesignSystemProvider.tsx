import { FluentProvider } from '@fluentui/react-components';
import type { ReactNode } from 'react';
import { theme } from './theme';
import { useAppearance } from './useAppearance';

/** Gives the control library the window's theme. */
export const DesignSystemProvider = ({ children }: { readonly children: ReactNode }) => (
  <FluentProvider theme={theme[useAppearance().resolved]}>{children}</FluentProvider>
);
