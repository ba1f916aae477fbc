import { type ComponentProps, type MouseEvent, type ReactNode, useState } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import './buttons.css';

export type ControlSize = 'sm' | 'md' | 'lg';

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'quiet' | 'primary' | 'secondary' | 'tertiary' | 'danger' | 'ghost';
  size?: ControlSize;
  block?: boolean;
  icon?: ReactNode;
}

/**
 * What disables a button is often its own press. It then keeps the focus until somebody leaves it,
 * and only takes no further press: truly disabled, it would throw them back to the page's start.
 */
function SteadyButton({ disabled, onClick, onFocus, onBlur, ...rest }: ComponentProps<'button'>) {
  const [isFocused, setFocused] = useState(false);
  const isHeld = disabled && isFocused;
  function refuse(event: MouseEvent) {
    event.preventDefault();
    event.stopPropagation();
  }
  return (
    <button
      type="button"
      aria-disabled={isHeld || undefined}
      {...rest}
      disabled={disabled && !isFocused}
      onClick={isHeld ? refuse : onClick}
      onFocus={(event) => {
        setFocused(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        // Another window may take the focus for a while.
        if (document.activeElement !== event.target) setFocused(false);
        onBlur?.(event);
      }}
    />
  );
}

export function Button({
  variant = 'quiet',
  size = 'md',
  block,
  icon,
  className,
  children,
  ...rest
}: ButtonProps) {
  const classes = classNames(
    'vk-btn',
    variant !== 'quiet' && `vk-btn-${variant}`,
    size !== 'md' && `vk-btn-${size}`,
    block && 'vk-btn-block',
    className,
  );
  return (
    <SteadyButton className={classes} {...rest}>
      {icon}
      {children}
    </SteadyButton>
  );
}

export function PrimaryButton(props: Omit<ButtonProps, 'variant'>) {
  return <Button {...props} variant="primary" />;
}

export function SecondaryButton(props: Omit<ButtonProps, 'variant'>) {
  return <Button {...props} variant="secondary" />;
}

interface IconButtonProps extends Omit<ComponentProps<'button'>, 'children'> {
  /** Its accessible name and its tooltip. */
  label: string;
  icon: ReactNode;
  size?: ControlSize;
  active?: boolean;
}

export function IconButton({ label, icon, size, active, className, ...rest }: IconButtonProps) {
  return (
    <SteadyButton
      className={classNames(
        'vk-icon-btn',
        size === 'sm' && 'vk-icon-btn-sm',
        active && 'is-active',
        className,
      )}
      aria-label={label}
      aria-pressed={active}
      data-tip={label}
      {...rest}
    >
      {icon}
    </SteadyButton>
  );
}
