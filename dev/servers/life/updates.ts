/** What the maker publishes about versions. */
export interface Updates {
  /** Older builds may not sign in. */
  minimumVersion: string;
}
