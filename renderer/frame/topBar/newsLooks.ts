/*
 * Fixes the icon and tint for each kind of news item.
 */
import type { NewsItem } from '../../../bridge/news';
import type { IconName } from '../../kit/icons';
import type { Tint } from '../../kit/look/tints';

interface NewsLook {
  readonly icon: IconName;
  readonly tint: Tint;
}

/**
 * The Record type makes a missing kind a compile error.
 */
export const newsLooks: Readonly<Record<NewsItem['kind'], NewsLook>> = {
  mail: { icon: 'mail', tint: 'blue' },
  exams: { icon: 'exam', tint: 'indigo' },
  materials: { icon: 'folder', tint: 'amber' },
};
