import path from 'node:path';
import type { Plugin } from 'vite';
import { texts } from '../../texts/texts';

const file = path.join(import.meta.dirname, '../../texts/texts.ts');

/** As built: each namespace is read when one of its texts is first looked up. */
const code = `
  const namespace = (json) => {
    let tree;
    return { enumerable: true, get: () => (tree ??= JSON.parse(json)) };
  };
  export const texts = Object.defineProperties({}, {
    ${Object.entries(texts)
      .map(([name, tree]) => `${name}: namespace(${JSON.stringify(JSON.stringify(tree))})`)
      .join()}
  });
`;

/** Builds the texts in as data. As code they would be most of what a start compiles and runs, and it needs few. */
export const lazyTexts: Plugin = {
  name: 'lazy-texts',
  load: (id) => (path.normalize(id) === file ? code : null),
};
