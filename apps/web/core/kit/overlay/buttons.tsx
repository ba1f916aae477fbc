/*
 * Draws the overlay kit's buttons, all of which end in `SteadyButton`. That one lets
 * `useSteadyControl` decide what being disabled means for the element, and the others only add
 * classes, icon and labels before passing the remaining props down.
 */
import type { ComponentProps, MouseEvent, ReactNode } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import { useSteadyControl } from './use-steady-control.ts';
import './buttons.css';

export type ControlSize = 'sm' | 'md' | 'lg';

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'quiet' | 'primary' | 'secondary' | 'tertiary' | 'danger' | 'ghost';
  size?: ControlSize;
  block?: boolean;
  icon?: ReactNode;
}

/** For a button of an area's own look. It keeps the focus when its own press disables it. */
export function SteadyButton({
  disabled,
  onClick,
  onFocus,
  onBlur,
  ...rest
}: ComponentProps<'button'>) {
  const { isHeld, control } = useSteadyControl(disabled);
  // Stands in for `onClick` while the button is held: a submit button sends no form, and handlers
  // further up do not see the press.
  function refuse(event: MouseEvent) {
    event.preventDefault();
    event.stopPropagation();
  }
  // The order of the spreads matters: `rest` may replace the default type, while `control` wins
  // over `rest`. As `control` brings focus and blur handlers of its own, the caller's are taken
  // out above and run after them.
  return (
    <button
      type="button"
      {...rest}
      {...control}
      onClick={isHeld ? refuse : onClick}
      onFocus={(event) => {
        control.onFocus();
        onFocus?.(event);
      }}
      onBlur={(event) => {
        control.onBlur(event);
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
  // The defaults add no class of their own: `primary` with `sm` gives "vk-btn vk-btn-primary
  // vk-btn-sm", `quiet` with `md` just "vk-btn".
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

/**
 * The variant comes after the props, so that nothing passed along can change it.
 */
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
  // Without `active` there is no `aria-pressed`, and the button is not announced as a toggle; an
  // explicit false makes it one that is off.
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
