import './Avatar.css';
import { initials, tintOf } from './look/avatarLook';
import { Badge } from './Badge';

interface AvatarProps {
  readonly name: string;
  /** 28 px in dense lists, else 36. */
  readonly size?: 'sm' | undefined;
}

/** Stands for a person or an office in lists and mails: decoration for the name beside it. */
export const Avatar = ({ name, size }: AvatarProps) => (
  <Badge tint={tintOf(name)} className={size === 'sm' ? 'avatar is-small' : 'avatar'}>
    {initials(name)}
  </Badge>
);
