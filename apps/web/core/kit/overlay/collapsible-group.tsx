/*
 * Draws a section that folds under its title, built on the browser's own `details` element.
 */
import { ChevronDown } from 'lucide-react';
import type { ReactNode } from 'react';
import './collapsible-group.css';

interface CollapsibleGroupProps {
  title: ReactNode;
  open?: boolean;
  trailing?: ReactNode;
  onToggle?(): void;
  children: ReactNode;
}

export function CollapsibleGroup({
  title,
  open = true,
  trailing,
  onToggle,
  children,
}: CollapsibleGroupProps) {
  // A press lets the browser switch the element first; `onToggle` hears of it afterwards, as it
  // does when `open` changes from outside.
  return (
    <details className="vk-group" open={open} onToggle={onToggle}>
      <summary>
        {title}
        <span className="vk-group-trailing">
          {trailing}
          <ChevronDown className="vk-chevron" />
        </span>
      </summary>
      <div className="vk-group-body">{children}</div>
    </details>
  );
}
