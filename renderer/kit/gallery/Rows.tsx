/*
 * Shows list rows in their states: plain with an action, busy, with a week badge, disabled and as
 * a note, followed by a list that is still loading. The titles and dates are fixed samples, some
 * of them long, to show how a row deals with them.
 */
import { Badge } from '../Badge';
import { Chip } from '../Chip';
import { Icon } from '../Icon';
import { ListRow } from '../ListRow';
import { RowAction } from '../RowAction';
import { RowList } from '../RowList';
import { Section } from '../Section';
import { SkeletonRow } from '../SkeletonRow';
import { useTexts } from '../texts/texts';
import { WeekBadge } from '../WeekBadge';

/**
 * The count of 5 in the heading is written by hand and stands for the five rows of the first list;
 * it has to change along with them. The placeholder rows of the second list are not counted.
 */
export function Rows() {
  const t = useTexts();
  // Without a handler of its own: this is the look of the action at rest, while the busy row below
  // has its own copy.
  const open = <RowAction label={t('common.open')} />;
  return (
    <Section title="RowList, ListRow, SkeletonRow" count={5} icon="list">
      <RowList label={t('courses.sectionFiles')}>
        <ListRow
          leading={<Badge tint="orange" icon="folder" />}
          title={
            <>
              <span>Netzwerke planen und einrichten</span>
              <Chip title={t('common.new')}>{t('common.new')}</Chip>
            </>
          }
          description={t('mail.searchLabel')}
        >
          {open}
        </ListRow>
        <ListRow
          busy
          leading={<Badge tint="red" icon="filePdf" />}
          title="Subnetze berechnen – Arbeitsblatt 3"
          description="412 KB · 03.03.2026"
        >
          <RowAction label={t('common.open')} busy />
        </ListRow>
        <ListRow
          leading={<WeekBadge week={10} tint="blue" />}
          title={t('nav.berichtsheft')}
          description="02.03.2026 – 06.03.2026"
          truncates
        >
          <Icon name="chevron" />
        </ListRow>
        <ListRow
          disabled
          leading={<Badge tint="slate">WISO</Badge>}
          title="Wirtschafts- und Sozialkunde"
          description={t('errors.offline')}
        />
        <ListRow kind="note" leading={<Badge tint="amber" icon="info" />} title={t('mail.pickMessage')} />
      </RowList>
      <RowList busy label={t('mail.loading')}>
        <SkeletonRow />
        <SkeletonRow leading="kw" lines={1} hidden />
      </RowList>
    </Section>
  );
}
