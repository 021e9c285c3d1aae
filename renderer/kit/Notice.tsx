import type { ReactNode } from 'react';
import { classWords } from './classWords';
import { Icon } from './Icon';
import type { IconName } from './icons';
import './Notice.css';

interface NoticeProps {
  readonly tone: 'error' | 'warning' | 'info';
  readonly icon: IconName;
  /** An alert is read out at once; errors are alerts. */
  readonly role?: 'alert' | 'status' | undefined;
  readonly className?: string | undefined;
  readonly children: ReactNode;
  readonly action?: ReactNode;
}

/** A line that reports a problem where it arose, or asks for something. */
export const Notice = ({ tone, icon, role, className, children, action }: NoticeProps) => (
  <div className={classWords('notice', `is-${tone}`, className)} role={role ?? (tone === 'error' ? 'alert' : 'status')}>
    <Icon name={icon} />
    <div className="notice-text">{children}</div>
    {action}
  </div>
);
