/*
 * Checks the small preview paper from outside, by the status text or the labelled image it
 * renders. One table covers the states without a picture of the file, and a second test covers the
 * cut that keeps long files cheap to draw.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { FilePreview } from '../../bridge/preview';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { KmPreviewPaper, type PreviewEntry } from './KmPreviewPaper';

const done = (data: FilePreview): PreviewEntry => ({ state: 'done', result: { ok: true, data } });
const show = (preview: PreviewEntry, previewable = true) =>
  renderInWindow(<KmPreviewPaper title="Plan" previewable={previewable} preview={preview} />, { language: 'en' });

// Each row holds the end of the test's name, the entry, whether the type can be previewed, and the
// expected text. The first two rows differ only in that flag, which is looked at before the state.
test.each<readonly [string, PreviewEntry, boolean, string]>([
  ['has no preview', { state: 'idle' }, false, 'Tovilo shows no preview for this type of file.'],
  ['was not asked for', { state: 'idle' }, true, 'Preview not loaded'],
  ['is on its way', { state: 'loading' }, true, 'Loading preview'],
  ['is too large', done({ kind: 'unsupported', reason: 'too-large' }), true, 'This file is too large to preview.'],
  [
    'failed',
    { state: 'done', result: { ok: false, code: 'not-found', error: '' } },
    true,
    'The preview could not be loaded. ',
  ],
])('a file that %s says so', (_, preview, previewable, text) => {
  show(preview, previewable);
  expect(screen.getByRole('status').textContent).toContain(text);
});

test('a long text is shown as far as the paper goes', () => {
  const text = 'x'.repeat(5000);
  const facts = { byteLength: 5000, format: 'plain', encoding: 'utf-8', encodingGuessed: false } as const;
  show(done({ kind: 'text', text, ...facts }));
  expect(screen.getByRole('img', { name: 'Preview of Plan' }).textContent).toHaveLength(1600);

  // One paragraph has 12 characters, so a cut at 16,000 leaves 1333 whole ones and a started one.
  const html = '<p>Zeile</p>'.repeat(100_000);
  show(done({ kind: 'docx', byteLength: 1, html, images: [], omittedImages: 0 }));
  // The paper of the first half may still be in the page, so the last one counts.
  const paper = screen.getAllByRole('img', { name: 'Preview of Plan' }).at(-1);
  expect(paper?.querySelectorAll('p').length).toBeLessThan(2000);
});
