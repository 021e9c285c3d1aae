import hooks from 'eslint-plugin-react-hooks';
import ts from 'typescript-eslint';

/** Folders that `files` may not import from, with the reason a reader sees. */
const not = (files, folders, message) => ({
  files,
  ignores: ['**/*.test.ts', '**/*.test.tsx', '**/testing/**'],
  rules: {
    'no-restricted-imports': ['error', { patterns: [{ group: folders.map((folder) => `**/${folder}/**`), message }] }],
  },
});

export default ts.config(
  { ignores: ['out/**', '**/*.js', '**/*.mjs', '**/*.cjs', '**/*.d.ts', 'vitest.config.ts', 'playwright.config.ts'] },
  ...ts.configs.strictTypeChecked,
  { files: ['renderer/**'], ...hooks.configs.flat['recommended-latest'] },
  {
    languageOptions: { parserOptions: { projectService: true, tsconfigRootDir: import.meta.dirname } },
    rules: {
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true }],
      '@typescript-eslint/no-confusing-void-expression': ['error', { ignoreArrowShorthand: true }],
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: { attributes: false } }],
    },
  },
  not(['renderer/**'], ['main', 'dev', 'e2e'], 'The window knows only bridge and texts.'),
  not(['main/**'], ['renderer', 'dev', 'e2e'], 'The main process knows only bridge and texts.'),
  not(['bridge/**'], ['main', 'renderer', 'texts', 'dev', 'e2e'], 'The bridge stands on its own.'),
  not(['texts/**'], ['main', 'renderer', 'bridge', 'dev', 'e2e'], 'The texts stand on their own.'),
  // A line replaces the ones before it for the same files, so each names everything that is forbidden there.
  not(
    ['main/ecampus/**'],
    ['renderer', 'dev', 'e2e', 'services', 'app', 'features'],
    'The platform client knows no service.',
  ),
  not(
    ['main/services/**'],
    ['renderer', 'dev', 'e2e', 'app', 'features'],
    'Services know nothing of the app around them.',
  ),
  not(
    ['renderer/**'],
    ['main', 'dev', 'e2e', 'frame', 'shell'],
    'The window knows only bridge and texts, and an area nothing of what stands around it.',
  ),
  not(['renderer/frame/**'], ['main', 'dev', 'e2e', 'shell'], 'The frame knows no shell.'),
  not(['renderer/shell/**', 'renderer/main.tsx'], ['main', 'dev', 'e2e'], 'The window knows only bridge and texts.'),
);
