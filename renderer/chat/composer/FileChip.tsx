/*
 * Draws one file as a chip with a badge, its name, a line of facts and, if a handler is given, a
 * button to remove it.
 */
import { Badge } from '../../kit/Badge';
import { fileSizeText } from '../../kit/texts/formats';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import type { ChatEntryFile } from '../model/conversation';
import { fileIcon, fileTint } from '../model/files';
import styles from './FileChip.module.css';

interface FileChipProps {
  readonly file: ChatEntryFile;
  readonly sending?: boolean;
  /**
   * Without it the chip cannot be removed. While the file is being sent the button is hidden even
   * if this is given.
   */
  readonly onRemove?: () => void;
}

/** A file that goes with a question, or went with one. */
export function FileChip({ file, sending = false, onRemove }: FileChipProps) {
  const t = useTexts();
  const { name, extension, size } = file;
  // A "pdf" of known size that is being sent gives three parts; no extension and no size give just
  // the text for an unknown type. The test is against `undefined`, so a size of 0 is still shown.
  const facts = [
    extension ? extension.toUpperCase() : t('chatgpt.fileTypeUnknown'),
    ...(size === undefined ? [] : [fileSizeText(size, t)]),
    ...(sending ? [t('chatgpt.fileSending')] : []),
  ];
  // The badge has room for four letters: "xhtml" becomes "XHTM" there and stays "XHTML" in the
  // facts.
  return (
    <div className={styles.chip}>
      <Badge tint={fileTint(extension)} icon={fileIcon(extension)} className={styles.badge}>
        {extension.slice(0, 4).toUpperCase()}
      </Badge>
      <span className={styles.text}>
        <strong title={name}>{name}</strong>
        <span>{facts.join(' · ')}</span>
      </span>
      {onRemove && !sending && (
        <IconButton icon="close" size="sm" label={t('chatgpt.removeFile', { name })} onClick={onRemove} />
      )}
    </div>
  );
}
