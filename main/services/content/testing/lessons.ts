/*
 * Builds valid sample content and serves it from a feed in memory: day packs with their catalog,
 * and summary pages with their manifest. Packs, pages and style sheets are served first and then
 * described by the hash and size of the very bytes served, so the entries that name them match.
 */
import { dayPackPath } from '../feed/paths';
import { sha256Of } from '../feed/files';
import type { ContentCatalog } from '../lessons/catalog';
import type { DayPack } from '../lessons/dayPack';
import type { ViewArtifact, ViewEntry, ViewManifest } from '../lessons/viewManifest';
import type { MemoryFeed } from './memoryFeed';

const morning = '2026-03-02T06:00:00.000Z';

/** A valid pack of the module NET1. */
export function packOf(day: number, change: Partial<DayPack> = {}): DayPack {
  return {
    schema: 1,
    kind: 'tovilo-day-pack',
    module: { code: 'NET1', name: 'Netzwerke verstehen', area: 'Netzwerke' },
    day,
    date: `2026-03-${String(day + 1).padStart(2, '0')}`,
    title: `Tag ${day}`,
    reportLines: ['Subnetze berechnet'],
    summary: {
      topic: null,
      lead: null,
      sections: [
        { kicker: null, title: 'Masken', blocks: [{ type: 'paragraph', text: [{ text: 'Netz' }, { text: ' ' }] }] },
      ],
      omittedFigures: 0,
    },
    trainer: {
      title: null,
      sourceFormat: 'json-block',
      areas: [{ id: 'mc', title: 'Fragen', description: null, items: 1 }],
      groups: [],
      omittedFigures: 0,
      data: { mc: [{ prompt: 'Wie viele Bit hat eine IPv4-Adresse?', options: ['16', '32'], correct: 1 }] },
    },
    publishedAt: morning,
    updatedAt: morning,
    ...change,
  };
}

/** Serves the packs with a catalog that names them. */
export function publish(feed: MemoryFeed, packs: readonly DayPack[], updatedAt = morning): ContentCatalog {
  const days = packs.map((pack) => {
    const { code } = pack.module;
    const bytes = feed.serve(dayPackPath(code, pack.day), pack);
    const { day, date, title, updatedAt: packedAt } = pack;
    const pin = { contentUrl: dayPackPath(code, day), sha256: sha256Of(bytes), size: bytes.byteLength };
    return { code, day: { day, date, title, ...pin, updatedAt: packedAt } };
  });
  // Two packs of NET1 and one of another module make two modules, sorted by code; the days keep
  // the order of the packs.
  const catalog: ContentCatalog = {
    schema: 1,
    kind: 'tovilo-content-catalog',
    updatedAt,
    modules: [...new Set(days.map(({ code }) => code))].toSorted().map((code) => ({
      code,
      name: `Modul ${code}`,
      days: days.filter((one) => one.code === code).map(({ day }) => day),
    })),
  };
  // Takes the place of a catalog served before.
  feed.serve('catalog.json', catalog);
  return catalog;
}

const pinned = (feed: MemoryFeed, contentUrl: string, text: string) => {
  // A Buffer is served byte for byte; a plain string would be stored as JSON, in quotation marks.
  const bytes = feed.serve(contentUrl, Buffer.from(text));
  return { contentUrl, sha256: sha256Of(bytes), size: bytes.byteLength };
};

/** Serves a summary's page with a style sheet; the day's number is the module's. */
export function viewOf(feed: MemoryFeed, day: number, text = `Tag ${day}`, style = 'p {}'): ViewEntry {
  // Day 3 lies in modules/NET1/day-03.
  const folder = `modules/NET1/day-${String(day).padStart(2, '0')}`;
  const summary: ViewArtifact = {
    ...pinned(feed, `${folder}/summary.html`, text),
    kind: 'html',
    mime: 'text/html; charset=utf-8',
    assets: [{ ...pinned(feed, `${folder}/css/page.css`, style), relPath: 'css/page.css', mime: 'text/css' }],
  };
  // Day 3 gives 2026-03-04|NET1|3, with the date that packOf gives the same day.
  return { key: `2026-03-${String(day + 1).padStart(2, '0')}|NET1|${day}`, summary };
}

export function publishViews(feed: MemoryFeed, views: readonly ViewEntry[]): ViewManifest {
  const manifest: ViewManifest = { schema: 2, kind: 'tovilo-view-manifest', updatedAt: morning, views };
  feed.serve('views.json', manifest);
  return manifest;
}
