import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TextKey } from '../../../../texts';
import { IconButton } from '../../../kit/IconButton';
import type { IconName } from '../../../kit/icons';
import { useTexts } from '../../../kit/texts/texts';
import type { Format } from './editing';
import styles from './OutlookComposer.module.css';

export type FormatCommand =
  | { readonly kind: 'format'; readonly format: Format }
  | { readonly kind: 'link' | 'clear' }
  | { readonly kind: 'colour'; readonly value: string };

interface FormatBarProps {
  readonly on: ReadonlySet<Format>;
  readonly disabled: boolean;
  readonly onCommand: (command: FormatCommand) => void;
}

const toggles: readonly (readonly [Format, IconName, TextKey])[] = [
  ['bold', 'bold', 'outlook.bold'],
  ['italic', 'italic', 'outlook.italic'],
  ['underline', 'underline', 'outlook.underline'],
  ['bullets', 'list', 'outlook.bullets'],
  ['numbers', 'listOrdered', 'outlook.numbers'],
];

/** What gives the selected text its form. A press leaves the selection as it is. */
export function FormatBar({ on, disabled, onCommand }: FormatBarProps) {
  const t = useTexts();
  const [more, setMore] = useState(false);
  return (
    <div
      role="toolbar"
      aria-label={t('outlook.format')}
      className={styles.formats}
      onMouseDown={(event) => {
        if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
      }}
    >
      {toggles.map(([format, icon, label]) => (
        <IconButton
          key={format}
          icon={icon}
          label={t(label)}
          active={on.has(format)}
          aria-pressed={on.has(format)}
          disabled={disabled}
          onClick={() => onCommand({ kind: 'format', format })}
        />
      ))}
      <IconButton
        icon="link"
        label={t('outlook.link')}
        disabled={disabled}
        onClick={() => onCommand({ kind: 'link' })}
      />
      <IconButton
        icon="removeFormatting"
        label={t('outlook.clearFormat')}
        disabled={disabled}
        onClick={() => onCommand({ kind: 'clear' })}
      />
      <IconButton
        icon="baseline"
        label={t('outlook.more')}
        aria-expanded={more}
        active={more}
        disabled={disabled}
        onClick={() => setMore(!more)}
      />
      {more && <ColourInput disabled={disabled} onChoose={(value) => onCommand({ kind: 'colour', value })} />}
    </div>
  );
}

interface ColourInputProps {
  readonly disabled: boolean;
  readonly onChoose: (value: string) => void;
}

/** The browser's own choice of a colour, which counts once it is closed. */
function ColourInput({ disabled, onChoose }: ColourInputProps) {
  const t = useTexts();
  const field = useRef<HTMLInputElement>(null);
  const chosen = useEffectEvent(() => onChoose(field.current?.value ?? ''));
  useEffect(() => {
    const input = field.current;
    const listener = () => chosen();
    input?.addEventListener('change', listener);
    return () => input?.removeEventListener('change', listener);
  }, []);
  return (
    <label className={styles.colour}>
      {t('outlook.color')}
      <input ref={field} type="color" defaultValue="#172b4d" disabled={disabled} />
    </label>
  );
}
