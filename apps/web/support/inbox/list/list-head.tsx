import { Search, X } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { INBOX_SORTS } from '#contracts/support/conversations.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import type { InboxQuery } from '#support/inbox/data/inbox-query.ts';
import { useSupportText } from '#support/support-texts.ts';
import { InboxFilters } from './inbox-filters.tsx';

const SEARCH_DELAY_MS = 300;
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
  const search = useSearchBox(query.q ?? '', (q) => onQuery({ ...query, q }));
  const [wasClosed, setWasClosed] = useState(false);

  function close(): void {
    search.close();
    setWasClosed(true);
  }

  if (search.isOpen) {
    return (
      <div className="sup-list-head">
        <div className="sup-list-title">
          <SearchInput
            autoFocus={!query.q}
            label={s('ibSearch')}
            placeholder={s('ibSearchPlaceholder')}
            value={search.text}
            onChange={search.type}
          />
          <IconButton size="sm" label={s('ibClose')} icon={<X />} onClick={close} />
        </div>
      </div>
    );
  }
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
          autoFocus={wasClosed}
          size="sm"
          label={s('ixSearchOpen')}
          icon={<Search />}
          onClick={search.open}
        />
      </div>
      <InboxFilters filters={query} onChange={onQuery} lead={order} />
    </div>
  );
}

/** Writes `q` after a pause, and follows a `q` that was changed from outside. */
function useSearchBox(q: string, onSearch: (q: string) => void) {
  const [text, setText] = useState(q);
  const [isOpen, setOpen] = useState(q !== '');
  const own = useRef({ timer: 0, q }).current;

  useEffect(() => {
    // Its own change coming back must not undo the letters that were typed since.
    if (own.q === q) return;
    own.q = q;
    clearTimeout(own.timer);
    setText(q);
    if (q) setOpen(true);
  }, [own, q]);
  useEffect(() => () => clearTimeout(own.timer), [own]);

  const write = useSteadyCallback((wanted: string) => {
    own.q = wanted;
    if (wanted !== q) onSearch(wanted);
  });

  function type(typed: string): void {
    setText(typed);
    clearTimeout(own.timer);
    own.timer = window.setTimeout(() => write(typed.trim()), SEARCH_DELAY_MS);
  }

  function close(): void {
    type('');
    setOpen(false);
  }

  return { text, isOpen, type, close, open: () => setOpen(true) };
}
