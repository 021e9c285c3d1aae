import { useState } from 'react';
import { classWords } from '../kit/classWords';
import { currentLocale } from '../kit/texts/texts';
import styles from './Avatar.module.css';
import { tintOf } from './avatarTint';
import { useAvatar } from './useAvatar';

interface AvatarProps {
  readonly name: string;
  /** Shows the person's own picture, where there is one. */
  readonly avatarId?: string | undefined;
  readonly className?: string | undefined;
}

/** A classmate's picture or first letter: decoration for the name beside it. */
export function Avatar({ name, avatarId, className }: AvatarProps) {
  const picture = useAvatar(avatarId);
  const [broken, setBroken] = useState<string | null>(null);
  if (picture !== null && picture !== broken) {
    return (
      <img className={classWords(styles.avatar, className)} src={picture} alt="" onError={() => setBroken(picture)} />
    );
  }
  const [letter = '?'] = name.trim();
  return (
    <span className={classWords(styles.avatar, className)} data-tint={tintOf(name)} aria-hidden>
      {letter.toLocaleUpperCase(currentLocale())}
    </span>
  );
}
