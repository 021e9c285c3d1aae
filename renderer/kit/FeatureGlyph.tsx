import { Icon } from './Icon';
import type { IconName } from './icons';

const features: ReadonlySet<IconName> = new Set([
  'alert',
  'bell',
  'blackboard',
  'checkCircle',
  'download',
  'exam',
  'file',
  'filePen',
  'flag',
  'folder',
  'graduationCap',
  'notebook',
  'sliders',
  'users',
]);

/** The symbol of a feature, larger than an icon in running text. */
export const FeatureGlyph = ({ name }: { readonly name: IconName }) =>
  features.has(name) ? <Icon name={name} className="feature-glyph" size={20} /> : <Icon name={name} />;
