import './sparingMemory';
// The renderer's own worker. Started from here, it also starts in a page that was opened from a file.
import 'pdfjs-dist/build/pdf.worker.mjs';
