import { type ReactNode, useState } from 'react';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import './mail-search.css';

const PAUSE_MS = 300;

/** `query` follows the typing after a pause, and Enter at once. */
export function useMailSearch() {
  const [text, setText] = useState('');
  const [sent, setSent] = useState('');
  const typed = text.trim();
  const settled = useDebouncedValue(typed, PAUSE_MS);
  return { text, setText, query: sent === typed ? sent : settled, submit: () => setSent(typed) };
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
