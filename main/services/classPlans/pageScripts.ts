import { fieldsOf } from '../values';

// simpleclub draws its pages itself. Only the tree that it builds for screen readers says what is on them, and that comes
// once its "placeholder" was pressed. Older versions keep both in a shadow root.

const page = `
  const roots = [document, document.querySelector('flt-glass-pane')?.shadowRoot ?? document];
  const all = (name) => [...new Set(roots.flatMap((root) => [...root.querySelectorAll(name)]))];
  const plain = (text) => text.replace(/\\s+/g, ' ').trim();
  const isJoin = (node) => {
    const label = node.getAttribute('aria-label') ?? node.textContent ?? '';
    return [label, ...label.split('\\n')].some((part) => plain(part) === 'Lernplan beitreten');
  };
  const nodes = all('flt-semantics');
  const buttons = nodes.filter((node) => node.getAttribute('role') === 'button' && isJoin(node));
  const ready = buttons.find((node) => node.getAttribute('aria-disabled') !== 'true');`;

/** Tells what the page shows, and asks for the tree where there is none yet. */
export const lookScript = `(() => {${page}
  if (nodes.length === 0) all('flt-semantics-placeholder')[0]?.click();
  return { nodes: nodes.length, join: ready !== undefined, waits: ready === undefined && buttons.length > 0 };
})()`;

/** Presses the button, and tells whether it could. */
export const pressScript = `(() => {${page}
  ready?.click();
  return ready !== undefined;
})()`;

/** A page as the script found it. */
export interface Look {
  /** How many elements it has. */
  readonly nodes: number;
  /** It offers to join the plan. */
  readonly join: boolean;
  /** It will, but the button cannot be pressed yet. */
  readonly waits: boolean;
}

export function lookOf(value: unknown): Look {
  const { nodes, join, waits } = fieldsOf(value) ?? {};
  const count = typeof nodes === 'number' && Number.isFinite(nodes) ? nodes : 0;
  return { nodes: count, join: join === true, waits: waits === true };
}
