/*
 * Wraps Fluent's button so that callers choose look and size with class words and get a name, a
 * tooltip and kept focus along with it. The words are translated into Fluent's props, but also
 * stay on the element for the style sheet.
 */
import { Button, useMergedRefs, type ButtonProps } from '@fluentui/react-components';
import type { ComponentPropsWithRef } from 'react';
import './ActionButton.css';
import { actionSize, actionVariant, type ActionVariant } from './look/actionLook';
import { classWords } from './classWords';
import { Hint } from './Hint';
import { textOf } from './texts/textOf';
import { useTexts } from './texts/texts';
import { useKeptFocus } from './page/useKeptFocus';

export interface ActionButtonProps extends ComponentPropsWithRef<'button'> {
  /** "btn-primary", "btn-danger", "ghost" and "link" choose the look, "btn-sm" and "btn-lg" the size. */
  readonly className?: string | undefined;
  /** The tooltip. */
  readonly title?: string | undefined;
}

/**
 * Danger and primary share one Fluent appearance; the `data-variant` on the element is what tells
 * them apart.
 */
const appearances: Readonly<Record<ActionVariant, NonNullable<ButtonProps['appearance']>>> = {
  danger: 'primary',
  primary: 'primary',
  ghost: 'subtle',
  secondary: 'secondary',
};

/** The window's push button. Inside a form it submits unless it is given the type "button". */
export function ActionButton({
  className = '',
  title,
  type = 'submit',
  disabled = false,
  children,
  ref,
  'aria-label': label,
  ...rest
}: ActionButtonProps) {
  const t = useTexts();
  // The caller's ref and the one that keeps the focus both need the element, so they are merged
  // into one.
  const buttonRef = useMergedRefs(ref, useKeptFocus(disabled));
  // Empty for an icon alone. The children then go into Fluent's icon slot, and the name comes from
  // the tooltip or, failing that, from the general word for opening. With text no label is set, so
  // that the text itself is the name.
  const text = textOf(children);
  const variant = actionVariant(className);
  const button = (
    <Button
      {...rest}
      ref={buttonRef}
      type={type}
      disabled={disabled}
      appearance={appearances[variant]}
      size={actionSize(className)}
      className={classWords('product-action', className)}
      data-variant={variant}
      aria-label={label ?? (text ? undefined : title || t('common.open'))}
      {...(text ? { children } : { icon: <>{children}</> })}
    />
  );
  // The tooltip is shown by `Hint`; `title` is not passed to the button, which would bring up the
  // browser's own tooltip as well.
  if (!title) return button;
  return <Hint text={title}>{button}</Hint>;
}
