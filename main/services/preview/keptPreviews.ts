/*
 * Holds finished previews in memory under two limits at once, a number of entries and a number of
 * bytes. The order of the map is the order of use: a read moves its entry to the end, and a new
 * entry pushes others out from the front until both limits hold.
 */
import type { FilePreview } from '../../../bridge/preview';

/** What a preview takes of the memory; a character counts as two bytes. */
export function previewBytes(preview: FilePreview): number {
  switch (preview.kind) {
    case 'pdf':
      return preview.data.byteLength;
    case 'docx':
      return 2 * preview.images.reduce((length, { dataUrl }) => length + dataUrl.length, preview.html.length);
    case 'text':
      return 2 * preview.text.length;
    case 'image':
      return 2 * preview.dataUrl.length;
    case 'unsupported':
      return 0;
  }
}

interface Kept {
  readonly generation: number;
  readonly preview: FilePreview;
  readonly bytes: number;
}

export interface KeptLimits {
  readonly previews: number;
  readonly bytes: number;
}

/** The previews that were asked for last. */
export class KeptPreviews {
  /** The one that was asked for longest ago stands first. */
  readonly #kept = new Map<string, Kept>();
  #bytes = 0;

  constructor(private readonly limits: KeptLimits) {}

  get size(): KeptLimits {
    return { previews: this.#kept.size, bytes: this.#bytes };
  }

  get(key: string): FilePreview | undefined {
    const kept = this.#kept.get(key);
    if (!kept) return undefined;
    // A map leaves a key where it is when it is set again, so only deleting it first moves it to
    // the end.
    this.#kept.delete(key);
    this.#kept.set(key, kept);
    return kept.preview;
  }

  keep(key: string, generation: number, preview: FilePreview): void {
    const bytes = previewBytes(preview);
    // Storing this one would empty the map and still exceed the limit.
    if (bytes > this.limits.bytes) return;
    // An older entry under this key goes first, so that its bytes are not counted twice.
    this.#drop(key);
    this.#kept.set(key, { generation, preview, bytes });
    this.#bytes += bytes;
    for (const oldest of this.#kept.keys()) {
      // With a limit of 20 bytes and 8 in each entry, a third one makes 24, and dropping the front
      // one brings that back to 16.
      if (this.#kept.size <= this.limits.previews && this.#bytes <= this.limits.bytes) return;
      this.#drop(oldest);
    }
  }

  keepOnly(generation: number): void {
    for (const [key, kept] of this.#kept) if (kept.generation !== generation) this.#drop(key);
  }

  #drop(key: string): void {
    this.#bytes -= this.#kept.get(key)?.bytes ?? 0;
    this.#kept.delete(key);
  }
}
