import { createContext } from 'react';
import { classifyImageSource, safeImageUrl } from '../../bridge/images';

export interface ExamImageFacts {
  readonly src: string;
  readonly alt: string;
}

export type ExamImageState =
  | { readonly kind: 'loading' }
  | { readonly kind: 'failed' }
  /** "ready" came with the text, "fetched" from the platform. */
  | { readonly kind: 'ready' | 'fetched'; readonly source: string };

const embeddedImage = (text: string): string | undefined =>
  classifyImageSource(text) === 'embedded' ? safeImageUrl(text) : undefined;

/** How an image begins: what the text carries is shown at once, the rest is asked for. */
export function stateOf({ src }: ExamImageFacts): ExamImageState {
  const text = src.trim();
  if (classifyImageSource(text) === 'resource') return { kind: 'loading' };
  const source = embeddedImage(text);
  return source ? { kind: 'ready', source } : { kind: 'failed' };
}

export function fetchedState(answer: unknown): ExamImageState {
  const source = typeof answer === 'string' ? embeddedImage(answer) : undefined;
  return source ? { kind: 'fetched', source } : { kind: 'failed' };
}

/** The image that a marker's index names. */
export const imageOfMarker = (index: string, images: readonly ExamImageFacts[]): ExamImageFacts | undefined =>
  /^\d{1,4}$/.test(index) ? images[Number(index)] : undefined;

/** The platform signs an image's address anew with each page that shows it: without that, the image stays the same. */
export const unsigned = (source: string): string => source.replace(/[?&]il_wac_[^&]*/g, '');

async function fetchImage(source: string): Promise<unknown> {
  try {
    const result = await window.api.fetchExamImage(source);
    return result.ok ? result.data : undefined;
  } catch {
    return undefined;
  }
}

/** Asks for each image once a sign-in, however many places show it; one that did not come, again with the next place. */
export class ExamImageFetches {
  private generation = -1;
  private readonly answers = new Map<string, Promise<unknown>>();

  readonly fetchOnce = (source: string, generation: number): Promise<unknown> => {
    if (generation !== this.generation) this.answers.clear();
    this.generation = generation;
    const name = unsigned(source);
    const known = this.answers.get(name);
    if (known) return known;
    const answer = fetchImage(source);
    this.answers.set(name, answer);
    void answer.then((image) => {
      if (image === undefined && this.answers.get(name) === answer) this.answers.delete(name);
    });
    return answer;
  };
}

/** One table for the whole window; a test may give its own. */
export const ExamImageFetchesContext = createContext(new ExamImageFetches());
