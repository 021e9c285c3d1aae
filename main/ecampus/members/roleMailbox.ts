const atext = "[A-Za-z0-9!#$%&'*+/=?^_`{|}~-]+";
/** "#member", or in quotes where it holds a blank. */
const mailbox = `(?:#${atext}|"#[ !#-\\[\\]-~]*")`;
/** A host, or as here in brackets the title of the course. */
const domain = `(?:${atext}|\\[[^\\[\\]\\\\();\\p{Cc}\\p{Cf}]*\\])`;
const address = `${mailbox}(?:@${domain})?`;
const displayName = '[^<>()@,;:\\\\".\\[\\]\\p{Cc}\\p{Cf}]+';
const whole = new RegExp(`^(?:${address}|${displayName} <${address}>)$`, 'u');

const mailingList = /(?:^|<)"?#il_ml_/i;
const longest = 512;

/** The text as the mailbox of a role, trimmed; nothing where it is anything else, such as one of the mailing lists. */
export function roleMailboxOf(text: string): string | undefined {
  const trimmed = text.trim();
  const isMailbox = trimmed.length <= longest && whole.test(trimmed) && !mailingList.test(trimmed);
  return isMailbox ? trimmed : undefined;
}
