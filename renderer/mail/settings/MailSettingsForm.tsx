/*
 * Draws the fields for the three mail settings and keeps no values of its own. Each field shows
 * the edit if there is one and the stored value otherwise, and reports a change as a record with
 * just that one setting. The owner merges the record into the edits and hands them back, which is
 * what moves the field. Choices for which the platform gives no options are left out.
 */
import { Dropdown, Option, Radio, RadioGroup } from '@fluentui/react-components';
import { useId } from 'react';
import { incomingTypes, type MailSettings, type MailSettingsChanges } from '../../../bridge/mail';
import { Icon } from '../../kit/Icon';
import { ProductTextArea } from '../../kit/ProductTextArea';
import { useTexts } from '../../kit/texts/texts';
import styles from './MailSettingsForm.module.css';
import { changesOf, isTooLong, longestSignature, signatureLength } from './settingsChanges';

interface MailSettingsFormProps {
  readonly settings: MailSettings;
  /**
   * A missing field is untouched; an empty signature is an edit like any other.
   */
  readonly edits: MailSettingsChanges;
  readonly saving: boolean;
  readonly onEdit: (edit: MailSettingsChanges) => void;
}

export function MailSettingsForm(props: MailSettingsFormProps) {
  const { settings, edits, saving, onEdit } = props;
  const t = useTexts();
  const id = useId();
  // The note about locked choices depends on these options alone: a running save disables the
  // buttons too, but must not bring up the note.
  const { incomingOptions } = settings;
  // Only undefined falls back to the stored text. With "||", a signature that somebody empties
  // would spring back at once.
  const signature = edits.signature ?? settings.signature;
  // Too long a text can still be typed; it marks the field and the count, and the owner refuses to
  // save it.
  const isOver = isTooLong(signature);
  // While a save runs, the signature is read-only rather than disabled, so its text can still be
  // focused and marked.
  return (
    <>
      {incomingOptions.length > 0 && (
        <fieldset className={styles.part}>
          <legend>{t('mailSettings.incomingLabel')}</legend>
          <RadioGroup
            className={styles.choices}
            aria-label={t('mailSettings.incomingLabel')}
            value={edits.incomingType ?? settings.incomingType ?? ''}
            disabled={saving}
            onChange={(_, { value }) => {
              // The radio group hands back a plain string. Looking it up among the known types
              // gives it its type again, and an unknown value changes nothing.
              const incomingType = incomingTypes.find((type) => type === value);
              if (incomingType) onEdit({ incomingType });
            }}
          >
            {incomingOptions.map(({ type, info, disabled = false }) => (
              <Radio
                key={type}
                value={type}
                disabled={disabled || saving}
                label={
                  <span className={styles.choice}>
                    <strong>{t(`mailSettings.incoming.${type}.title`)}</strong>
                    <span>{t(`mailSettings.incoming.${type}.note`)}</span>
                    {info !== undefined && <span>{info}</span>}
                  </span>
                }
              />
            ))}
          </RadioGroup>
          {incomingOptions.some(({ disabled }) => disabled) && (
            <p className={styles.hint}>
              <Icon name="lock" />
              {t('mailSettings.locked')}
            </p>
          )}
        </fieldset>
      )}
      <LineLength {...props} />
      <div className={styles.part} data-changed={changesOf(settings, edits).signature !== undefined || undefined}>
        <ProductTextArea
          id={`${id}signature`}
          label={t('mailSettings.signature')}
          showLabel
          lang="de"
          rows={4}
          placeholder={t('mailSettings.signaturePlaceholder')}
          readOnly={saving}
          aria-invalid={isOver}
          aria-describedby={`${id}hint ${id}count`}
          value={signature}
          onChange={(event) => onEdit({ signature: event.target.value })}
        />
        <p className={styles.hint}>
          <span id={`${id}hint`}>{t('mailSettings.signatureHint')}</span>
          <span id={`${id}count`} className={styles.count} data-over={isOver || undefined}>
            {signatureLength(signature)}/{longestSignature}
          </span>
        </p>
      </div>
    </>
  );
}

/**
 * Shows nothing unless the platform gave both a length and options to choose from.
 */
function LineLength({ settings, edits, saving, onEdit }: MailSettingsFormProps) {
  const t = useTexts();
  const id = useId();
  const { linebreakOptions } = settings;
  const chosen = edits.linebreak ?? settings.linebreak;
  // Stands below the hooks because React needs them called in the same order at each drawing.
  if (chosen === undefined || linebreakOptions.length === 0) return null;
  // Names the closed field and the options alike, so the chosen length reads the same in both
  // places.
  const nameOf = (count: number): string => t('mailSettings.charactersPerLine', { count });
  // The dropdown works with strings: 72 goes in as "72" and is turned back into a number on
  // selection. Where nothing has changed, data-changed is undefined, as React would write false
  // out as an attribute.
  return (
    <div className={styles.part} data-changed={changesOf(settings, edits).linebreak !== undefined || undefined}>
      <span className="product-labelled">
        <label htmlFor={id}>{t('mailSettings.lineLength')}</label>
        <Dropdown
          id={id}
          className={`product-field ${styles.length ?? ''}`}
          aria-describedby={`${id}hint`}
          disabled={saving}
          value={nameOf(chosen)}
          selectedOptions={[String(chosen)]}
          onOptionSelect={(_, { optionValue }) => onEdit({ linebreak: Number(optionValue) })}
        >
          {linebreakOptions.map((length) => (
            <Option key={length} value={String(length)}>
              {nameOf(length)}
            </Option>
          ))}
        </Dropdown>
      </span>
      <p id={`${id}hint`} className={styles.hint}>
        {t('mailSettings.lineLengthHint')}
      </p>
    </div>
  );
}
