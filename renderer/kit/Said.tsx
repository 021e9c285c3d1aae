import type { ComponentProps } from 'react';
import { classWords } from './classWords';
import './Said.css';

/** Words for whoever hears the screen; they take no room on it. */
export const Said = ({ className, ...rest }: ComponentProps<'span'>) => (
  <span className={classWords('said', className)} {...rest} />
);
