/*
 * Gives the catalogue's JSON data the type `PlaceCatalog` for its importers.
 */
import type { PlaceCatalog } from './weatherPlaces';

declare const catalog: PlaceCatalog;
export default catalog;
