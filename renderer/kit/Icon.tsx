import type { SVGProps } from 'react';
import { classWords } from './classWords';
import { libraryIcons, ownIcons, type IconName } from './icons';

interface IconProps {
  /** A name that is not in the set draws nothing, in the same space. */
  readonly name?: IconName | undefined;
  readonly className?: string | undefined;
  readonly size?: number | undefined;
}

const isOwn = (name: IconName | undefined): name is keyof typeof ownIcons => name !== undefined && name in ownIcons;
const isOfLibrary = (name: IconName | undefined): name is keyof typeof libraryIcons =>
  name !== undefined && name in libraryIcons;

/** A line icon of 24 by 24 units, by name; decoration for the words beside it. */
export function Icon({ name, className, size = 16 }: IconProps) {
  const look: SVGProps<SVGSVGElement> = {
    className: classWords('icon', className),
    strokeWidth: 1.8,
    'aria-hidden': true,
    focusable: false,
  };
  if (isOfLibrary(name)) {
    const Glyph = libraryIcons[name];
    return <Glyph size={size} {...look} ref={undefined} />;
  }
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeLinecap="round"
      strokeLinejoin="round"
      {...look}
    >
      {isOwn(name) && ownIcons[name]}
    </svg>
  );
}
