/*
 * Checks in a real browser that the PDF toolbar sits at the top edge of the scrolling page after a
 * scroll.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { pdfOf } from '../../../dev/files/pdf';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { itemOf } from '../testing/items';
import { FilePage } from './FilePage';

test('nothing passes above the toolbar of a long file', async () => {
  const item = itemOf('7', 'file', 'Plan.pdf', { downloadUrl: 'https://zudirav.test/7', mimeType: 'pdf' });
  const data = pdfOf({ pages: 9 });
  const result = { ok: true, data: { kind: 'pdf', byteLength: data.length, data } } as const;
  const nothing = () => undefined;
  // The entry is already 'done', so FilePage hands the PDF on at once and the other functions can
  // do nothing.
  const previews = { entryOf: () => ({ state: 'done', result }) as const, load: nothing, keep: nothing };
  // A frame 500 pixels high leaves the nine pages something to scroll.
  renderInWindow(
    <div style={{ position: 'relative', height: 500 }}>
      <FilePage item={item} active previews={previews} onLeave={nothing} />
    </div>,
  );
  await screen.findByText('Seite 1 von 9');
  const toolbar = screen.getByRole('group', { name: 'PDF-Ansicht' });
  const page = toolbar.closest('[data-scrolls-area]');
  page?.scrollTo({ top: 900 });
  // Equal tops mean that no gap is left above the toolbar.
  await waitFor(() => expect(toolbar.getBoundingClientRect().top).toBe(page?.getBoundingClientRect().top));
});
