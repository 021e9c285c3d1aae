/*
 * Checks in a real browser that a large font cuts nothing off the hero's sentence, since only real
 * layout yields the widths and positions compared here.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { DailyHero } from './DailyHero';

test('with large letters on a small laptop, the sentence about the day is there in full', async () => {
  await page.viewport(1093, 614);
  const lead = 'Your learning day is about to begin. Everything important is here.';
  renderInWindow(
    <div style={{ width: 816 }}>
      <DailyHero active now={new Date()} date="2026-12-31" firstName="Amira" headingRef={null} lead={lead} side="">
        Netze
      </DailyHero>
    </div>,
  );
  document.documentElement.style.setProperty('--font-scale', '1.16');
  const words = await screen.findByText(lead);
  // A scrollWidth above the clientWidth would mean that the text runs out of its box sideways.
  expect(words.scrollWidth).toBeLessThanOrEqual(words.clientWidth);
  const band = words.closest('header')?.getBoundingClientRect();
  // Without a header the limit falls to 0, so the check doesn't pass by accident.
  expect(words.getBoundingClientRect().bottom).toBeLessThanOrEqual(band?.bottom ?? 0);
});
