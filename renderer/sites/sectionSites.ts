import type { EmbeddedSite } from '../../bridge/sites';

/** The sites that have an area of their own. */
export type SectionSite = Exclude<EmbeddedSite, 'outlook'>;
