import { segments } from '../../kit/texts/searchWords';

interface HighlightProps {
  readonly text: string;
  readonly terms: readonly string[];
}

/** A text with the hits of a search marked. */
export const Highlight = ({ text, terms }: HighlightProps) =>
  terms.length === 0
    ? text
    : segments(text, terms).map((run, at) => (run.hit ? <mark key={at}>{run.text}</mark> : run.text));
