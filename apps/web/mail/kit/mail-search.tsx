/*
 * Keeps a list's search in the address parameter `q` and draws the field for it. `useMailSearch`
 * joins the query from the address with the text being typed, and the page hands that whole result
 * to `MailSearch`, which edits the text and submits it.
 */
import type { ReactNode } from 'react';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useSearchText } from '#core/routes/use-search-text.ts';
import { useMailText } from '#mail/mail-texts.ts';
import './mail-search.css';

/** In the address, so that the way back from a record leads to the same list. */
export function useMailSearch() {
  const [{ q: query }, setAddress] = useAddressFilters({ q: '' });
  return { query, ...useSearchText(query, (q) => setAddress({ q })) };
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
          // Otherwise the browser would submit the form itself and load the page anew, for example
          // when Enter is pressed.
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
