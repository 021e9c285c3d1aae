import type { ReactNode } from 'react';
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import styles from './DiscGlyph.module.css';

const ofTheKit = {
  clipboard: 'exam',
  alert: 'alert',
  search: 'search',
  list: 'list',
  check: 'check',
} as const satisfies Readonly<Record<string, IconName>>;

const own = {
  ring: <circle cx="12" cy="12" r="10" strokeDasharray="3.1 2.2" strokeWidth="0.8" />,
  nothing: (
    <>
      <circle cx="11" cy="11" r="8" />
      <path d="m21 21-4.3-4.3M8.5 8.5l5 5M13.5 8.5l-5 5" />
    </>
  ),
} as const satisfies Readonly<Record<string, ReactNode>>;

export type DiscGlyphName = keyof typeof ofTheKit | keyof typeof own;

interface DiscGlyphProps {
  readonly name: DiscGlyphName;
  readonly size?: number;
  readonly spinning?: boolean;
}

const isOwn = (name: DiscGlyphName): name is keyof typeof own => name in own;

/** The symbols of the search for exams. */
export function DiscGlyph({ name, size = 16, spinning = false }: DiscGlyphProps) {
  const turns = spinning ? styles.spinning : undefined;
  if (!isOwn(name)) return <Icon name={ofTheKit[name]} size={size} className={turns} />;
  return (
    <svg
      className={classWords('icon', turns)}
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={1.8}
      strokeLinecap="round"
      aria-hidden
    >
      {own[name]}
    </svg>
  );
}
