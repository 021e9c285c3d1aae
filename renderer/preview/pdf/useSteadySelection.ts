import { useEffect, type RefObject } from 'react';
import styles from './Pdf.module.css';

/**
 * Over the empty places of a page the browser would select all text from there to the page's end. An invisible element
 * that fills them, and follows in the text right beside where the selection ends, keeps it where the pointer is.
 */
export function useSteadySelection(area: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const filler = document.createElement('div');
    filler.className = styles.filler ?? '';
    const follow = (): void => {
      const selection = document.getSelection();
      const end = selection?.focusNode;
      const piece = end instanceof Text ? end.parentElement : null;
      const layer = piece?.closest<HTMLElement>(`.${styles.text}`);
      if (!piece || !layer || !area.current?.contains(layer)) return;
      // Pieces may lie in groups that have no size of their own.
      filler.style.width = `${layer.clientWidth}px`;
      filler.style.height = `${layer.clientHeight}px`;
      const backward = selection?.anchorNode && end && isBefore(end, selection.anchorNode);
      if (backward) piece.before(filler);
      else piece.after(filler);
    };
    document.addEventListener('selectionchange', follow);
    return () => {
      document.removeEventListener('selectionchange', follow);
      filler.remove();
    };
  }, [area]);
}

const isBefore = (node: Node, other: Node): boolean =>
  (node.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;
