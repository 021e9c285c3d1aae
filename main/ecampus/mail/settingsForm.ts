import type { Element } from 'domhandler';
import type { IncomingType, MailIncomingOption, MailSettings } from '../../../bridge/mail';
import type { Page } from '../page';
import { around, lineOf, rawTextOf } from '../pageText';
import { closest, hasClass } from '../members/visible';
import { formsPostingTo } from './composeForm';
import { readMailForm, type MailForm } from '../forms/mailForm';

export interface MailSettingsForm extends MailForm {
  readonly settings: MailSettings;
}

/** The platform's words for where incoming mail goes. */
export const incomingValues = { local: '0', email: '1', both: '2' } as const satisfies Record<IncomingType, string>;

const typeOf = ({ attribs }: Element): IncomingType | undefined =>
  (Object.keys(incomingValues) as readonly IncomingType[]).find((type) => incomingValues[type] === attribs['value']);

const wholeNumber = (text: string): number | undefined => (/^\d+$/.test(text) ? Number(text) : undefined);

export function parseSettingsForm(page: Page, origin: string): MailSettingsForm | undefined {
  const [element] = formsPostingTo(page, 'ilmailoptionsgui');
  const form = element && readMailForm(page, element, origin);
  const signature = element && page.first('textarea[name="signature"]', element);
  if (!form || !signature) return undefined;

  const select = page.first('select[name="linebreak"]', element);
  const options = select ? page.all('option', select) : [];
  const lengthOf = (option: Element): number | undefined =>
    wholeNumber((option.attribs['value'] ?? lineOf(option)).trim());
  const chosen = options.findLast(({ attribs }) => attribs['selected'] !== undefined) ?? options[0];
  const linebreak = chosen && lengthOf(chosen);
  if (chosen && linebreak === undefined) return undefined;

  const radios = page.all('input[type="radio"][name="incoming_type"]', element);
  const incomingOptions = new Map<IncomingType, MailIncomingOption>();
  for (const radio of radios) {
    const type = typeOf(radio);
    if (type && !incomingOptions.has(type)) incomingOptions.set(type, optionOf(page, element, radio, type));
  }
  const checked = radios.findLast((radio) => typeOf(radio) && radio.attribs['checked'] !== undefined);
  const incomingType = checked && typeOf(checked);
  return {
    ...form,
    settings: {
      ...(incomingType === undefined ? {} : { incomingType }),
      incomingOptions: [...incomingOptions.values()],
      ...(linebreak === undefined ? {} : { linebreak }),
      linebreakOptions: options.flatMap((option) => lengthOf(option) ?? []),
      signature: rawTextOf(signature),
    },
  };
}

function optionOf(page: Page, form: Element, radio: Element, type: IncomingType): MailIncomingOption {
  const named = page.all('label', form).find(({ attribs }) => attribs['for'] === (radio.attribs['id'] ?? ''));
  const place = closest(radio, hasClass('radio'));
  const info = place && lineOf(page.all('.help-block', place).find(({ parent }) => parent === place));
  return {
    type,
    label: lineOf(around('label', radio) ?? named),
    ...(info ? { info } : {}),
    ...(radio.attribs['disabled'] === undefined ? {} : { disabled: true }),
  };
}
