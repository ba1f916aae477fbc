import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useMailText } from '#mail/mail-texts.ts';
import './mail-search.css';

const PAUSE_MS = 300;

/**
 * `query` follows the typing after a pause, and Enter at once. It is in the address, so that the
 * way back from a record leads to the same list.
 */
export function useMailSearch() {
  const [{ q }, setAddress] = useAddressFilters({ q: '' });
  const [text, setText] = useState(q);
  const [sent, setSent] = useState(q);
  const typed = text.trim();
  const settled = useDebouncedValue(typed, PAUSE_MS);
  const query = sent === typed ? sent : settled;
  const note = useEffectEvent(() => query !== q && setAddress({ q: query }));
  useEffect(() => void note(), [query]);
  return { text, setText, query, submit: () => setSent(typed) };
}

interface MailSearchProps {
  search: ReturnType<typeof useMailSearch>;
  placeholder: string;
  /** Filters beside the field. */
  children?: ReactNode;
}

export function MailSearch({ search, placeholder, children }: MailSearchProps) {
  const { t } = useMailText();
  return (
    <search aria-label={t('search')}>
      <form
        className="mail-search"
        onSubmit={(event) => {
          event.preventDefault();
          search.submit();
        }}
      >
        <SearchInput
          label={placeholder}
          placeholder={placeholder}
          value={search.text}
          onChange={search.setText}
        />
        {children}
      </form>
    </search>
  );
}
