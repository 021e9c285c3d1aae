/*
 * Checks that updateFeedUrl finds the url line with or without quotes and carriage returns, adds a
 * missing last slash, and refuses other schemes and addresses with a space.
 */
import { expect, test } from 'vitest';
import { updateFeedUrl } from './updateFeedUrl';

test('the feed is where the build says, and only on the web', () => {
  const feed = 'https://update.test/tovilo/';
  expect(updateFeedUrl(`provider: generic\nurl: ${feed}\nupdaterCacheDirName: tovilo-updater\n`)).toBe(feed);
  expect(updateFeedUrl(`provider: generic\r\nurl: 'https://update.test/tovilo'  \r\n`)).toBe(feed);
  for (const yaml of ['provider: github\n', 'url: file:///tovilo/\n', 'url: https://update.test/a b\n']) {
    expect(() => updateFeedUrl(yaml)).toThrow('app-update.yml names no feed url.');
  }
});
