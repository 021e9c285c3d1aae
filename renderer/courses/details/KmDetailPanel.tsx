/*
 * Shows the details of the chosen item or, with nothing chosen, the facts of the open level.
 * KmDetailPanel owns the frame, the heading id and the close button; both branches put the id on
 * an element, because the aside takes its name from it. ItemDetails links two of its children:
 * loading starts from a button in ItemActions, and the focus then goes to one in ItemPreview.
 */
import { useId, useRef, type ReactNode, type Ref } from 'react';
import { classWords } from '../../kit/classWords';
import { IconButton } from '../../kit/IconButton';
import { overPage } from '../../kit/page/overPage';
import { useTexts } from '../../kit/texts/texts';
import type { ItemRow } from '../model/itemRow';
import { DiscussButton } from './DiscussButton';
import { ItemActions } from './ItemActions';
import type { ItemOffers } from './itemOffers';
import { ItemPreview } from './ItemPreview';
import styles from './KmDetailPanel.module.css';
import { LevelFacts, type LevelSummary } from './LevelFacts';
import { PreviewState } from './PreviewState';

export interface Selection {
  readonly row: ItemRow;
  /** Where the item lies, in words. */
  readonly path: string;
  readonly offers: ItemOffers;
}

interface KmDetailPanelProps {
  /** In a narrow window the panel lies over the list and keeps the focus. */
  readonly modal: boolean;
  readonly open: boolean;
  readonly closeRef: Ref<HTMLButtonElement>;
  readonly onClose: () => void;
  readonly level: LevelSummary;
  readonly selected?: Selection | undefined;
}

/** What is known of the chosen item, and what can be done with it. */
export function KmDetailPanel({ modal, open, closeRef, onClose, level, selected }: KmDetailPanelProps) {
  const t = useTexts();
  const heading = useId();
  // Stands below the hooks, since React needs the same hooks in the same order whether the panel
  // is open or not.
  if (!open) return null;

  // Made once and placed by whichever branch is shown, so closeRef serves both. With nothing
  // chosen it appears just in a modal panel.
  const close = (
    <IconButton
      ref={closeRef}
      icon="close"
      size="sm"
      className={styles.close}
      label={t('courses.closeDetails')}
      title={t('common.closeHint')}
      onClick={onClose}
    />
  );

  // The props from overPage are added in a modal panel alone; spreading false adds none.
  return (
    <aside
      className={classWords('km-detail-panel', styles.panel, modal && styles.modal)}
      aria-labelledby={heading}
      {...(modal && overPage(onClose))}
    >
      {selected ? (
        <ItemDetails selected={selected} heading={heading} close={close} />
      ) : (
        <>
          {modal && <header>{close}</header>}
          <h2 id={heading} className={styles.title}>
            {t('courses.details')}
          </h2>
          <p className={styles.meta}>{t('courses.km.panelHint')}</p>
          <LevelFacts {...level} />
        </>
      )}
    </aside>
  );
}

interface ItemDetailsProps {
  readonly selected: Selection;
  readonly heading: string;
  readonly close: ReactNode;
}

function ItemDetails({ selected: { row, path, offers }, heading, close }: ItemDetailsProps) {
  const t = useTexts();
  const { item, typeLabel, size, changed, isNew } = row;
  // ItemPreview puts this on its enlarge button. It is null where that button is not drawn, hence
  // the optional call in load.
  const enlarge = useRef<HTMLButtonElement>(null);
  // The focus moves at once and does not wait for the preview: by then the load button would be
  // gone, and the focus with it.
  const load = () => {
    offers.preview?.onLoad();
    // The button that was pressed goes when the preview comes.
    enlarge.current?.focus();
  };
  const isFile = item.type === 'file';
  // Empty facts are filtered out before joining, so a file without a size reads as type and date
  // with one dot between them, not two.
  const facts = isFile ? [typeLabel, size, t('courses.km.changed', { date: changed })] : [typeLabel, item.description];
  return (
    <>
      <header>
        <span id={heading} className={styles.kind}>
          {isFile ? t('courses.fileDetails') : typeLabel}
        </span>
        {offers.preview && <PreviewState {...offers.preview} />}
        {close}
      </header>
      <h2 className={styles.title}>{item.title}</h2>
      <p className={styles.meta}>{facts.filter(Boolean).join(' · ')}</p>
      <ItemActions offers={offers} disabled={row.disabled} onLoad={load} />
      <ItemPreview item={item} preview={offers.preview} enlargeRef={enlarge} />
      {offers.discuss && <DiscussButton title={item.title} {...offers.discuss} />}
      <dl className={styles.facts}>
        <dt>{t('courses.detailsPath')}</dt>
        <dd title={path}>{path}</dd>
        <dt>{t('courses.km.status')}</dt>
        <dd>{isNew ? t('courses.km.newTag') : '—'}</dd>
      </dl>
    </>
  );
}
