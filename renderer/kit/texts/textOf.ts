import { isValidElement, type ReactNode } from 'react';

interface Contained {
  readonly 'aria-hidden'?: boolean | 'true' | 'false';
  readonly children?: ReactNode;
}

function parts(content: ReactNode): string {
  if (typeof content === 'string' || typeof content === 'number') return String(content);
  if (Array.isArray(content)) return content.map((part: ReactNode) => parts(part)).join(' ');
  if (!isValidElement<Contained>(content) || content.type === 'svg') return '';
  const hidden = content.props['aria-hidden'];
  return hidden === true || hidden === 'true' ? '' : parts(content.props.children);
}

/** The visible text of a label's content; icons and whatever is hidden from assistive technology have none. */
export const textOf = (content: ReactNode): string => parts(content).replace(/\s+/g, ' ').trim();
