import { Icon } from './Icon';
import type { IconName } from './icons';
import { Spinner } from './Spinner';

interface BusyIconProps {
  readonly busy: boolean;
  readonly icon: IconName;
  readonly className?: string | undefined;
}

/** An icon that gives its place to a spinner while something runs. */
export const BusyIcon = ({ busy, icon, className }: BusyIconProps) =>
  busy ? <Spinner /> : <Icon name={icon} className={className} />;
