import { useEffect, useState } from 'react';
import { useProfile } from '../workspace/useProfile';

interface Picture {
  readonly userId: string;
  readonly address: string | null;
}

/** The address of a person's picture; null until it is there, and where there is none. */
export function useAvatar(userId: string | undefined): string | null {
  const { loadAvatar } = useProfile();
  const [picture, setPicture] = useState<Picture | null>(null);
  useEffect(() => {
    if (userId === undefined) return;
    let wanted = true;
    void loadAvatar(userId).then((address) => {
      if (wanted) setPicture({ userId, address });
    });
    return () => {
      wanted = false;
    };
  }, [loadAvatar, userId]);
  return picture?.userId === userId ? (picture?.address ?? null) : null;
}
