import type { OutlookAttachment } from '../../../bridge/outlook';
import type { Translate } from '../../../texts';

/** A file by its name and size. */
export const fileLabel = ({ name, size }: Pick<OutlookAttachment, 'name' | 'size'>, t: Translate): string =>
  `${name} · ${t('outlook.fileSize', { size: Math.ceil(size / 1024) })}`;
