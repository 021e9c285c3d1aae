import { useState } from 'react';
import { BrandMark } from './BrandMark';
import { BrandWordmark } from './BrandWordmark';
import './DesignBrand.css';
import { useTexts } from './texts/texts';

interface DesignBrandProps {
  /** The mark alone. */
  readonly compact?: boolean | undefined;
  /** The wordmark comes when the pointer or the focus is here, and stays once the mark is pressed. */
  readonly revealOnHover?: boolean | undefined;
  /** With revealOnHover: the wordmark is there from the start, until the mark is pressed. */
  readonly keptAtFirst?: boolean | undefined;
  readonly size?: 'md' | 'lg' | undefined;
}

/** Mark and wordmark together. */
export function DesignBrand({
  compact = false,
  revealOnHover = false,
  keptAtFirst = false,
  size = 'md',
}: DesignBrandProps) {
  const t = useTexts();
  const [kept, setKept] = useState(keptAtFirst);
  const mark = <BrandMark size={size === 'lg' ? 44 : 30} />;
  const wordmark = !compact && <BrandWordmark height={size === 'lg' ? 30 : 22} />;
  if (!revealOnHover || compact) {
    return (
      <span className="design-brand" role="img" aria-label="Tovilo">
        {mark}
        {wordmark}
      </span>
    );
  }
  return (
    <span className="design-brand is-revealing" role="group" aria-label="Tovilo">
      <button
        type="button"
        aria-label={t('design.keepWordmarkVisible')}
        aria-pressed={kept}
        onClick={() => setKept(!kept)}
      >
        {mark}
      </button>
      {wordmark}
    </span>
  );
}
