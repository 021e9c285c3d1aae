import { Tabs } from '../kit/Tabs';
import { useTexts } from '../kit/texts/texts';

export type CourseTab = 'contents' | 'members';

interface CourseTabsProps {
  readonly tab: CourseTab;
  /** The elements' ids, so that each says what it belongs to. */
  readonly ids: Readonly<Record<CourseTab | 'panel', string>>;
  readonly onChange: (tab: CourseTab) => void;
}

/** What a course holds, or who is in it. */
export function CourseTabs({ tab, ids, onChange }: CourseTabsProps) {
  const t = useTexts();
  const one = (value: CourseTab) => ({ value, id: ids[value], panel: value === tab ? ids.panel : undefined });
  return (
    <Tabs
      label={t('members.tabsLabel')}
      value={tab}
      tabs={[
        { ...one('contents'), icon: 'folder', label: t('members.tabContents') },
        { ...one('members'), icon: 'users', label: t('members.tabMembers') },
      ]}
      onChange={onChange}
    />
  );
}
