/*
 * Renders the reader with a mail of thousands of lines or words, marks its whole text and expects
 * the selection to read exactly like the body. A piece lost, doubled or moved on the way to the
 * screen would show up as a difference.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { detailOf, mailOf } from '../testing/mails';
import { Reader } from './Reader';

/** What somebody copies who marks the whole text. */
function copied(body: string): string {
  const mail = mailOf('1');
  const detail = { ok: true, data: { ...detailOf(mail), body } } as const;
  const nothing = () => undefined;
  renderInWindow(<Reader message={mail} detail={detail} actions={null} onRetry={nothing} onBack={nothing} />);
  // The text is the element right after the mail's header, so subject, attachments and actions
  // stay out of the selection.
  const text = screen.getByRole('article').querySelector('header')?.nextElementSibling;
  if (!text) throw new Error('The mail has no text.');
  const marked = getSelection();
  marked?.selectAllChildren(text);
  return marked?.toString() ?? '';
}

test.each([
  ['lines', 'Zeile\n', 9000],
  ['paragraphs', 'Zeile\n\n', 4000],
  ['Arabic words', 'كتاب الطالب ', 2000],
])('a mail of many %s is there to its end, line by line', (_what, one, count) => {
  const body = `${one.repeat(count)}> Ende https://a.example/x`;
  expect(copied(body)).toBe(body);
});
