/*
 * Shows every icon, then a badge and a status pill in each tint, then the small marks. Icons and
 * tints are read from the kit's own lists, so a new one appears here without a change.
 */
import { Badge } from '../Badge';
import { Chip } from '../Chip';
import { CountBadge } from '../CountBadge';
import { DesignBrand } from '../DesignBrand';
import { Icon } from '../Icon';
import { iconNames } from '../icons';
import { Section } from '../Section';
import { Spinner } from '../Spinner';
import { StatusPill } from '../StatusPill';
import { useTexts } from '../texts/texts';
import { tints } from '../look/tints';

/**
 * The names from iconNames and tints serve as React keys and must therefore be unique. An icon
 * shows its name as a hint on hovering, a pill shows the name of its tint as text.
 */
export function Marks() {
  const t = useTexts();
  return (
    <Section title="Icon, Badge, Chip, StatusPill, DesignBrand" icon="sparkles">
      <div className="gallery-icons">
        {iconNames.map((name) => (
          <span key={name} title={name}>
            <Icon name={name} size={20} />
          </span>
        ))}
      </div>
      <div className="gallery-line">
        {tints.map((tint) => (
          <Badge key={tint} tint={tint} icon="exam" />
        ))}
      </div>
      <div className="gallery-line">
        {tints.map((tint) => (
          <StatusPill key={tint} tint={tint}>
            {tint}
          </StatusPill>
        ))}
      </div>
      <div className="gallery-line">
        <Chip>{t('common.new')}</Chip>
        <Chip tone="warning">{t('nav.hint.overdue')}</Chip>
        <CountBadge>120</CountBadge>
        <Spinner />
        <DesignBrand />
        <DesignBrand size="lg" revealOnHover />
      </div>
    </Section>
  );
}
