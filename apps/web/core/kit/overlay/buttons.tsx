import type { ComponentProps, ReactNode } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import './buttons.css';

export type ControlSize = 'sm' | 'md' | 'lg';

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'quiet' | 'primary' | 'secondary' | 'tertiary' | 'danger' | 'ghost';
  size?: ControlSize;
  block?: boolean;
  icon?: ReactNode;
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
    <button type="button" className={classes} {...rest}>
      {icon}
      {children}
    </button>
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
    <button
      type="button"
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
    </button>
  );
}
