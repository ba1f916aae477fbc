/*
 * Draws small marks: a chip in a tone, with or without a dot, and a name carrying a label's own
 * colour.
 */
import type { MouseEventHandler, ReactNode } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import '#core/kit/overlay/badge.css';
import './chip.css';

interface ChipProps {
  tone?: Tone;
  dot?: boolean;
  onClick?: MouseEventHandler;
  title?: string;
  className?: string;
  children: ReactNode;
}

export function Chip({ tone = 'muted', dot, onClick, title, className, children }: ChipProps) {
  // Only a chip that does something becomes a button and can be reached by keyboard. Without
  // `onClick`, `type` is undefined too, so the span gets no stray attribute.
  const Element = onClick ? 'button' : 'span';
  return (
    <Element
      type={onClick && 'button'}
      className={classNames('app-chip', onClick && 'app-chip-btn', className)}
      data-tone={tone}
      title={title}
      onClick={onClick}
    >
      {dot && <i className="vk-dot" data-tone={tone} />}
      {children}
    </Element>
  );
}

/**
 * Without a colour, `--label` is not set on the span at all.
 */
export function LabelDot({ name, color }: { name: ReactNode; color?: string | null }) {
  return (
    <span className="app-label-dot" style={{ '--label': color ?? undefined }}>
      {name}
    </span>
  );
}
