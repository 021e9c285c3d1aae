/** Markdown as plain records, so that a worker can send them and nothing in them needs to be trusted. */
export type InlineNode =
  | { readonly type: 'text' | 'code'; readonly text: string }
  | { readonly type: 'strong' | 'em' | 'del'; readonly children: readonly InlineNode[] }
  | { readonly type: 'break' }
  /** Images are never loaded; this is what theirs would say. */
  | { readonly type: 'image'; readonly alt: string }
  /** Without an address when it leads nowhere safe. */
  | { readonly type: 'link'; readonly href: string | null; readonly children: readonly InlineNode[] };

export type Alignment = 'left' | 'right' | 'center' | null;
type Cell = readonly InlineNode[];

export type MarkdownBlock =
  | { readonly type: 'paragraph'; readonly children: readonly InlineNode[] }
  | { readonly type: 'heading'; readonly level: number; readonly children: readonly InlineNode[] }
  | { readonly type: 'code'; readonly language: string; readonly text: string }
  | {
      readonly type: 'list';
      readonly ordered: boolean;
      readonly start: number;
      /** No blank lines between the items or inside them. */
      readonly tight: boolean;
      readonly items: readonly (readonly MarkdownBlock[])[];
    }
  | { readonly type: 'quote'; readonly children: readonly MarkdownBlock[] }
  | {
      readonly type: 'table';
      readonly align: readonly Alignment[];
      readonly head: readonly Cell[];
      readonly rows: readonly (readonly Cell[])[];
    }
  | { readonly type: 'rule' };

/** What the nodes say, without their formatting. */
export function plainText(nodes: readonly InlineNode[]): string {
  return nodes
    .map((node) => {
      switch (node.type) {
        case 'text':
        case 'code':
          return node.text;
        case 'image':
          return node.alt;
        case 'break':
          return ' ';
        default:
          return plainText(node.children);
      }
    })
    .join('');
}

type AnyNode = MarkdownBlock | InlineNode;

function partsOf(node: AnyNode): readonly (readonly AnyNode[])[] {
  if ('children' in node) return [node.children];
  if (node.type === 'list') return node.items;
  return node.type === 'table' ? [node.head, ...node.rows].flat() : [];
}

/** How many elements the nodes will become, roughly. */
export const nodeCount = (nodes: readonly AnyNode[]): number =>
  nodes.reduce((count, node) => partsOf(node).reduce((total, part) => total + nodeCount(part), count + 1), 0);
