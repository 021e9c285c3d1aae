import { Chip } from '../../kit/Chip';
import { useTexts } from '../../kit/texts/texts';

/** Marks what came since the last visit. */
export function NewTag() {
  const t = useTexts();
  return <Chip>{t('courses.km.newTag')}</Chip>;
}
