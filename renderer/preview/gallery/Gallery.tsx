/*
 * A page for comparing, with one file input for each way of drawing. The chosen file is read into
 * memory as text or bytes, and its kind decides whether the app's PDF viewer, the Markdown preview
 * or the bare renderer gets it. A new choice replaces the earlier one.
 */
import { useState } from 'react';
import { MarkdownPreview } from '../TextView';
import { PdfViewer } from '../pdf/PdfViewer';
import { showBarePdf } from './barePdf';

type Chosen =
  | { readonly kind: 'pdf' | 'bare'; readonly data: Uint8Array<ArrayBuffer> }
  | { readonly kind: 'markdown'; readonly text: string };

/** Shows a file from this computer: in the window's own viewer, or as the PDF renderer alone draws it. */
export function Gallery() {
  const [chosen, setChosen] = useState<Chosen>();
  const choose = async (file: File | undefined, kind: Chosen['kind']) => {
    // The list of files can be empty, for example after a cancelled dialog; what is on show then
    // stays.
    if (!file) return;
    setChosen(
      kind === 'markdown'
        ? { kind, text: await file.text() }
        : { kind, data: new Uint8Array(await file.arrayBuffer()) },
    );
  };
  return (
    <main className="gallery app-main" style={{ height: '100%', overflowY: 'auto', background: 'var(--sheet)' }}>
      <h1>
        {(['pdf', 'bare', 'markdown'] as const).map((kind) => (
          <label key={kind}>
            {kind} <input type="file" id={kind} onChange={(event) => void choose(event.target.files?.[0], kind)} />
          </label>
        ))}
      </h1>
      {chosen?.kind === 'pdf' && <PdfViewer data={chosen.data} onProblem={console.warn} />}
      {chosen?.kind === 'markdown' && <MarkdownPreview text={chosen.text} />}
      {chosen?.kind === 'bare' && <div ref={(place) => void (place && showBarePdf(chosen.data, place))} />}
    </main>
  );
}
