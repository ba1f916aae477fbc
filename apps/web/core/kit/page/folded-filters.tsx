import { ListFilter } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { Button } from '#core/kit/overlay/buttons.tsx';
import './folded-filters.css';
import './tabs.css';

interface FoldedFiltersProps {
  label: string;
  /** How many are set. */
  count: number;
  children: ReactNode;
}

/** Where a page is narrow, filters stand behind a button, so that the list begins in sight. */
export function FoldedFilters({ label, count, children }: FoldedFiltersProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <div className="app-fold" data-open={isOpen || undefined}>
      <Button
        size="sm"
        icon={<ListFilter />}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {label} {count > 0 && <span className="app-count">{count}</span>}
      </Button>
      <search aria-label={label}>{children}</search>
    </div>
  );
}
