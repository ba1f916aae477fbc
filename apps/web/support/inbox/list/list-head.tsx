/*
 * Shows the head of the list in one of two forms: a search box, or a title with its count, sort
 * order and filters. Typed text goes through useSearchText and comes back as a new query, while
 * the last press decides which form is shown and where focus lands. Every change is sent up as a
 * whole query, so the parent remains its owner.
 */
import { Search, X } from 'lucide-react';
import { useState } from 'react';
import { INBOX_SORTS } from '#contracts/support/conversations.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { useSearchText } from '#core/routes/use-search-text.ts';
import type { InboxQuery } from '#support/inbox/data/inbox-query.ts';
import { useSupportText } from '#support/support-texts.ts';
import { InboxFilters } from './inbox-filters.tsx';

const SORT_LABELS = {
  waiting: 'ixSortWaiting',
  recent: 'ixSortRecent',
  oldest: 'ixSortOldest',
} as const;

interface ListHeadProps {
  title: string;
  count: number | undefined;
  query: InboxQuery;
  onQuery(query: InboxQuery): void;
}

export function ListHead({ title, count, query, onQuery }: ListHeadProps) {
  const { s } = useSupportText();
  // Spreading the query keeps the view, tab and filters while only the search text changes.
  const { text, setText } = useSearchText(query.q ?? '', (q) => onQuery({ ...query, q }));
  // Null until the agent acts, so the search button does not grab focus when the list first
  // appears; after a close it does, because the box that held focus is gone.
  const [wasPressed, setPressed] = useState<'open' | 'close' | null>(null);

  function type(typed: string): void {
    setText(typed);
    // Emptied by hand, the box stays.
    setPressed('open');
  }

  // Both steps are needed: text alone is enough to keep the box open.
  function close(): void {
    setText('');
    setPressed('close');
  }

  if (wasPressed === 'open' || text) {
    return (
      <div className="sup-list-head">
        <div className="sup-list-title">
          <SearchInput
            autoFocus={!query.q}
            label={s('ibSearch')}
            placeholder={s('ibSearchPlaceholder')}
            value={text}
            onChange={type}
          />
          <IconButton size="sm" label={s('ibClose')} icon={<X />} onClick={close} />
        </div>
      </div>
    );
  }
  // A query without a sort shows as "waiting"; the query itself stays unset until the agent
  // chooses.
  const order = (
    <Select
      size="sm"
      label={s('ixSort')}
      value={query.sort ?? 'waiting'}
      options={INBOX_SORTS.map((value) => ({ value, label: s(SORT_LABELS[value]) }))}
      onChange={(sort) => onQuery({ ...query, sort })}
    />
  );
  return (
    <div className="sup-list-head">
      <div className="sup-list-title">
        <h2>
          {title} <span className="app-count">{count}</span>
        </h2>
        <IconButton
          key="search"
          autoFocus={wasPressed === 'close'}
          size="sm"
          label={s('ixSearchOpen')}
          icon={<Search />}
          onClick={() => setPressed('open')}
        />
      </div>
      <InboxFilters filters={query} onChange={onQuery} lead={order} />
    </div>
  );
}
