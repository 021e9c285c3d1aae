import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../../bridge';
import { button, chatOf, field, ok, renderChat, started, turnOf } from '../testing/renderChat';

/** The browser tells of scrolling with the next frame. */
const scrolled = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
const long = 'Zeile\n\n'.repeat(30);

test('the log stays where it is read', async () => {
  await page.viewport(1280, 800);
  const getZuzChatMessages: Api['getZuzChatMessages'] = (_, before) =>
    Promise.resolve(
      ok({ turns: [turnOf(before ? '1' : '2', before ? 'Alt' : 'Neu', long)], complete: before != null }),
    );
  const { stream, show } = renderChat({ chats: [chatOf('1', 'Netze')], api: { getZuzChatMessages } });
  await userEvent.click(await button(/^Netze/));
  const newest = await screen.findByText('Neu');
  const scroller = newest.closest('[role="log"]')?.parentElement ?? document.body;
  const fromEnd = () => Math.round(scroller.scrollHeight - scroller.scrollTop - scroller.clientHeight);
  expect(fromEnd()).toBe(0);

  // Older questions come above the line that is read.
  scroller.scrollTo({ top: 0 });
  await scrolled();
  const older = await button('Ältere Nachrichten laden');
  const place = newest.getBoundingClientRect().top;
  await userEvent.click(older);
  await screen.findByText('Alt');
  // The button above the log is gone.
  expect(Math.abs(newest.getBoundingClientRect().top - place)).toBeLessThan(60);

  // An answer is followed, also when it grew while another area was on screen; who reads further up is left alone.
  await userEvent.type(await field(), 'Weiter{Enter}');
  stream(started, { type: 'delta', text: long });
  await waitFor(() => expect(fromEnd()).toBe(0));
  show({ active: false });
  stream({ type: 'delta', text: long });
  show({});
  await waitFor(() => expect(fromEnd()).toBe(0));
  scroller.scrollTo({ top: 300 });
  await scrolled();
  const before = fromEnd();
  stream({ type: 'delta', text: long });
  await waitFor(() => expect(fromEnd()).toBeGreaterThan(before));
  expect(scroller.scrollTop).toBe(300);
});

test('in a small window, what an empty conversation offers is read from its top', async () => {
  await page.viewport(420, 800);
  renderChat();
  const offer = await screen.findByRole('region', { name: 'Was möchtest du wissen?' });
  const scroller = offer.parentElement ?? document.body;
  offer.closest<HTMLElement>('.app-main')?.style.setProperty('height', '440px');
  await waitFor(() => expect(scroller.scrollHeight).toBeGreaterThan(scroller.clientHeight));
  await scrolled();
  expect(scroller.scrollTop).toBe(0);
});
