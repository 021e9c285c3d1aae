import { numberFormat } from '../../kit/texts/formats';

const oneDecimal: Intl.NumberFormatOptions = { maximumFractionDigits: 1 };
const whole: Intl.NumberFormatOptions = { maximumFractionDigits: 0 };

/** A download's size; small ones with one decimal. */
export function formatMegabytes(bytes: number): string {
  const megabytes = bytes / 1_048_576;
  return `${numberFormat(megabytes < 10 ? oneDecimal : whole).format(megabytes)} MB`;
}
