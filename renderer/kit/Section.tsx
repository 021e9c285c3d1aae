/*
 * Draws a heading above its children and names the section element by that heading. Both use one
 * id, the caller's headingId or else a generated one, so the name always finds its heading.
 */
import { useId, type ReactNode } from 'react';
import './Section.css';
import { SectionHeader, type SectionHeaderProps } from './SectionHeader';

interface SectionProps extends Omit<SectionHeaderProps, 'id' | 'level'> {
  readonly headingId?: string | undefined;
  readonly children: ReactNode;
}

/** A part of a page under its heading. */
export function Section({ headingId, children, ...header }: SectionProps) {
  const made = useId();
  const id = headingId ?? made;
  return (
    <section className="section" aria-labelledby={id}>
      <SectionHeader {...header} id={id} />
      {children}
    </section>
  );
}
